// The text forms of values, in both directions.
#include "Classes/att/text_forms.h"

#include <cfloat>
#include <ctime>

#include "Classes/att/achievement_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/vip_tables.h"
#include "engine/values.h"
#include "foundation/translate.h"
#include "tests/att/record_test.h"

namespace Tarnhold {
namespace {

using namespace PropertyGridEditor;

template <class T>
using Cases = std::initializer_list<std::pair<const char*, T>>;

template <class T, class Converter = PropertyConvert<T>>
void expectReads(Cases<T> cases) {
    for (const auto& [text, value] : cases)
        EXPECT_EQ(Converter::FromString(withGuids(text).c_str()), value) << text;
}

template <class T>
void expectWrites(Cases<T> cases) {
    for (const auto& [text, value] : cases)
        EXPECT_EQ(PropertyConvert<T>::ToString(value).view(), withGuids(text));
}

template <class T>
void expectBoth(Cases<T> cases) {
    expectReads<T>(cases);
    expectWrites<T>(cases);
}

TEST(TextForms, WholeNumbers) {
    expectReads<int32_t>({{"010", 8}, {"09", 0}, {"0x1F", 31}, {"0X1f", 31}, {"0x", 0}, {"12abc", 12}});
    expectReads<int32_t>({{"", 0}, {"-", 0}, {"abc", 0}, {"+7", 7}, {" 010", 10}, {"0xFFFFFFFF", -1}});
    expectReads<int32_t, DecimalConvert<int32_t>>({{"010", 10}, {"0x1F", 0}, {"-09", -9}});
    expectReads<uint8_t>({{"300", 44}});
    expectBoth<uint8_t>({{"200", 200}});
    expectBoth<int32_t>({{"-2147483648", INT32_MIN}});
    expectBoth<uint32_t>({{"4294967295", UINT32_MAX}});
    expectBoth<int64_t>({{"-9223372036854775808", INT64_MIN}});
    expectBoth<uint64_t>({{"17486691736203652372", 17486691736203652372u}});
}

TEST(TextForms, FloatsAndFlags) {
    expectBoth<float>({{"2.0", 2}, {"100.0", 100}, {"10.25", 10.25f}, {"-0.5", -0.5f}});
    expectBoth<float>({{"-340282346638528859811704183484516925440.0", -FLT_MAX}});
    expectReads<float>({{"2e3", 2000}, {" +.5x", 0.5f}, {"x", 0}, {"", 0}});
    expectWrites<float>({{"0.0", 1e-9f}, {"0.333333", 1 / 3.f}});
    expectBoth<bool>({{"True", true}});
    expectReads<bool>({{"TRUE", true}, {"1", true}, {"-2", true}, {"09", true}});
    expectReads<bool>({{"False", false}, {"0", false}, {"abc", false}, {"", false}});
}

TEST(TextForms, Pairs) {
    expectBoth<TPoint<int32_t>>({{"30; 50", {30, 50}}, {"0; -5", {0, -5}}});
    expectReads<TPoint<int32_t>>({{"30,50", {30, 50}}, {"30  \t50", {30, 50}}, {"010;;010", {10, 10}}});
    expectReads<TPoint<int32_t>>({{"30", {30, 0}}, {"30;", {30, 0}}, {"30-5", {30, 0}}, {";50", {0, 0}}});
    expectBoth<engine::Point>({{"120.5;300.0", {120.5f, 300}}});
    expectReads<engine::Point>({{"1e1, -2", {10, -2}}, {"4", {4, 0}}});
    expectBoth<std::pair<_GUID, int>>({{"5*#1", {guid(1), 5}}});
    expectReads<std::pair<_GUID, int>>({{"5 * #1", {guid(1), 5}}, {"5", {{}, 5}}});
}

TEST(TextForms, ListsLoseTheirZerosAndArraysKeepThem) {
    expectWrites<std::vector<uint32_t>>({{"1;;2;", {1, 0, 2}}});
    expectReads<std::vector<uint32_t>>(
        {{"1;;2;", {1, 2}}, {"0x10; 3;0", {16, 3, 0}}, {"1,2", {1}}, {"", {}}});
    expectBoth<std::vector<XString>>({{"a b;c,d;", {"a b", "c,d"}}});
    expectReads<std::vector<_GUID>>({{"#1;;junk;#2", {guid(1), {}, guid(2)}}});
    expectBoth<std::vector<std::pair<_GUID, int>>>({{"2*#1;3*#2;", {{guid(1), 2}, {guid(2), 3}}}});
    expectBoth<std::array<int32_t, 4>>({{"1;;3;;", {1, 0, 3, 0}}});
    expectReads<std::array<int32_t, 4>>({{"1;;3", {1, 0, 3, 0}}, {"1;2;3;4;5", {1, 2, 3, 4}}});
    expectBoth<std::array<_GUID, 3>>({{";#1;;", {_GUID(), guid(1), _GUID()}}});
    expectBoth<std::vector<uint8_t>>({{"AQD/", {1, 0, 255}}});
}

TEST(TextForms, Durations) {
    expectReads<int, TimeSecondConvert>({{"1天2时3分4秒", 93784},
                                         {"1 02:03:04", 93784},
                                         {"0 09:08:00", 32880},
                                         {"02:03:04", 172800},
                                         {"", 0}});
}

TEST(TextForms, DatesAreLocalStandardTime) {
    const char* const zone = getenv("TZ");
    const XString before = zone;
    setenv("TZ", "EAST-8SUMMER,M3.5.0,M10.5.0", 1);
    constexpr int64_t kFirstOfJuly = 1435680000, kFirstOfJanuary = 1420041600,
                      kEvening = 20 * 3600 + 30 * 60 + 9;
    expectReads<int64_t, DateConvert>({{"2015/7/1 20:30:09", kFirstOfJuly + kEvening},
                                       {"2015-07-01\t20:30:09", kFirstOfJuly + kEvening},
                                       {"2015.7.1", kFirstOfJuly},
                                       {"2015/0/1", kFirstOfJanuary}});
    EXPECT_EQ(DateConvert::FromString("15/7/1"), DateConvert::FromString("1900/7/1"));
    zone ? setenv("TZ", before, 1) : unsetenv("TZ");
    tzset();
}

struct Texts {
    XString now, plain;
    LString later;

    void fields(XmlFields& x) { x.translated("Now", now).translated("Plain", plain)("Later", later); }
};

class TranslatedTexts : public RecordTest {
protected:
    void SetUp() override {
        RecordTest::SetUp();
        files["language/en/list.xml"] = "<list><file>a.txt</file></list>";
        files["language/en/a.txt"] = ":剑\n>Sword\n";
        ASSERT_TRUE(__language_initialize("en"));
    }
    void TearDown() override {
        __language_destroy();
        RecordTest::TearDown();
    }
};

TEST_F(TranslatedTexts, AreMarkedByTheirPrefix) {
    Texts texts;
    readInto(texts, "<item Now='LL@剑' Plain='剑' Later='LL@剑'/>");
    EXPECT_EQ(texts.now, "Sword");
    EXPECT_EQ(texts.plain, "剑");
    EXPECT_EQ(texts.later.key, "剑");
    texts.now.Empty();
    EXPECT_EQ(written(texts), textOf(parse("<item Plain='LL@剑' Later='LL@剑'/>")));
    EXPECT_EQ(ConvertLanguageString("LL@盾"), "盾");
    EXPECT_EQ(ConvertLanguageString("LL@"), "");
    EXPECT_EQ(ConvertLanguageString("LL"), "LL");
}

TEST_F(TranslatedTexts, StandInTablesOfBothKinds) {
    files["db/achievementattribute.xml"] = "<t><i Guid='#1' Name='LL@剑'><node name='LL@剑'/></i></t>";
    files["db/global.xml"] = "<t><ChargeRtList>6&amp;60&amp;0&amp;60&amp;LL@剑</ChargeRtList></t>";
    files["db/csv/comic_des.csv"] = "页,文字\n1,LL@剑\n";
    theAtt.initGlobalDatabase();
    const auto* record = theAtt.table<AchievementAttribute>().find(guid(1));
    ASSERT_TRUE(record && record->steps.size() == 1);
    EXPECT_EQ(record->Name, "Sword");
    EXPECT_EQ(record->steps[0].Name, "Sword");
    EXPECT_EQ(vipTables().ChargeRtList.at(0).name, "Sword");
    EXPECT_EQ(screenTables().comicTexts.at(1).text, "Sword");
}

}  // namespace
}  // namespace Tarnhold
