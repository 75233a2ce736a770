// The file cache in the engine's slot.
#include "Classes/files/qx_cache_file_utils.h"
#include "tests/engine/disk_files.h"
#include "tests/eventually.h"

namespace {

using namespace std::chrono_literals;

struct FileCacheTest : DiskTest {
    FileCacheTest() { engine::files().setCache(&cache); }
    ~FileCacheTest() override { engine::files().setCache(nullptr); }

    bool finishReading() {
        return eventually([this] { return cache.requestCount() == 0; });
    }
    bool isCached(const char* name) { return bool(cache.getFileData(name, "rb")); }

    // The worker stands in the middle of reading "packed" until the packs are unlocked.
    void holdUpWorker() {
        writePack(root / "1.zip", {{"packed", "in a pack"}});
        engine::files().AddPak2_FileName_Zip(1, (root / "1.zip").c_str());
        engine::files()._InitPak2_FileSys();
        cache.Pak2_mutex_lock();
        cache.cacheFile("packed");
        std::this_thread::sleep_for(50ms);
    }

    Tarnhold::QXCacheFileUtils cache;
};

TEST_F(FileCacheTest, AFileThatWasReadOnceStaysUntilItIsForgotten) {
    write(root / "assets/a", "first");
    EXPECT_EQ(read("a", true), "first");
    write(root / "assets/a", "second");
    EXPECT_EQ(read("a", true), "first");
    EXPECT_EQ(read("a", false), "second");

    cache.uncacheFile("a");
    EXPECT_EQ(read("a", true), "second");
    write(root / "assets/a", "third");
    REF<ByteArray> held = cache.getFileData("a", "rb");
    cache.purgeCachedEntries();
    EXPECT_EQ(read("a", true), "third");
    EXPECT_STREQ(held->data(), "second");
}

TEST_F(FileCacheTest, ReadsAheadAlsoAfterAPurge) {
    for (const char* text : {"first", "second"}) {
        write(root / "assets/a", text);
        cache.cacheFile("a");
        ASSERT_TRUE(finishReading());
        fs::remove(root / "assets/a");
        cache.cacheFile("a");
        EXPECT_EQ(cache.requestCount(), 0);
        EXPECT_EQ(read("a", true), text);
        cache.purgeCachedEntries();
    }
}

TEST_F(FileCacheTest, AFileThatWasMissingIsFoundOnceItIsThere) {
    cache.cacheFile("late");
    ASSERT_TRUE(finishReading());
    EXPECT_EQ(read("late", true), "(none)");
    write(root / "assets/late", "here");
    EXPECT_EQ(read("late", true), "here");
}

// What the worker has in hand may be the old copy of a file that was just replaced.
TEST_F(FileCacheTest, ForgettingReachesFilesThatWaitOrAreBeingRead) {
    write(root / "assets/a", "a");
    write(root / "assets/b", "b");
    holdUpWorker();
    for (const char* name : {"a", "b", "a"})
        cache.cacheFile(name);
    EXPECT_EQ(cache.requestCount(), 4);
    cache.uncacheFile("packed");
    cache.uncacheFile("a");
    cache.Pak2_mutex_unlock();

    ASSERT_TRUE(finishReading());
    EXPECT_FALSE(isCached("packed"));
    EXPECT_FALSE(isCached("a"));
    EXPECT_TRUE(isCached("b"));
}

TEST_F(FileCacheTest, NothingOutlastsAPurgeInTheMiddleOfReading) {
    write(root / "assets/a", "a");
    holdUpWorker();
    cache.cacheFile("a");
    std::thread purge([this] { cache.purgeCachedEntries(); });
    std::this_thread::sleep_for(50ms);
    cache.Pak2_mutex_unlock();
    purge.join();
    EXPECT_EQ(cache.requestCount(), 0);
    EXPECT_FALSE(isCached("packed"));
    EXPECT_FALSE(isCached("a"));
}

}  // namespace
