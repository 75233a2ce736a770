// A patch: downloaded from where an earlier attempt stopped, checked, and unpacked over the game's files.
#include <strings.h>

#include <algorithm>
#include <fstream>

#include "Classes/UI/Dialog/update/update_worker.h"
#include "Classes/files/unzip.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/md5.h"
#include "foundation/path.h"
#include "foundation/text.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr char kResumeFile[] = "downloading.xml", kDoubtedFile[] = "doubted.md5";

XString digestOf(const XString& path) {
    std::ifstream file(path.c_str(), std::ios::binary);
    Md5 md5;
    for (char block[4096]; file.read(block, sizeof block).gcount() > 0;)
        md5.add({block, size_t(file.gcount())});
    return md5.hex();
}

// A list may also give any other text, which then only tells patches apart.
bool fitsDigest(const XString& path, const XString& digest) {
    if (digest.GetLength() != 32 || digest.SpanIncluding("0123456789abcdefABCDEF") != digest) return true;
    return strcasecmp(digestOf(path), digest) == 0;
}

// What slips into an archive on a developer's machine.
bool isLitter(const engine::ZipArchive::Entry& entry) {
    if (_tovicCheckUtf8(entry.name) && strcasecmp(_tovicFileGetExtA(entry.name), "bak") != 0) return false;
    logLine("unzip %s", entry.name.c_str());
    return true;
}

}  // namespace

uint32_t UpdateWorker::_startDownloadUpdate() {
    const XString archive = temporary_ + _tovicFileGetNameA(patch_.file);
    setProgress(-1, translate("开始下载更新包"));
    const int expected = loadExpectedLength(archive);
    if (stop_) return SaveResumeState;

    forgetTransfer();
    const auto fetch = [&] {
        const XString url = urlOf(patch_.file);
        logLine("download update %s", url.c_str());
        return connection_.GetFile(url, archive, bytesFetchedEarlier(archive),
                                   {this, &UpdateWorker::onDownloadFileCallback});
    };
    if (expected <= 0 || bytesFetchedEarlier(archive) != expected) {
        if (!fetch() && !(turnToOtherAddress() && fetch()))
            return diskFails_ ? askForSpace() : askToRetry(translate("下载更新包失败，是否重试？"));
        if (stop_) return SaveResumeState;
        saveBreakDownloading();  // should the unpacking be cut short
    }

    const Unpacked result = _unzipUpdate(archive);
    if (result == Unpacked::done) return CheckAgain;
    if (result == Unpacked::notWritten) return StopWorker;  // the archive is good, and stays
    remove(archive);
    return askToRetry(translate("下载的更新包发现损坏，是否重试？"), StopWorker);
}

// ---- Resuming

// 0 when it is not known. What is left of another patch under the same name is deleted.
int UpdateWorker::loadExpectedLength(const XString& archive) const {
    XmlParse state;
    if (!LoadXmlFromFile(state, temporary_ + kResumeFile, false, false)) return 0;
    if (state.FindAttribValue("File") == patch_.file && state.FindAttribValue("MD5") == patch_.md5)
        return atoi(state.FindAttribValue("Length"));
    remove(archive);
    return 0;
}

void UpdateWorker::saveBreakDownloading() {
    if (length_ < 0) return;
    XmlParse state;
    state.name = "Downloading";
    state.AddAttrib("File") = patch_.file;
    state.AddAttrib("MD5") = patch_.md5;
    state.AddAttrib("Offset").Format("%d", offset_);
    state.AddAttrib("Length").Format("%d", length_);
    SaveXmlToFile(state, temporary_ + kResumeFile);
    length_ = -1;
}

bool UpdateWorker::isAsListed(const XString& archive) const {
    const bool fits = patch_.length <= 0 || bytesFetchedEarlier(archive) == patch_.length;
    return fits && fitsDigest(archive, patch_.md5);
}

// What comes a second time just as before is what the server has: it is the list that is wrong.
bool UpdateWorker::cameLikeThisBefore(const XString& archive) const {
    const XString note = temporary_ + kDoubtedFile, digest = digestOf(archive);
    const REF<ByteArray> doubted = readDiskFile(note);
    if (doubted && digest == doubted->data()) return true;
    std::ofstream(note.c_str()) << digest.c_str();
    return false;
}

// ---- Unpacking

UpdateWorker::Unpacked UpdateWorker::_unzipUpdate(const XString& archive) {
    const auto fail = [this](UnzipResult why) {
        onDownloadFileCallback(0, int(why));
        return why == UnzipResult::fileNotOpened ? Unpacked::notWritten : Unpacked::damaged;
    };
    engine::ZipArchive zip;
    if (!zip.open(archive)) return fail(UnzipResult::noArchive);
    std::vector entries = zip.entries();
    std::erase_if(entries, isLitter);
    const bool safe = std::ranges::all_of(entries, isSafeEntryName, &engine::ZipArchive::Entry::name);
    if (zip.entries().empty() || !safe || !(isAsListed(archive) || cameLikeThisBefore(archive)))
        return fail(UnzipResult::damaged);

    const int count = int(entries.size());
    for (int done = 0; const auto& entry : entries) {
        if (onUnzipFileCallback(done++, count)) return Unpacked::notWritten;
        const UnzipResult result = unzipEntry(zip, entry, downloads_);
        if (result == UnzipResult::damaged) return fail(result);
        if (result == UnzipResult::done) replaceFetchedFile(entry.name);
        const XString name = unzippedName(entry.name);
        if (result != UnzipResult::done || !listIfPack(name, false)) return fail(UnzipResult::fileNotOpened);
        configChanged |= name.view().starts_with("config/") || name.view().starts_with("language/");
    }
    onUnzipFileCallback(1, 1);
    syncUnzipped();
    // A patch that is not on record would be chosen again and again.
    return saveUpdateCompleted() ? Unpacked::done : fail(UnzipResult::fileNotOpened);
}

bool UpdateWorker::saveUpdateCompleted() const {
    XmlParse history;
    history.name = "version";
    XmlNode& last = *history.AddNode("List");
    last.AddAttrib("Ver").Format("%d", patch_.version);
    const auto name = [](XmlNode& node, const versioninfo_tuple& patch) {
        node.AddAttrib("File") = patch.file;
        node.AddAttrib("MD5") = patch.md5;
    };
    name(last, patch_);
    for (const versioninfo_tuple& patch : applied_) {
        if (patch.version == patch_.version && !patch.hasFileOf(patch_))
            name(*last.AddNode("Replaced"), patch);
    }
    return SaveXmlToFile(history, downloads_ + "version.xml");
}

}  // namespace Tarnhold
