// Whole files kept in memory, and a worker that reads them before the game needs them.
#pragma once

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/files.h"

namespace Tarnhold {

// The engine asks it from any thread. Reading ahead and purging are the main thread's.
class QXCacheFileUtils final : public engine::FileCache {
public:
    ~QXCacheFileUtils() override { purgeCachedEntries(); }

    // Returns at once; the worker reads the file unless it is here already.
    void cacheFile(const XString& path, const XString& mode = "rb");
    void uncacheFile(const XString& path);
    int requestCount() const;  // files that the worker has yet to finish

    REF<ByteArray> getFileData(const XString& path, const XString& mode) override;
    void cacheFileData(const XString& path, const XString& mode, const REF<ByteArray>& data) override;
    void purgeCachedEntries() override;  // also ends the worker

    bool IsMainThread() override { return mainThread_ == std::this_thread::get_id(); }
    void SetMainThread() override { mainThread_ = std::this_thread::get_id(); }
    void Pak2_mutex_lock() override { packMutex_.lock(); }
    void Pak2_mutex_unlock() override { packMutex_.unlock(); }

private:
    struct Request {
        XString path, mode;
    };

    void readAhead();

    std::atomic<std::thread::id> mainThread_;
    std::mutex packMutex_;
    std::thread worker_;

    mutable std::mutex mutex_;  // guards what follows
    std::condition_variable wake_;
    std::unordered_map<XString, REF<ByteArray>> entries_;  // null: the worker found no such file
    std::deque<Request> requests_;
    XString reading_;  // emptied when what the worker is reading is not wanted any more
    bool stopWorker_ = false;
};

}  // namespace Tarnhold
