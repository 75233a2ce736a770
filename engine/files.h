// Finds and reads whole files: fetched ones, packs, the game's cache, download folders, the application's
// assets. Any thread.
#pragma once

#include <condition_variable>
#include <mutex>
#include <optional>
#include <span>
#include <vector>

#include "engine/packs.h"
#include "foundation/content.h"
#include "foundation/xstring.h"

namespace engine {

// As text: ./a/b.xml/../c.png is a/c.png, although b.xml is a file.
XString cleanName(const XString& name);

// The game's own cache may sit in a slot. It is never called while the engine holds a lock.
class FileCache {
public:
    virtual ~FileCache() = default;
    virtual REF<ByteArray> getFileData(const XString& path, const XString& mode) = 0;
    virtual void cacheFileData(const XString& path, const XString& mode, const REF<ByteArray>& data) = 0;
    virtual void purgeCachedEntries() = 0;
    virtual bool IsMainThread() = 0;
    virtual void SetMainThread() = 0;
    // Around every pack read.
    virtual void Pak2_mutex_lock() = 0;
    virtual void Pak2_mutex_unlock() = 0;
};

class Files {
public:
    // Null when there is no such file: a normal result.
    REF<ByteArray> getFileData(const XString& name, const XString& mode = "rb", bool useCache = false);
    bool exists(const XString& name);
    bool isOwn(const XString& name);  // whether there is one that was not fetched
    // For libraries that read a file by themselves. Empty when there is none, or when it comes from a pack.
    XString findOnDisk(const XString& name);
    // The name under which getFileData() reads a sound. It may be stored as "hit.mp_", so that the device's
    // music player does not list it. Empty when there is none.
    XString findSound(const XString& name);

    // All folders are absolute and end in "/". The application's assets are only read; the others are made
    // when they are set.
    void setAssetsFolder(const XString& folder);
    XString getAssetsFolder() const;
    // Empty, or never set: a place in the user's home. The download and the temporary folder lie below it
    // unless they are set.
    void setWritableFolder(const XString& folder);
    XString getWritableFolder();
    // The game empties it.
    void setTemporaryFolder(const XString& folder);
    XString getTemporaryFolder();
    // For files that the game fetches one by one, under names in small letters. They win over all others.
    XString getFetchedFolder();
    XString getDownloadPath();  // the first download folder
    std::vector<XString> getDownloadFolders();
    void setDownloadFolder(const XString& folder);  // the only one until others are added
    void addDownloadFolder(const XString& folder);

    // Whether a file that is there but can't be read shows a message box.
    void setPopupNotify(bool on);

    // Clearing the slot returns when no thread is inside the object any more.
    void setCache(FileCache* cache);
    FileCache* getCache() const;

    // Packs: zip archives whose entries are named like the files they stand for; the highest number wins.
    void AddPak2_FileName_Zip(int index, const XString& name);
    void ForgetPak2_FileNames();  // for a new list; those that are open stay open until then
    void _InitPak2_FileSys();
    void ClosePak2FileSys();

    // Forgets folders, packs and the cache.
    void end();

private:
    friend Files& files();
    friend class CacheVisit;
    Files();

    struct Folders {
        XString assets, writable, temporary;
        std::vector<XString> download;
    };

    struct CleanName;
    enum class Place { fetched, pack, cache, folder, anywhere };
    struct Found {
        Place place;
        XString path;
    };

    Folders folders() const;
    void writeAtHome();
    bool search(std::span<const CleanName> names, auto&& attempt) const;
    std::optional<Found> find(std::span<const CleanName> names, Place first = Place::fetched) const;
    REF<ByteArray> readPack(const XString& name);
    REF<ByteArray> readDisk(const XString& path) const;

    mutable std::mutex foldersMutex_;
    Folders folders_;
    std::atomic<bool> popupNotify_ = false;

    mutable std::mutex cacheMutex_;
    std::condition_variable cacheIsFree_;
    FileCache* cache_ = nullptr;
    int cacheVisitors_ = 0;

    Packs packs_;
};

Files& files();

}  // namespace engine
