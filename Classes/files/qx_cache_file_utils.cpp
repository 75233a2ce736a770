// The file cache and its worker. No file is read while the cache is locked.
#include "Classes/files/qx_cache_file_utils.h"

namespace Tarnhold {

void QXCacheFileUtils::cacheFile(const XString& path, const XString& mode) {
    std::lock_guard lock(mutex_);
    if (entries_.contains(path)) return;
    requests_.push_back({path, mode});
    if (!worker_.joinable()) worker_ = std::thread(&QXCacheFileUtils::readAhead, this);
    wake_.notify_one();
}

void QXCacheFileUtils::uncacheFile(const XString& path) {
    std::lock_guard lock(mutex_);
    std::erase_if(requests_, [&](const Request& request) { return request.path == path; });
    if (reading_ == path) reading_.Empty();
    entries_.erase(path);
}

int QXCacheFileUtils::requestCount() const {
    std::lock_guard lock(mutex_);
    return int(requests_.size()) + (reading_.IsEmpty() ? 0 : 1);
}

REF<ByteArray> QXCacheFileUtils::getFileData(const XString& path, const XString&) {
    std::lock_guard lock(mutex_);
    auto entry = entries_.find(path);
    return entry != entries_.end() ? entry->second : nullptr;
}

void QXCacheFileUtils::cacheFileData(const XString& path, const XString&, const REF<ByteArray>& data) {
    std::lock_guard lock(mutex_);
    if (!stopWorker_) entries_.try_emplace(path, data);
}

void QXCacheFileUtils::purgeCachedEntries() {
    std::unique_lock lock(mutex_);
    if (worker_.joinable()) {
        stopWorker_ = true;
        wake_.notify_one();
        lock.unlock();
        worker_.join();
        lock.lock();
        stopWorker_ = false;
    }
    requests_.clear();
    entries_.clear();
}

void QXCacheFileUtils::readAhead() {
    std::unique_lock lock(mutex_);
    while (true) {
        wake_.wait(lock, [this] { return stopWorker_ || !requests_.empty(); });
        if (stopWorker_) return;
        const Request request = std::move(requests_.front());
        requests_.pop_front();
        if (entries_.contains(request.path)) continue;

        reading_ = request.path;
        lock.unlock();
        REF<ByteArray> data = engine::files().getFileData(request.path, request.mode, false);
        lock.lock();
        if (!reading_.IsEmpty()) entries_.try_emplace(request.path, std::move(data));
        reading_.Empty();
    }
}

}  // namespace Tarnhold
