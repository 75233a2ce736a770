// Names of files and folders.
#include "foundation/path.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>
#include <vector>

TEST(Path, TakesNamesApart) {
    struct Case {
        const char *path, *root, *name, *ext, *title, *withoutExt;
    };
    const Case cases[] = {
        {"a/b/f.txt", "a/b", "f.txt", "txt", "f", "a/b/f"},
        {"/f.txt", "/", "f.txt", "txt", "f", "/f"},
        {"f.txt", "", "f.txt", "txt", "f", "f"},
        {"a/b/", "a", "b", "", "b", "a/b/"},
        {"a.b/f", "a.b", "f", "", "f", "a.b/f"},
        {"a\\f.tar.gz", "a", "f.tar.gz", "gz", "f.tar", "a\\f.tar"},
        {"//host/f.x", "//host", "f.x", "x", "f", "//host/f"},
        {"物/品.png", "物", "品.png", "png", "品", "物/品"},
        {"/", "", "", "", "", "/"},
        {nullptr, "", "", "", "", ""},
    };
    for (const Case& c : cases) {
        const char* shown = c.path ? c.path : "(null)";
        EXPECT_EQ(_tovicFileGetRootA(c.path), c.root) << shown;
        EXPECT_EQ(_tovicFileGetNameA(c.path), c.name) << shown;
        EXPECT_EQ(_tovicFileGetExtA(c.path), c.ext) << shown;
        EXPECT_EQ(_tovicFileGetTitleA(c.path), c.title) << shown;
        EXPECT_EQ(_tovicFileRemoveExtA(c.path), c.withoutExt) << shown;
    }
}

TEST(Path, JoinsAndCleans) {
    const char* joined[][3] = {
        {"/x/y", "../z", "/x/z"}, {"/x/y", "./z", "/x/y/z"},   {"/x/y/", "z", "/x/y/z"},
        {"/x/y", "", "/x/y"},     {"/x/y", "..", "/x"},        {"/x", "../../z", "/../z"},
        {"x", "../z", "x/../z"},  {"..", "../z", "../../z"},   {"", "z", "z"},
        {"/a", "/b/c", "/b/c"},   {"c:/a", "/b/c", "c:/b/c"},  {"c:/a", "//host/b", "//host/b"},
        {"/a", "d:b", "d:b"},     {"/a", "..b/c", "/a/..b/c"},
    };
    for (auto& [base, path, result] : joined)
        EXPECT_EQ(_tovicFileGetFullPathA(base, path), result) << base << " " << path;

    const char* cleaned[][2] = {
        {"A\\B//./e/../D", "A/B/D"},  {"ui/a.tpxml/../B.png", "ui/B.png"},
        {"//Host//a//", "//Host/a/"}, {"../../a/../b", "../../b"},
        {"./../b", "./../b"},         {"a/../../b", "../b"},
        {"/../b", "/../b"},           {"a/b/..", "a/"},
        {"a/...b/.c", "a/...b/.c"},   {"", ""},
    };
    for (auto& [path, result] : cleaned)
        EXPECT_EQ(_tovicFileFixupPathExA(path, false), result) << path;
    EXPECT_EQ(_tovicFileFixupPathA("A\\B//./e/../Ä", -1), "a/b/Ä");
    EXPECT_EQ(_tovicFileFixupPathA("AB/CD", 4), "ab/c");
}

TEST(Path, MakesPathsRelative) {
    const char* cases[][3] = {
        {"/a/b", "/a/b/f.txt", "f.txt"},
        {"/a/b", "/a/e/d", "../e/d"},
        {"/a/b/e", "/a", "../../"},
        {"/a/b/e", "/a/", "../../"},
        {"/a/bc", "/a/b", "../b"},
        {"/a/b", "/a/bc", "../bc"},
        {"/a/b/x", "/a/bc/d", "../../bc/d"},
        {"/a/bc", "/a/b/d", "/a/b/d"},
        {"/a/b", "/a/b", ""},
        {"scene", "Scene\\town/1.xml", "town/1.xml"},
        {"scene/", "scene/town", "town"},
        {"scene/", "scene", ""},
        {"scene", "other", "other"},
        {"", "a/b", "a/b"},
    };
    for (auto& [base, path, result] : cases)
        EXPECT_EQ(_tovicFileGetRelativePathA(base, path), result) << base << " " << path;
}

TEST(Path, MakesFoldersEvenWhenOthersMakeThemToo) {
    const std::string top =
        std::filesystem::temp_directory_path() / ("path_test_" + std::to_string(getpid()));
    const std::string deep = top + "/Aa/b/../c//d/";
    std::vector<std::thread> threads;
    std::atomic<int> made = 0;
    for (int i = 0; i < 8; ++i)
        threads.emplace_back([&] { made += _tovicFileMakeSurePathExists(deep.c_str()); });
    for (auto& thread : threads)
        thread.join();
    EXPECT_EQ(made, 8);
    EXPECT_TRUE(std::filesystem::is_directory(top + "/Aa/c/d"));

    close(creat((top + "/file").c_str(), 0600));
    EXPECT_FALSE(_tovicFileMakeSurePathExists((top + "/file").c_str()));
    EXPECT_FALSE(_tovicFileMakeSurePathExists((top + "/file/below").c_str()));
    std::filesystem::remove_all(top);
}

TEST(Path, KnowsWhichNamesStayBelowAFolder) {
    for (const char* name : {"a", "a/b.png", "a\\b", "a/", "./a", "..a/b..", "a/.../b"})
        EXPECT_TRUE(staysBelowFolder(name)) << name;
    for (const char* name : {"", "..", "../a", "a/..", "a/../b", "a\\..\\b", "a//../b", "/a", "\\a", "c:a"})
        EXPECT_FALSE(staysBelowFolder(name)) << name;
}

TEST(Path, ComparesAndCuts) {
    EXPECT_TRUE(_tovicFileComparePathA("A/b", "a/B"));
    EXPECT_FALSE(_tovicFileComparePathA("a/b", "a/bc"));
    XString path = "/data/app/x.png";
    _tovicCutFilePath("/data/apk", path);
    EXPECT_EQ(path, "p/x.png");
    EXPECT_EQ(_tovicFileGetCurrentPathA(), std::filesystem::current_path().c_str());
    EXPECT_EQ(_tovicFileGetModuleNameA(), "foundation_tests");
    EXPECT_EQ(_tovicFileGetModulePathA("/no/link"), "");
}
