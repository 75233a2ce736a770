// Streams and blocks of bytes in memory.
#include "foundation/resource.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <climits>
#include <filesystem>
#include <fstream>

namespace {

class Resource : public testing::Test {
protected:
    const std::string folder =
        std::filesystem::temp_directory_path() / ("Resource_test_" + std::to_string(getpid()));

    void SetUp() override { std::filesystem::create_directories(folder); }
    void TearDown() override { std::filesystem::remove_all(folder); }

    void write(const std::string& name, const std::string& text) {
        std::ofstream(folder + "/" + name) << text;
    }
};

}  // namespace

TEST(MemFile, GrowsInStepsAndKeepsItsContent) {
    TvMemFile file;
    EXPECT_EQ(file.Write("x", 1), 0u) << "not open";
    ASSERT_TRUE(file.Open(nullptr, 0));
    for (int i = 0; i < 2500; ++i)
        ASSERT_EQ(file.Write("abcd", 4), 4u);
    EXPECT_EQ(file.GetLength(), 10000u);
    EXPECT_EQ(file.GetCapacity(), 12288u);

    EXPECT_EQ(file.Seek(4, SeekPosition::End), 10000u);
    char text[8] = {};
    EXPECT_EQ(file.Read(text, 8), 4u);
    EXPECT_STREQ(text, "abcd");

    auto copy = file.Duplicate();
    EXPECT_TRUE(file.SetLength(2));
    EXPECT_EQ(file.GetPosition(), 2u);
    EXPECT_EQ(copy->GetLength(), 10000u);
    copy->Seek(9996, SeekPosition::Begin);
    EXPECT_EQ(copy->Read(text, 8), 4u);
}

TEST(MemFile, SeeksWithinItsLength) {
    char bytes[100] = {};
    TvMemFile file;
    ASSERT_TRUE(file.Open(bytes, sizeof bytes));
    const std::tuple<int64_t, SeekPosition, uint64_t> moves[] = {
        {30, SeekPosition::End, 70},   {-20, SeekPosition::Current, 50},    {51, SeekPosition::Current, 100},
        {7, SeekPosition::Begin, 7},   {-8, SeekPosition::Current, 100},    {-1, SeekPosition::Begin, 100},
        {101, SeekPosition::End, 100}, {INT64_MIN, SeekPosition::End, 100},
    };
    for (auto [offset, from, position] : moves) {
        file.Seek(offset, from);
        EXPECT_EQ(file.GetPosition(), position) << offset;
    }
    EXPECT_EQ(file.Write("x", 1), 0u) << "somebody else's buffer doesn't grow";
    EXPECT_EQ(file.GetLength(), 100u);
}

TEST_F(Resource, AFileIsInMemoryWhileItIsUsed) {
    write("a.txt", "first");
    TvFile2ResFactory factory((folder + "/sub").c_str());
    EXPECT_EQ(factory.CreateRes("../missing", 0), nullptr);
    EXPECT_EQ(factory.CreateRes("", 0), nullptr);
    REF<TvRes2Memory> file = factory.CreateRes("..\\A.txt", 0);
    ASSERT_TRUE(file);
    EXPECT_EQ(file->Name(), "../a.txt");

    const char* bytes = file->Ptr();
    ASSERT_EQ(std::string(bytes, file->Length()), "first");
    EXPECT_EQ(file->AsynPtr(), bytes);
    write("a.txt", "changed");
    file->Free();
    EXPECT_FALSE(file->Reload()) << "still used once";
    file->Free();
    EXPECT_TRUE(file->Reload());
    EXPECT_EQ(std::string(file->Ptr(), file->Length()), "changed");
    write("A.txt", "another file's");
    file = factory.CreateRes("..\\A.txt", 0);
    EXPECT_EQ(std::string(file->Ptr(), file->Length()), "another file's");
}

TEST_F(Resource, APartOfAnOpenFileAndAWindowIntoIt) {
    write("a.txt", "0123456789");
    int descriptor = open((folder + "/a.txt").c_str(), O_RDONLY);
    TvFile2Memory part;
    ASSERT_TRUE(part.Create(descriptor, 2, 8));
    close(descriptor);

    TvSubRes2Memory window;
    EXPECT_FALSE(window.Attach(&part, 3, UINT_MAX - 1)) << "the sum must not wrap";
    EXPECT_FALSE(window.Attach(&window, 0, 0));
    ASSERT_TRUE(window.Attach(&part, 1, 3));
    EXPECT_EQ(std::string(window.Ptr(), window.Length()), "345");
    window.Free();
    window.Detach();
    EXPECT_EQ(window.Ptr(), nullptr);
    EXPECT_FALSE(part.Create(-1, 0, 1));
}

TEST_F(Resource, ABlockTakesBytesOrAWholeFile) {
    write("a.txt", "text");
    TvMemoryResPtr block;
    ASSERT_TRUE(block.Create((folder + "/A/../a.txt").c_str()));
    EXPECT_EQ(std::string(block.Ptr(), block.Length()), "text");
    ASSERT_TRUE(block.Create("name", "bytes", 5));
    EXPECT_EQ(std::string(block.Ptr(), block.Length()), "bytes");
    EXPECT_EQ(block.Name(), "name");
    EXPECT_FALSE(block.Create((folder + "/missing").c_str()));
}
