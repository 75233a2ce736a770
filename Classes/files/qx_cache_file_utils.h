// Whole files kept in memory, and a worker that reads them before the game needs them.
#pragma once

#include <atomic>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/files.h"
#include "foundation/worker.h"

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

    void readAhead(const Request& request, Worker<Request>::Lock& lock);

    std::atomic<std::thread::id> mainThread_;
    std::mutex packMutex_;

    // Guarded by the worker's mutex.
    std::unordered_map<XString, REF<ByteArray>> entries_;  // null: the worker found no such file
    XString reading_;  // emptied when what the worker is reading is not wanted any more

    Worker<Request> worker_{[this](const Request& request, auto& lock) { readAhead(request, lock); }};
};

}  // namespace Tarnhold
