// Content files: the engine's hook, saved documents, CSV tables.
#include "foundation/content.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <iterator>

#include "foundation/xml.h"

using namespace std::string_literals;

namespace {

CSVRows csv(std::string_view text) {
    std::vector<char> exact(text.begin(), text.end());
    CSVRows rows = {{"old"}};
    LoadCSVFromString(rows, exact.data(), unsigned(exact.size()));
    return rows;
}

class Content : public testing::Test {
protected:
    const std::string folder =
        std::filesystem::temp_directory_path() / ("Content_test_" + std::to_string(getpid()));
    const std::string path = folder + "/Profile.xml";

    void SetUp() override { std::filesystem::create_directories(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    std::string read() const {
        std::ifstream file(path, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
};

}  // namespace

TEST_F(Content, ReadsThroughTheHookOrFromDisk) {
    std::ofstream(path) << "on disk";
    REF<ByteArray> data = getFileData(path.c_str(), "rb", true);
    ASSERT_TRUE(data);
    EXPECT_EQ(std::string(data->data(), data->length()), "on disk");
    EXPECT_FALSE(getFileData(folder.c_str(), "rb", true));
    EXPECT_FALSE(getFileData("/missing", "rb", true));

    setContentReader([](const char* name, const char* mode, bool useCache) {
        return REF<ByteArray>(new ByteArray(std::string(name) + mode + (useCache ? "+" : "-")));
    });
    EXPECT_STREQ(getFileData("a", "rb", true)->data(), "arb+");
    EXPECT_STREQ(getFileData(nullptr, "r", false)->data(), "r-");
    setContentReader(nullptr);
}

TEST_F(Content, SavesDocumentsWhole) {
    XmlParse doc;
    doc.name = "profile";
    doc.AddAttribEx("set_up/music") = "1";
    SaveXmlToFile(doc, path.c_str());
    const std::string saved = read();
    EXPECT_EQ(saved, "\xEF\xBB\xBF<profile>\r\n\t<set_up music=\"1\" />\r\n</profile>\r\n\0"s);

    XmlParse again;
    ASSERT_TRUE(LoadXmlFromFile(again, path.c_str(), true, false));
    EXPECT_EQ(again.FindAttribValueEx("set_up/music"), "1");

    std::filesystem::create_directory(path + ".new");  // no room for the new file
    doc.AddAttribEx("set_up/music") = "0";
    testing::internal::CaptureStderr();
    SaveXmlToFile(doc, path.c_str());
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "SaveXmlToFile(" + path + ") failed\n");
    EXPECT_EQ(read(), saved);
}

TEST_F(Content, NamesTheDocumentsThatFail) {
    std::ofstream(path) << "<a>";
    XmlParse doc;
    testing::internal::CaptureStderr();
    EXPECT_FALSE(LoadXmlFromFile(doc, path.c_str(), false, false));
    EXPECT_FALSE(LoadXmlFromFile(doc, path.c_str(), true, false));
    EXPECT_FALSE(LoadXmlFromFile(doc, "none", true, false));
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "LoadXmlFromFile(" + path +
                                                          ") failed to serialize xml file\n" +
                                                          "LoadXmlFromFile(none) failed to load xml file\n");
}

TEST(Csv, SplitsRowsAndFields) {
    const std::pair<std::string_view, CSVRows> cases[] = {
        {"", {}},
        {"\n", {{""}}},
        {"a,b\r\n\"x,y\",\"\"\"q\"\"\"\r\n", {{"a", "b"}, {"x,y", "\"q\""}}},
        {"\"two\r\nlines\",b", {{"two\nlines", "b"}}},
        {"a\"b,c\"\"d\n\ne", {{"a\"b", "c\"d"}, {""}, {"e"}}},
        {"a,\nb,", {{"a", ""}, {"b"}}},
        {"a,\"never closed,\nb", {{"a", "never closed,\nb"}}},
        {"\"", {{""}}},
        {"\"a\"", {{"a"}}},
        {",,\n", {{"", "", ""}}},
    };
    for (const auto& [text, rows] : cases)
        EXPECT_EQ(csv(text), rows) << text;
}

TEST(Csv, TurnsColumnsIntoRows) {
    CSVRows table = csv("a,b,d\ne,f,g,more");
    ASSERT_TRUE(TransposeTwoDimensional(table, table));
    EXPECT_EQ(table, csv("a,e\nb,f\nd,g"));
    CSVRows out = {{"kept"}};
    EXPECT_FALSE(TransposeTwoDimensional(csv("a,b\nc"), out));
    EXPECT_EQ(out, csv("kept"));
    EXPECT_TRUE(TransposeTwoDimensional({}, out));
    EXPECT_TRUE(out.empty());
}
