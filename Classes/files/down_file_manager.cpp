// Single files and lists of files, fetched from the game server into a folder that hides all others.
#include "Classes/files/down_file_manager.h"

#include <cstdio>
#include <utility>

#include "Classes/netpkt/requests/connection.h"
#include "Classes/world/game.h"
#include "engine/files.h"
#include "foundation/crc32.h"
#include "foundation/log.h"
#include "foundation/path.h"
#include "foundation/replace_file.h"
#include "foundation/text.h"

namespace Tarnhold {

namespace {

XString localName(const XString& path) {
    return _tovicFileFixupPathA(engine::cleanName(path));
}

// The configuration says where the game finds its servers, the version which updates it has, and with one of
// its layouts spoilt nobody would get as far as the next login. They are for updates alone to change, but for
// the pages of activities.
bool isForUpdates(const XString& name) {
    if (name == "version.xml" || name == "ui/config/activity/ui_config_activity_operation.xml") return true;
    const bool isPage = name.view().starts_with("ui/config/activity/");
    if (name.view().starts_with("ui/config/")) return !isPage && engine::files().isOwn(name);
    return name.view().starts_with("config/");
}

bool refused(const XString& path) {
    if (staysBelowFolder(path) && !isForUpdates(localName(path))) return false;
    logLine("\"%s\" is not downloaded: bad name", path.c_str());
    return true;
}

void complete(const DownFileManager::Done& done, bool ok, const XString& path) {
    if (done) done(ok, path);
}

unsigned checksumOfLocalCopy(const XString& path) {
    REF<ByteArray> copy = engine::files().getFileData(path);
    if (!copy) return 0;
    return CRC32_Generate(0, reinterpret_cast<const unsigned char*>(copy->data()), unsigned(copy->length()));
}

XString targetOf(const XString& path) {
    return engine::files().getFetchedFolder() + localName(path);
}

// What has come so far. Half a file would hide the old one, which still serves.
XString partOf(const XString& path) {
    return targetOf(path) + ".part";
}

bool writeChunk(const XString& target, bool first, std::span<const uint8_t> chunk) {
    if (first) _tovicFileMakeSurePathExists(_tovicFileGetRootA(target));
    FILE* file = fopen(target, first ? "wb" : "ab");
    if (!file) return false;
    const bool written = chunk.empty() || fwrite(chunk.data(), chunk.size(), 1, file) == 1;
    return fclose(file) == 0 && written;
}

}  // namespace

void DownFileManager::DownFile(const XString& path, const Done& done) {
    if (refused(path) || !game().gameClient.isConnected()) return complete(done, false, path);
    const uint32_t request = nextRequest_++;
    pending_[request] = {done, path};
    game().netSend(kDownloadFile(int32_t(request), int32_t(checksumOfLocalCopy(path)), path));
}

void DownFileManager::WriteFile(uint32_t request, uint32_t offset, std::span<const uint8_t> chunk) {
    auto found = pending_.find(request);
    if (found == pending_.end()) return;
    DownFileEntry& entry = found->second;
    if (entry.writeFailed) return;
    const bool begins = !std::exchange(entry.begun, true) || offset == 0;
    entry.writeFailed = !writeChunk(partOf(entry.path), begins, chunk);
    if (entry.writeFailed) logLine("can't write %s", partOf(entry.path).c_str());
}

void DownFileManager::DownFileFinished(uint32_t request, bool succeeded) {
    auto finished = pending_.extract(request);
    if (!finished) return;
    const DownFileEntry& entry = finished.mapped();
    succeeded &= !entry.writeFailed;
    if (entry.begun && succeeded) succeeded = replaceDiskFile(targetOf(entry.path), partOf(entry.path));
    if (entry.begun && !succeeded) remove(partOf(entry.path));
    game().uncacheFile(entry.path);
    complete(entry.done, succeeded, entry.path);
}

void DownFileManager::ConnectionClosed() {
    while (!pending_.empty())
        DownFileFinished(pending_.begin()->first, false);
}

void DownFileManager::DownListFile(const XString& path, const Done& done) {
    if (refused(path)) return complete(done, false, path);
    DownFile(path, [this, done](bool, const XString& list) { _ParseListFileAndDownAll(list, done); });
}

void DownFileManager::_ParseListFileAndDownAll(const XString& listPath, const Done& done) {
    REF<ByteArray> list = engine::files().getFileData(listPath);
    if (!list) return complete(done, false, listPath);
    XString text;
    std::vector<XString> files =
        piecesOf(_tovicParseString(text, list->data(), unsigned(list->length())), "\r\n");
    std::erase_if(files, refused);
    if (files.empty()) return complete(done, true, listPath);

    // The server answers in order, so the file that is asked for last completes the list.
    for (size_t i = files.size() - 1; i > 0; --i)
        DownFile(files[i], nullptr);
    DownFile(files[0], [done, listPath](bool, const XString&) { complete(done, true, listPath); });
}

}  // namespace Tarnhold
