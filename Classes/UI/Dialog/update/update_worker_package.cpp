// The application's package: the installed one at the first run, and a newer one from the server. Its assets
// are copied into the download folder.
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "Classes/UI/Dialog/update/update_worker.h"
#include "Classes/files/unzip.h"
#include "Classes/netpkt/packet.h"
#include "engine/files.h"
#include "engine/platform.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/path.h"
#include "foundation/translate.h"

namespace fs = std::filesystem;

namespace Tarnhold {

namespace {

constexpr std::string_view kAssets = "assets/";
constexpr char kManifest[] = "AndroidManifest.xml";
constexpr int kPackageAttempts = 8;
constexpr int kBlocksPerPercent = 1678;  // so that the bar creeps on during a large file

bool isAsset(const engine::ZipArchive::Entry& entry) {
    return entry.name.view().starts_with(kAssets);
}

// A file like "3_totalinnerdata.zip" is the engine's pack 3.
int endOfPackNumber(const XString& file) {
    return file.Find("totalinnerdata") - 1;
}
bool isPack(const XString& file) {
    return endOfPackNumber(file) >= 0;
}

// A patch's file, named in small letters, is found before any other. One for an older package would hide the
// asset that has just come. On some disks the two names are one file.
void removeOldPatch(const XString& folder, const XString& asset) {
    const fs::path fresh = (folder + asset).c_str(), patched = (folder + unzippedName(asset)).c_str();
    std::error_code error;
    if (fresh != patched && !fs::equivalent(fresh, patched, error)) fs::remove(patched, error);
}

// The installed package may be a newer one of the same version. Its manifest tells, of which this is a copy.
bool isOfOtherPackage(const XString& copy) {
    engine::ZipArchive zip;
    const XString package = engine::getPackageFile();
    if (package.IsEmpty() || !zip.open(package)) return false;
    const auto manifest = std::ranges::find(zip.entries(), kManifest, &engine::ZipArchive::Entry::name);
    if (manifest == zip.entries().end()) return false;
    std::ifstream copied(copy.c_str(), std::ios::binary);
    char block[4096];
    const auto isCopied = [&](std::string_view piece) {
        return std::ranges::all_of(piece, [&](char byte) { return copied.get() == uint8_t(byte); });
    };
    return !zip.read(*manifest, block, isCopied) || copied.get() != EOF;
}

}  // namespace

XString UpdateWorker::firstRunMarker() const {
    XString path;
    path.Format("%sAndroidManifest_%d.xml", downloads_.c_str(), kClientVersion);
    return path;
}

bool UpdateWorker::isFirstRun() const {
    return access(firstRunMarker(), F_OK) != 0 || access(packList_, F_OK) != 0 ||
           isOfOtherPackage(firstRunMarker());
}

// The game can do without the copy, as on a desktop, where there is no package. But what an older version has
// left was read at the launch, the addresses of its servers too.
uint32_t UpdateWorker::_startCacheApk() {
    const XString package = engine::getPackageFile();
    if (package.IsEmpty()) {
        configChanged = forgetOldPatches();
    } else {
        const bool hasOld = access(downloads_ + "config", F_OK) == 0;
        configChanged = _cacheApk(package) && hasOld && !isFirstRun();
    }
    return FirstRunCached;
}

// They would hide the files of a newer version. Those that the list still has are fetched again. A folder
// that the host has named, or that lies behind a link, may hold more than patches, and is left alone. The
// record goes last: if this is cut short, the next start goes on with it.
bool UpdateWorker::forgetOldPatches() const {
    const XString record = downloads_ + "version.xml";
    std::error_code error;
    if (downloads_ != engine::files().getWritableFolder() + "download/" ||
        fs::is_symlink(fs::path(downloads_.c_str()).parent_path(), error))
        return false;
    XmlParse history;  // others have files of this name, too
    const bool areOld = access(firstRunMarker(), F_OK) != 0 &&
                        LoadXmlFromFile(history, record, false, false) && history.FindFirstNode("List");
    if (areOld)
        emptyFolder(downloads_,
                    [](const XString& file) { return file == "assemble" || file == "version.xml"; });
    const bool areForgotten = areOld && remove(record) == 0;
    listNoPacks();
    // Another version's next start is its first again.
    emptyFolder(downloads_, [](const XString& file) { return !file.view().starts_with("AndroidManifest_"); });
    std::ofstream(firstRunMarker().c_str());
    return areForgotten;
}

XString UpdateWorker::packagePath() const {
    return _tovicFileGetFullPathA(engine::getExternalFolder(), _tovicFileGetNameA(client.url));
}

uint32_t UpdateWorker::_startDownloadApk() {
    logLine("download apk %s/%s", baseUrl_.c_str(), client.url.c_str());
    // Where only the game writes: in the shared storage, anybody could have begun a file of this name.
    const XString package = temporary_ + _tovicFileGetNameA(client.url);
    loadExpectedLength(package);
    for (int attempt = 0; attempt < kPackageAttempts && !stop_ && !diskFails_; ++attempt) {
        forgetTransfer();
        if (!connection_.GetFile(urlOf(client.url), package, bytesFetchedEarlier(package),
                                 {this, &UpdateWorker::onDownloadApkCallback})) {
            turnToOtherAddress();
            continue;
        }
        if (isAsListed(package) && handToInstaller(package) && _cacheApk(package)) return ClientDownloaded;
        if (stop_ || diskFails_) break;
        remove(package);
        remove(packagePath());
    }
    return diskFails_ ? askForSpace() : ClientDownloadFailed;
}

// The installer reads from the shared storage only. What lies there under this name may even be a link.
bool UpdateWorker::handToInstaller(const XString& package) {
    const fs::path shared = packagePath().c_str();
    std::error_code error;
    fs::remove(shared, error);
    if (fs::copy_file(package.c_str(), shared, error)) return true;
    fs::remove(shared, error);
    onDownloadApkCallback(0, -4);
    return false;
}

bool UpdateWorker::_cacheApk(const XString& package) {
    logLine("Cache %s", package.c_str());
    engine::ZipArchive zip;
    if (!zip.open(package) || zip.entries().empty()) return false;
    for (const auto& entry : zip.entries()) {
        if (!isAsset(entry) || isSafeEntryName(entry.name)) continue;
        onDownloadApkCallback(0, int(UnzipResult::damaged));
        return false;
    }

    remove(downloads_ + "version.xml");  // patches lie below the package now: those that it lacks come again
    const XString text = translate("正在为第一次运行做准备");
    const engine::ZipArchive::Entry* manifest = nullptr;
    int done = 0, blocks = 0;
    const auto report = [&] {
        setProgress(std::min(100, percentOf(done, int(zip.entries().size())) + blocks / kBlocksPerPercent),
                    text);
    };
    const auto onBlock = [&] {
        if (++blocks % kBlocksPerPercent == 0) report();
        return stop_.load();
    };
    bool whole = true, hasPack = false;
    for (const auto& entry : zip.entries()) {
        if (stop_) return false;
        report();
        ++done;
        if (entry.name == kManifest) manifest = &entry;
        if (!isAsset(entry)) continue;
        const XString asset = entry.name.Mid(int(kAssets.size())), name = withSoundHidden(asset);
        const UnzipResult result = unzipEntryAs(zip, entry, downloads_ + name, onBlock);
        if (result == UnzipResult::done) {
            removeOldPatch(downloads_, name);
            replaceFetchedFile(asset);
            whole &= listIfPack(name, true);
            hasPack |= isPack(name);
        } else {
            whole = false;
            diskFails_ |= result != UnzipResult::damaged;
        }
    }
    report();
    whole = whole && (hasPack || listNoPacks());
    syncUnzipped();
    // The marker comes last: a copy that was cut short, even by the end of the process, is made again.
    return whole && (!manifest || unzipEntryAs(zip, *manifest, firstRunMarker()) == UnzipResult::done);
}

// ---- What packages and patches have in common

bool UpdateWorker::isSafeEntryName(const XString& name) {
    return staysBelowFolder(name) && name.Find('\\') < 0;
}

// What the game server once sent under the same name would hide the new file. If it has a newer one still, it
// sends that again.
void UpdateWorker::replaceFetchedFile(const XString& entryName) const {
    if (!entryName.view().ends_with('/')) remove(fetched_ + _tovicFileFixupPathA(entryName));
}

// A package's pack makes the earlier ones needless; a patch's lies on top of them. False when the list can't
// be saved.
bool UpdateWorker::listIfPack(const XString& name, bool asFirst) const {
    if (!isPack(name)) return true;
    const XString number = std::to_string(atoi(name.Left(endOfPackNumber(name)))).c_str();
    XmlParse list;
    if (!LoadXmlFromFile(list, packList_, false, false)) list.Clear();
    list.name = "client_pak2_file";
    if (asFirst) list.AddAttribEx("pak2res/min") = number;
    list.AddAttribEx("pak2res/max") = number;
    list.AddAttribEx(number + "/filename") = downloads_ + name;
    if (!SaveXmlToFile(list, packList_)) return false;
    logLine("write config file success %s", packList_.c_str());
    return true;
}

// So does a package without one. Where there is no list, the next start would take itself for the first
// again.
bool UpdateWorker::listNoPacks() const {
    XmlParse list;
    list.name = "client_pak2_file";
    list.AddAttribEx("pak2res/min") = "0";
    list.AddAttribEx("pak2res/max") = "-1";
    return SaveXmlToFile(list, packList_);
}

}  // namespace Tarnhold
