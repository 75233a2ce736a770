// Finds and reads whole files: packs, the game's cache, download folders, the application's assets. Any
// thread.
#pragma once

#include <vector>

#include "foundation/content.h"
#include "foundation/xstring.h"

namespace engine {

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

    // Absolute, ending in "/"; made when they are set.
    void setAssetsFolder(const XString& folder);
    XString getAssetsFolder() const;
    void setWritableFolder(const XString& folder);
    XString getWritableFolder() const;
    void setTemporaryFolder(const XString& folder);
    XString getTemporaryFolder() const;
    XString getDownloadPath() const;  // the first download folder
    std::vector<XString> getDownloadFolders() const;
    void setDownloadFolder(const XString& folder);
    void addDownloadFolder(const XString& folder);

    void setPopupNotify(bool on);

    // Clearing the slot returns when no thread is inside the object any more.
    void setCache(FileCache* cache);
    FileCache* getCache() const;

    // Packs: zip archives whose entries are named like the files they stand for; the highest number wins.
    void AddPak2_FileName_Zip(int index, const XString& name);
    void _InitPak2_FileSys();
    void ClosePak2FileSys();
};

Files& files();

}  // namespace engine
