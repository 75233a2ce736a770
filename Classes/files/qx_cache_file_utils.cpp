// The file cache and its worker. No file is read while the cache is locked.
#include "Classes/files/qx_cache_file_utils.h"

namespace Tarnhold {

void QXCacheFileUtils::cacheFile(const XString& path, const XString& mode) {
    std::lock_guard lock(worker_.mutex);
    if (entries_.contains(path)) return;
    worker_.add({path, mode});
}

void QXCacheFileUtils::uncacheFile(const XString& path) {
    std::lock_guard lock(worker_.mutex);
    std::erase_if(worker_.waiting, [&](const Request& request) { return request.path == path; });
    if (reading_ == path) reading_.Empty();
    entries_.erase(path);
}

int QXCacheFileUtils::requestCount() const {
    std::lock_guard lock(worker_.mutex);
    return int(worker_.waiting.size()) + (reading_.IsEmpty() ? 0 : 1);
}

REF<ByteArray> QXCacheFileUtils::getFileData(const XString& path, const XString&) {
    std::lock_guard lock(worker_.mutex);
    auto entry = entries_.find(path);
    return entry != entries_.end() ? entry->second : nullptr;
}

void QXCacheFileUtils::cacheFileData(const XString& path, const XString&, const REF<ByteArray>& data) {
    std::lock_guard lock(worker_.mutex);
    entries_.try_emplace(path, data);
}

void QXCacheFileUtils::purgeCachedEntries() {
    worker_.end();
    std::lock_guard lock(worker_.mutex);
    entries_.clear();
}

void QXCacheFileUtils::readAhead(const Request& request, Worker<Request>::Lock& lock) {
    if (entries_.contains(request.path)) return;
    reading_ = request.path;
    lock.unlock();
    REF<ByteArray> data = engine::files().getFileData(request.path, request.mode, false);
    lock.lock();
    if (!reading_.IsEmpty()) entries_.try_emplace(request.path, std::move(data));
    reading_.Empty();
}

}  // namespace Tarnhold
