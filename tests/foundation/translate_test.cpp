// Translations: the files' form, which text wins, and texts that must not be trusted.
#include "foundation/translate.h"

#include <gtest/gtest.h>

#include <atomic>
#include <map>
#include <string>
#include <thread>

#include "foundation/content.h"

namespace {

std::map<std::string, std::string> files;

class Translate : public testing::Test {
protected:
    void SetUp() override {
        files.clear();
        setContentReader([](const char* name, const char*, bool) {
            auto file = files.find(name);
            return file == files.end() ? nullptr : REF<ByteArray>(new ByteArray(file->second));
        });
    }
    void TearDown() override {
        __language_destroy();
        setContentReader(nullptr);
    }

    static void load(const std::string& text) {
        files["language/en/list.xml"] = "<list><any>a.txt</any></list>";
        files["language/en/a.txt"] = text;
        ASSERT_TRUE(__language_initialize("en"));
    }
};

}  // namespace

TEST_F(Translate, ReadsKeysAndTranslations) {
    load(
        "\xEF\xBB\xBF:你好\r\n>Hello\r\n\n a comment\n  :坐标\t\n \t> \\p1\\t2\\\\n\\:\\n "
        "\n:same\n>\n:lost\n:kept\n>yes\n>no key\n:end\n>\\");
    EXPECT_STREQ(translate("你好"), "Hello");
    EXPECT_STREQ(translate("坐标"), "  1\t2\\n:\n");
    EXPECT_STREQ(translate("same"), "same");
    EXPECT_STREQ(translate("kept"), "yes");
    EXPECT_STREQ(translate("end"), "\\");
    const char* unknown = "lost";
    EXPECT_EQ(translate(unknown), unknown);
}

TEST_F(Translate, TheFirstFileOfTheListWins) {
    files["language/en/list.xml"] = "<list><a>1.txt</a><a>missing.txt</a><b>2.txt</b></list>";
    files["language/en/1.txt"] = ":k\n>one";
    files["language/en/2.txt"] = ":k\n>two\n:more\n>three";
    ASSERT_TRUE(__language_initialize("en"));
    EXPECT_STREQ(translate("k"), "one");
    EXPECT_STREQ(translate("more"), "three");

    files["language/de/list.xml"] = "<list/>";
    EXPECT_TRUE(__language_initialize("de"));
    EXPECT_STREQ(translate("k"), "k");
    EXPECT_FALSE(__language_initialize("fr"));
}

TEST_F(Translate, FormatsTakeTheArgumentsOfTheirKey) {
    testing::internal::CaptureStderr();
    load(
        ":%s有%d个\n>%s has %02d\n"
        ":价格%d\n>price %s\n"
        ":价%d\n>price\n"
        ":100%\n>100% done\n"
        ":进度%d%%\n>at %d%% now\n"
        ":满%%\n>full %s\n");
    EXPECT_NE(testing::internal::GetCapturedStderr().find("price %s"), std::string::npos);
    EXPECT_EQ(translateFormat("%s有%d个", "Lin", 7), "Lin has 07");
    EXPECT_EQ(translateFormat("价格%d", 7), "价格7");
    EXPECT_EQ(translateFormat("价%d", 7), "价7");
    EXPECT_EQ(translateFormat("进度%d%%", 7), "at 7% now");
    EXPECT_STREQ(translate("100%"), "100% done");
    EXPECT_EQ(translateFormat("满%%"), "满%");
}

TEST_F(Translate, NoConversionGetsPastTheComparison) {
    for (const char* more : {"%n", "%'d", "%2$s", "%Lf", "%a", "%m", "%"}) {
        testing::internal::CaptureStderr();
        load(std::string(":价格%d\n>price %d ") + more);
        EXPECT_NE(testing::internal::GetCapturedStderr(), "") << more;
        EXPECT_STREQ(translate("价格%d"), "价格%d") << more;
    }
}

TEST_F(Translate, ABrokenLiteralIsNamedAndStillShown) {
    const char* broken = "\xC3\x28";
    testing::internal::CaptureStderr();
    EXPECT_EQ(__check_utf8__(broken, "init", "Classes/a.cpp", 12), broken);
    EXPECT_EQ(__check_utf8__("fine", "init", "Classes/a.cpp", 13), std::string("fine"));
    __check_utf8__(broken, "f", std::string(5000, 'x').c_str(), 1);
    std::string log = testing::internal::GetCapturedStderr();
    EXPECT_EQ(log.substr(0, log.find('\n')), "[UTF8 ERROR!!!] Classes/a.cpp : 12 in init");
    EXPECT_EQ(log.size(), 43 + 16 + 1023 + 1u);
}

TEST_F(Translate, TextsAreShownWhileTheyLoad) {
    std::string text;
    for (int i = 0; i < 3000; ++i)
        text += ":key" + std::to_string(i) + "\n>value\n";
    files["language/en/list.xml"] = "<list><a>a.txt</a></list>";
    files["language/en/a.txt"] = text;
    std::atomic<bool> loaded = false;
    std::thread loader([&] { loaded = __language_initialize("en"); });
    while (!loaded) {
        std::string shown = translate("key2999");
        ASSERT_TRUE(shown == "key2999" || shown == "value");
    }
    loader.join();
    EXPECT_STREQ(translate("key2999"), "value");
}
