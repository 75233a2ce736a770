// The search for files, the folders, and the slot for the game's cache.
#include "engine/files.h"

#include <SDL.h>
#include <sys/stat.h>

#include <algorithm>
#include <memory>

#include "foundation/log.h"
#include "foundation/path.h"

namespace engine {

XString cleanName(const XString& name) {
    XString clean = _tovicFileFixupPathExA(name, false);
    if (clean.view().starts_with("./")) clean.Delete(0, 2);
    return clean;
}

struct Files::CleanName {
    explicit CleanName(const XString& name) : plain(cleanName(name)), lower(_tovicFileFixupPathA(plain)) {}
    bool isAbsolute() const { return plain[0] == '/'; }

    XString plain, lower;
};

namespace {

// Below the writable folder.
constexpr char kFetched[] = "fetched/", kDownload[] = "download/", kTemporary[] = "temporary/";

XString toFolder(const XString& name) {
    XString folder = _tovicFileGetFullPathA(_tovicFileGetCurrentPathA(), name);
    return _tovicFileFixupPathExA(folder + '/', false);
}

XString makeFolder(const XString& name) {
    XString folder = toFolder(name);
    if (!_tovicFileMakeSurePathExists(folder)) logLine("can't make the folder %s", folder.c_str());
    return folder;
}

bool isFile(const XString& path) {
    struct stat found;
    return stat(path, &found) == 0 && S_ISREG(found.st_mode);
}

REF<ByteArray> readContent(const char* name, const char* mode, bool useCache) {
    return files().getFileData(name, mode, useCache);
}

}  // namespace

// While one stands, the game's cache stays in its slot. Nothing is locked meanwhile.
class CacheVisit {
public:
    explicit CacheVisit(Files& files) : files_(files) {
        std::lock_guard lock(files_.cacheMutex_);
        cache_ = files_.cache_;
        if (cache_) ++files_.cacheVisitors_;
    }
    CacheVisit(const CacheVisit&) = delete;
    CacheVisit& operator=(const CacheVisit&) = delete;
    ~CacheVisit() {
        if (!cache_) return;
        std::lock_guard lock(files_.cacheMutex_);
        if (--files_.cacheVisitors_ == 0) files_.cacheIsFree_.notify_all();
    }
    explicit operator bool() const { return cache_; }
    FileCache* operator->() const { return cache_; }

private:
    Files& files_;
    FileCache* cache_;
};

Files& files() {
    static Files& instance = *new Files;
    return instance;
}

Files::Files() {
    setContentReader(readContent);
}

void Files::end() {
    setCache(nullptr);
    packs_.forget();
    popupNotify_ = false;
    std::lock_guard lock(foldersMutex_);
    folders_ = {};
}

// ---- reading

REF<ByteArray> Files::getFileData(const XString& name, const XString& mode, bool useCache) {
    const CleanName clean(name);
    REF<ByteArray> data;
    Place place{};
    search({&clean, 1}, [&](Place where, const XString& path) {
        place = where;
        if (where == Place::pack) {
            data = readPack(path);
        } else if (where != Place::cache) {
            data = readDisk(path);
        } else if (useCache) {
            if (CacheVisit cache(*this); cache) data = cache->getFileData(name, mode);
        }
        return bool(data);
    });
    if (data && useCache && place == Place::folder) {
        if (CacheVisit cache(*this); cache) cache->cacheFileData(name, mode, data);
    }
    return data;
}

bool Files::exists(const XString& name) {
    const CleanName clean(name);
    return find({&clean, 1}).has_value();
}

bool Files::isOwn(const XString& name) {
    const CleanName clean(name);
    return find({&clean, 1}, Place::pack).has_value();
}

XString Files::findOnDisk(const XString& name) {
    const CleanName clean(name);
    const std::optional<Found> found = find({&clean, 1});
    return found && found->place != Place::pack ? found->path : XString();
}

XString Files::findSound(const XString& name) {
    const CleanName names[] = {CleanName(name), CleanName(name.Left(name.GetLength() - 1) + '_')};
    const std::optional<Found> found = name.IsEmpty() ? std::nullopt : find(names);
    return found ? found->path : XString();
}

std::optional<Files::Found> Files::find(std::span<const CleanName> names, Place first) const {
    std::optional<Found> found;
    search(names, [&](Place place, const XString& path) {
        if (place < first) return false;
        if (place == Place::pack || (place != Place::cache && isFile(path))) found = {place, path};
        return found.has_value();
    });
    return found;
}

// The one order of all searches; the first place that the attempt accepts ends it. Any of the names will do,
// and in each place the first one comes first. Patches are stored in small letters and must win.
bool Files::search(std::span<const CleanName> names, auto&& attempt) const {
    const CleanName& first = names.front();
    if (first.plain.IsEmpty()) return false;
    const Folders places = folders();
    if (!places.writable.IsEmpty() && staysBelowFolder(first.plain)) {
        for (const CleanName& name : names) {
            if (attempt(Place::fetched, places.writable + kFetched + name.lower)) return true;
        }
    }
    for (const CleanName& name : names) {
        if (packs_.has(name.lower) && attempt(Place::pack, name.lower)) return true;
    }
    if (attempt(Place::cache, first.plain)) return true;

    const auto isIn = [&](const XString& folder) {
        return !folder.IsEmpty() && std::ranges::any_of(names, [&](const CleanName& name) {
            return attempt(Place::folder, _tovicFileGetFullPathA(folder, name.lower)) ||
                   (name.plain != name.lower &&
                    attempt(Place::folder, _tovicFileGetFullPathA(folder, name.plain)));
        });
    };
    if (!first.isAbsolute()) return std::ranges::any_of(places.download, isIn) || isIn(places.assets);
    return std::ranges::any_of(names,
                               [&](const CleanName& name) { return attempt(Place::anywhere, name.plain); });
}

REF<ByteArray> Files::readPack(const XString& name) {
    CacheVisit cache(*this);
    if (cache) cache->Pak2_mutex_lock();
    REF<ByteArray> data = packs_.read(name);
    if (cache) cache->Pak2_mutex_unlock();
    return data;
}

REF<ByteArray> Files::readDisk(const XString& path) const {
    REF<ByteArray> data = readDiskFile(path);
    if (data || !isFile(path)) return data;
    XString fault = "can't read " + path;
    if (popupNotify_) {
        showMessageBox(fault, "File");
    } else {
        logLine("%s", fault.c_str());
    }
    return nullptr;
}

void Files::setPopupNotify(bool on) {
    popupNotify_ = on;
}

// ---- folders

Files::Folders Files::folders() const {
    std::lock_guard lock(foldersMutex_);
    return folders_;
}

void Files::writeAtHome() {
    std::unique_ptr<char, decltype(&SDL_free)> home(SDL_GetPrefPath(nullptr, "quarrymoor"), SDL_free);
    setWritableFolder(home ? home.get() : "quarrymoor");
}

void Files::setAssetsFolder(const XString& folder) {
    XString assets = toFolder(folder);
    std::lock_guard lock(foldersMutex_);
    folders_.assets = assets;
}

XString Files::getAssetsFolder() const {
    return folders().assets;
}

void Files::setWritableFolder(const XString& folder) {
    if (folder.IsEmpty()) return writeAtHome();
    const XString writable = makeFolder(folder);
    const Folders old = folders();
    if (writable == old.writable) return;
    {
        std::lock_guard lock(foldersMutex_);
        folders_.writable = writable;
    }
    if (old.download.empty() || old.download.front() == old.writable + kDownload)
        setDownloadFolder(writable + kDownload);
    if (old.temporary.IsEmpty() || old.temporary == old.writable + kTemporary)
        setTemporaryFolder(writable + kTemporary);
}

XString Files::getWritableFolder() {
    if (folders().writable.IsEmpty()) writeAtHome();
    return folders().writable;
}

// The game deletes all that is in it, so a folder that others use too gets one for the game alone.
void Files::setTemporaryFolder(const XString& folder) {
    if (folder.IsEmpty()) return;
    XString own = toFolder(folder);
    if (own == "/" || own == "/tmp/" || own == "/var/tmp/") own += "quarrymoor/";
    own = makeFolder(own);
    std::lock_guard lock(foldersMutex_);
    folders_.temporary = own;
}

XString Files::getTemporaryFolder() {
    if (folders().temporary.IsEmpty()) writeAtHome();
    return folders().temporary;
}

XString Files::getFetchedFolder() {
    return getWritableFolder() + kFetched;
}

XString Files::getDownloadPath() {
    return getDownloadFolders().front();
}

std::vector<XString> Files::getDownloadFolders() {
    if (folders().download.empty()) writeAtHome();
    return folders().download;
}

void Files::setDownloadFolder(const XString& folder) {
    XString first = makeFolder(folder);
    std::lock_guard lock(foldersMutex_);
    folders_.download = {first};
}

void Files::addDownloadFolder(const XString& folder) {
    XString next = toFolder(folder);
    std::lock_guard lock(foldersMutex_);
    auto& list = folders_.download;
    if (std::find(list.begin(), list.end(), next) == list.end()) list.push_back(next);
}

// ---- the game's cache

void Files::setCache(FileCache* cache) {
    std::unique_lock lock(cacheMutex_);
    cache_ = nullptr;
    cacheIsFree_.wait(lock, [this] { return cacheVisitors_ == 0; });
    cache_ = cache;
}

FileCache* Files::getCache() const {
    std::lock_guard lock(cacheMutex_);
    return cache_;
}

// ---- packs

void Files::AddPak2_FileName_Zip(int index, const XString& name) {
    packs_.add(index, name);
}

void Files::ForgetPak2_FileNames() {
    packs_.unlist();
}

void Files::_InitPak2_FileSys() {
    packs_.open();
}

void Files::ClosePak2FileSys() {
    packs_.close();
}

}  // namespace engine
