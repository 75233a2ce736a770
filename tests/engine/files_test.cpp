// Where files are found, and what several threads may do with them at once.
#include "engine/files.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <thread>

#include "tests/engine/disk_files.h"

using namespace engine;

namespace {

// Knows one file, and notes what it is asked and given.
class TestCache : public FileCache {
public:
    // Answers only for exactly the known spelling; null for other names lets the search go on.
    REF<ByteArray> getFileData(const XString& path, const XString& mode) override {
        diary += "get " + std::string(path) + " " + std::string(mode) + "\n";
        return path == known ? REF<ByteArray>(new ByteArray(std::string("cache"))) : nullptr;
    }
    void cacheFileData(const XString& path, const XString&, const REF<ByteArray>& data) override {
        diary += "store " + std::string(path) + " " + std::string(data->data()) + "\n";
    }
    void purgeCachedEntries() override {}
    bool IsMainThread() override { return false; }
    void SetMainThread() override {}
    // Counts after locking, so the mutex guards the counter as well. Zero reads therefore means
    // that no pack was touched.
    void Pak2_mutex_lock() override {
        mutex.lock();
        ++packReads;
    }
    void Pak2_mutex_unlock() override { mutex.unlock(); }

    XString known;
    std::string diary;
    std::mutex mutex;
    int packReads = 0;
};

struct FilesTest : DiskTest {
    // One folder is given without a slash at the end and one with, and patches comes before more.
    FilesTest() {
        files().setDownloadFolder((root / "patches").c_str());
        files().addDownloadFolder((root / "more/").c_str());
    }
};

TEST_F(FilesTest, TheFirstPlaceThatHasAFileWins) {
    // Pack 10 must beat pack 2, so the order goes by number; as text, "10" would come before "2".
    // Both entries differ in case from the name that is asked for.
    writePack(root / "2.zip", {{"DB/item.xml", "pack 2"}});
    writePack(root / "10.zip", {{"db/ITEM.xml", "pack 10"}});
    files().AddPak2_FileName_Zip(2, (root / "2.zip").c_str());
    files().AddPak2_FileName_Zip(10, (root / "10.zip").c_str());
    files()._InitPak2_FileSys();
    TestCache cache;
    cache.known = "db/Item.xml";
    files().setCache(&cache);
    // Listed from the strongest place to the weakest; within a folder the lower-case name comes
    // before the name as given.
    const char* onDisk[] = {"patches/db/item.xml", "patches/db/Item.xml", "more/db/item.xml",
                            "more/db/Item.xml",    "assets/db/item.xml",  "assets/db/Item.xml"};
    for (const char* path : onDisk) {
        // Each file holds its own path, so what is read tells where it was found.
        write(root / path, path);
    }

    // The fetched folder beats everything else. From here on the test takes away the winner each
    // time and looks who comes next.
    write(root / "home/fetched/db/item.xml", "fetched");
    EXPECT_EQ(read("db/Item.xml", true), "fetched");
    EXPECT_EQ(files().findOnDisk("db/Item.xml"), (files().getFetchedFolder() + "db/item.xml").c_str());
    EXPECT_EQ(cache.diary, "") << "it was neither asked nor given anything";
    fs::remove(root / "home/fetched/db/item.xml");
    EXPECT_EQ(read("db/Item.xml", true), "pack 10");
    fs::remove(root / "10.zip");
    // The removed pack is gone only after the packs are opened anew; then the next lower number
    // takes over.
    files()._InitPak2_FileSys();
    EXPECT_EQ(read("db/Item.xml", true), "pack 2");
    // Empty although copies lie in several folders: the pack would win, so no file on disk is the
    // one that counts.
    EXPECT_EQ(files().findOnDisk("db/Item.xml"), "");
    files().ClosePak2FileSys();
    // With the packs closed the cache is next, still ahead of the download and asset folders.
    EXPECT_EQ(read("db/Item.xml", true), "cache");
    for (const char* path : onDisk) {
        // Read without the cache, so the folders decide. Each round removes the winner and
        // uncovers the next place.
        EXPECT_EQ(read("db/Item.xml"), path);
        EXPECT_TRUE(files().exists("db/Item.xml"));
        EXPECT_EQ(files().findOnDisk("db/Item.xml"), (root / path).c_str());
        fs::remove(root / path);
    }
    EXPECT_EQ(read("db/Item.xml"), "(none)");
    EXPECT_FALSE(files().exists("db/Item.xml"));
}

// The best place wins, under whichever of the two names the sound is stored there.
TEST_F(FilesTest, SoundsAreFoundLikeAllFilesAlsoWhenTheyAreHidden) {
    // A hidden sound has its last letter replaced by an underscore, as in ogg and og_. The sounds
    // here are empty files, because only the place matters.
    writePack(root / "1.zip", {{"sound/Gong.ogg", ""}, {"sound/bell.mp_", ""}});
    files().AddPak2_FileName_Zip(1, (root / "1.zip").c_str());
    files()._InitPak2_FileSys();
    // Horn and drum lie in two places under different names, so a search that tried one name
    // everywhere first would pick the worse place.
    for (const char* path : {"home/fetched/sound/horn.og_", "assets/sound/Horn.ogg", "patches/sound/drum.wa_",
                             "assets/sound/Drum.wav", "more/sound/Flute.mp3", "assets/sound/Gong.ogg"})
        write(root / path, "");
    const std::pair<std::string, std::string> cases[] = {
        {"sound/Horn.ogg", root / "home/fetched/sound/horn.og_"},
        {"Sound/Gong.ogg", "sound/gong.ogg"},
        {"sound/Bell.mp3", "sound/bell.mp_"},
        {"sound/Drum.wav", root / "patches/sound/drum.wa_"},
        {"sound/Flute.mp3", root / "more/sound/Flute.mp3"},
        {root / "patches/sound/drum.wav", root / "patches/sound/drum.wa_"},
        {"sound/none.ogg", ""},
        {"sound", ""},
        {"", ""},
    };
    for (const auto& [name, place] : cases) {
        const XString found = files().findSound(name.c_str());
        EXPECT_EQ(found, place.c_str()) << name;
        // What findSound returns must itself be readable, be it a path on disk or the name of a
        // pack entry.
        EXPECT_EQ(read(found), place.empty() ? "(none)" : "") << name;
    }
}

TEST_F(FilesTest, NamesAreCleanedAsText) {
    // This is a file, not a folder, so the system would refuse a path that leads through it and
    // back. Such names work only if the dots are resolved as text before the disk is asked.
    write(root / "assets/x/a.tpxml", "layout");
    write(root / "assets/x/b.png", "picture");
    write(root / "config/x.xml", "beside");
    writePack(root / "1.zip", {{"ui/c.png", "packed"}, {"ui/folder/", ""}});
    files().AddPak2_FileName_Zip(1, (root / "1.zip").c_str());
    files()._InitPak2_FileSys();
    const std::pair<std::string, const char*> cases[] = {
        {"x/a.tpxml/../b.png", "picture"},
        {"./x//b.png", "picture"},
        {"x\\b.png", "picture"},
        {"../config/x.xml", "beside"},
        {"ui/a.tpxml/../C.png", "packed"},
        {root / "assets/x/a.tpxml/../b.png", "picture"},
        {root / "assets/X/b.png", "(none)"},
        {"x", "(none)"},
        {"ui/folder", "(none)"},
        {"", "(none)"},
        {"..", "(none)"},
    };
    // Catches the log during all the lookups, many of which find nothing, to show that a miss
    // writes no line.
    testing::internal::CaptureStderr();
    for (const auto& [name, expected] : cases) {
        EXPECT_EQ(read(name.c_str()), expected) << name;
        EXPECT_EQ(files().exists(name.c_str()), expected != std::string("(none)")) << name;
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "") << "a missing file is a normal result";
}

TEST_F(FilesTest, TheGamesCacheIsAskedByTheGivenNameAndGetsWhatFoldersGave) {
    write(root / "assets/eff/A.prt", "effect");
    TestCache cache;
    files().setCache(&cache);
    EXPECT_EQ(files().getCache(), &cache);
    EXPECT_EQ(read("eff/x/../A.prt", true), "effect");
    EXPECT_EQ(read("eff/none.prt", true), "(none)");
    EXPECT_EQ(read("eff/A.prt", false), "effect");
    // The cache sees the name as it was given, with its dots. A file that is missing is asked for
    // but not stored, and the read without the cache leaves no entry at all.
    EXPECT_EQ(cache.diary, "get eff/x/../A.prt rb\nstore eff/x/../A.prt effect\nget eff/none.prt rb\n");
    EXPECT_EQ(cache.packReads, 0) << "no pack was read";
}

TEST_F(FilesTest, FoldersAreAbsoluteMadeAndTheGamesOwn) {
    fs::path here = fs::current_path();
    // Relative folders must be resolved when they are set: the test goes back to the old directory
    // before it looks at them.
    fs::current_path(root);
    files().setWritableFolder("profile");
    files().setTemporaryFolder("scratch/");
    fs::current_path(here);
    EXPECT_EQ(files().getWritableFolder(), (root / "profile/").c_str());
    EXPECT_EQ(files().getTemporaryFolder(), (root / "scratch/").c_str());
    EXPECT_TRUE(fs::is_directory(root / "profile") && fs::is_directory(root / "scratch"));
    EXPECT_EQ(files().getDownloadPath(), (root / "patches/").c_str());
    // Without the slash it is still the same folder, so the list does not grow.
    files().addDownloadFolder((root / "more").c_str());
    EXPECT_EQ(files().getDownloadFolders().size(), 2u) << "it was there already";
    files().setTemporaryFolder("");
    EXPECT_EQ(files().getTemporaryFolder(), (root / "scratch/").c_str());
    // A shared folder is not used as it is; the game gets a folder of its own inside it.
    files().setTemporaryFolder("/tmp");
    EXPECT_EQ(files().getTemporaryFolder(), "/tmp/quarrymoor/") << "the game empties it";
    // Lies outside the test's root, so the fixture would not remove it; rmdir deletes only an
    // empty folder.
    rmdir("/tmp/quarrymoor");
}

TEST_F(FilesTest, WhatLiesInAHomeMovesWithIt) {
    // Forgets the folders that the fixture has set, so the counts below start afresh.
    files().end();
    files().setWritableFolder((root / "first").c_str());
    files().addDownloadFolder((root / "first/download/assemble/town").c_str());
    // Setting the same home again must not drop the folder added inside it.
    files().setWritableFolder((root / "first").c_str());
    EXPECT_EQ(files().getDownloadFolders().size(), 2u) << "it is the same";
    // With the new home the download and temporary folders move along, and the folder added inside
    // the old home is dropped, which leaves one.
    files().setWritableFolder((root / "second").c_str());
    EXPECT_EQ(files().getDownloadPath(), (root / "second/download/").c_str());
    EXPECT_EQ(files().getTemporaryFolder(), (root / "second/temporary/").c_str());
    EXPECT_EQ(files().getDownloadFolders().size(), 1u);
}

// Patches of earlier runs count from the first read on.
TEST_F(FilesTest, WithoutAFolderOfItsOwnTheGameWritesInTheUsersHome) {
    write(root / "share/quarrymoor/download/config/a.xml", "patched");
    files().end();
    // Set only while the home is being chosen. The read after unsetenv still finds the patch, so
    // the place is fixed by then.
    setenv("XDG_DATA_HOME", (root / "share").c_str(), 1);
    files().setWritableFolder("");
    unsetenv("XDG_DATA_HOME");
    EXPECT_EQ(read("config/a.xml"), "patched");
    EXPECT_EQ(files().getWritableFolder(), (root / "share/quarrymoor/").c_str());
}

TEST_F(FilesTest, APackThatAnUpdateHasReplacedIsReadAnew) {
    const fs::path pack = root / "1.zip";
    writePack(pack, {{"a", "old"}});
    files().AddPak2_FileName_Zip(1, pack.c_str());
    files()._InitPak2_FileSys();
    // Opening again with an unchanged pack must leave it readable.
    files()._InitPak2_FileSys();
    EXPECT_EQ(read("a"), "old");
    writePack(root / "fresh", {{"a", "new"}});
    // Renaming puts a new file in place of the old one instead of writing into it, so whoever has
    // the old pack open goes on reading the old bytes.
    fs::rename(root / "fresh", pack);
    EXPECT_EQ(read("a"), "old") << "it stays open until then";
    files()._InitPak2_FileSys();
    EXPECT_EQ(read("a"), "new");
}

TEST_F(FilesTest, DamagedPacksAreLeftOutWithOneLineEach) {
    // Random bytes hardly shrink, so the packed data of a.bin is long enough for byte 1000 to lie
    // inside it.
    std::string noise(5000, '\0');
    for (char& c : noise)
        c = char(rand());
    Contents contents{{"a.bin", noise}, {"b.bin", noise}};
    writePack(root / "good.zip", contents);
    std::ifstream file(root / "good.zip", std::ios::binary);
    std::string good(std::istreambuf_iterator<char>(file), {});
    // This mark begins each entry of a zip's central list. The first belongs to a.bin, the next to
    // b.bin; breaking the second damages the list itself.
    size_t list = good.find("PK\1\2");
    std::string badList = good, badEntry = good, hugeEntry = good;
    badList[good.find("PK\1\2", list + 1)] = '?';
    badEntry[1000] ^= 1;
    // The unpacked size stands 24 bytes into a list entry, lowest byte first. It now claims
    // 2147483647 bytes for a.bin, which must not be believed.
    hugeEntry.replace(list + 24, 4, "\xff\xff\xff\x7f");

    int number = 1;
    for (const std::string& bytes : {std::string(), noise, good.substr(0, good.size() / 2), badList}) {
        fs::path path = root / (std::to_string(number) + ".zip");
        write(path, bytes);
        files().AddPak2_FileName_Zip(number++, path.c_str());
    }
    files().AddPak2_FileName_Zip(number++, (root / "missing.zip").c_str());
    testing::internal::CaptureStderr();
    files()._InitPak2_FileSys();
    std::string log = testing::internal::GetCapturedStderr();
    // Five packs fail: the empty one, the noise, the half, the one with the broken list and the
    // missing one. Opening must not stop at the first.
    EXPECT_EQ(std::count(log.begin(), log.end(), '\n'), 5) << log;
    EXPECT_EQ(read("b.bin"), "(none)");

    // One bad entry spoils neither its pack nor the search behind it.
    for (const std::string& bytes : {badEntry, hugeEntry}) {
        write(root / "half.zip", bytes);
        files().AddPak2_FileName_Zip(9, (root / "half.zip").c_str());
        files().AddPak2_FileName_Zip(8, "");
        files()._InitPak2_FileSys();
        // Only the changed entry is lost; b.bin from the same pack still reads whole.
        EXPECT_EQ(read("a.bin"), "(none)");
        EXPECT_EQ(read("b.bin"), noise);
        // Pack 8 ranks below 9, so the search has to go past the bad a.bin in pack 9 to reach the
        // good one here.
        files().AddPak2_FileName_Zip(8, (root / "good.zip").c_str());
        files()._InitPak2_FileSys();
        EXPECT_EQ(read("a.bin"), noise);
    }
}

// Every read gives the whole file or nothing while the main thread reopens the packs and changes the cache.
TEST_F(FilesTest, FourThreadsReadOnePack) {
    Contents contents;
    for (int i = 0; i < 20; ++i) {
        // File i holds 3000 * i copies of its own letter, from nothing up to 57000 bytes, so a
        // read that is cut short or mixed with another file counts as wrong.
        contents.emplace_back("f" + std::to_string(i), std::string(size_t(i) * 3000, char('a' + i)));
    }
    writePack(root / "1.zip", contents);
    files().AddPak2_FileName_Zip(1, (root / "1.zip").c_str());
    files()._InitPak2_FileSys();

    std::atomic<int> whole = 0, missing = 0, wrong = 0;
    std::atomic<bool> reopening = true;
    auto readAll = [&] {
        // At least 50 rounds, and on until the main thread has finished, so there are readers
        // during each reopening.
        for (int round = 0; round < 50 || reopening; ++round) {
            for (const auto& [name, text] : contents) {
                std::string found = read(name.c_str());
                // Picks one of the three counters and raises it. Missing is allowed, since packs
                // are closed at times; wrong is not.
                ++(found == text ? whole : found == "(none)" ? missing : wrong);
            }
        }
    };
    std::thread readers[4];
    for (std::thread& reader : readers) {
        reader = std::thread(readAll);
    }
    for (int round = 0; round < 30; ++round) {
        {
            // The cache lives only in this block, while readers may be holding its pack lock.
            // Taking it out must wait for them, or they would use a mutex that is gone; the
            // try_lock checks that nobody holds it.
            TestCache cache;
            files().setCache(&cache);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            files().setCache(nullptr);
            EXPECT_TRUE(cache.mutex.try_lock()) << "somebody is still inside";
            cache.mutex.unlock();
        }
        // Every third round closes the packs first, which leaves a moment in which reads find
        // nothing.
        if (round % 3 == 0) files().ClosePak2FileSys();
        files()._InitPak2_FileSys();
    }
    // Must come before the joins, since the readers go on for as long as it is true.
    reopening = false;
    for (std::thread& reader : readers) {
        reader.join();
    }
    EXPECT_EQ(wrong, 0);
    // The readers make at least 4 * 50 * 20 = 4000 reads; 1600 whole ones show that the packs were
    // open often enough for the test to mean something.
    EXPECT_GT(whole, 4 * 20 * 20);
}

TEST_F(FilesTest, TheFoundationReadsThroughTheSearch) {
    write(root / "more/language/en.xml", "texts");
    // The free function has to lead to the same search: it finds the file in a download folder
    // although the case differs.
    REF<ByteArray> data = getFileData("Language/EN.xml", "rb", false);
    ASSERT_TRUE(data);
    EXPECT_STREQ(data->data(), "texts");
}

}  // namespace
