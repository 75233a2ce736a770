// Resource packs as the main thread sees them: the list, the requests and the news of them.
#include "Classes/files/qx_assemble.h"

#include <unistd.h>

#include <algorithm>

#include "Classes/netpkt/packet.h"
#include "engine/files.h"
#include "engine/texture_cache.h"
#include "foundation/log.h"
#include "foundation/path.h"
#include "foundation/translate.h"
#include "foundation/xml.h"

namespace Tarnhold {

namespace {

const XmlNode* findClientVersion(const XmlNode& list) {
    for (int at = 0; const XmlNode* version = list.FindNextNode(at, "ver");) {
        if (atoi(version->FindAttribValue("min")) <= kClientVersion &&
            atoi(version->FindAttribValue("max")) >= kClientVersion)
            return version;
    }
    return nullptr;
}

// A new pack's files hide those of the application, of which some have been read already.
void forgetReplacedFiles(const XString& folder) {
    if (engine::FileCache* cache = engine::files().getCache()) cache->purgeCachedEntries();
    engine::textures().removeAll([&](const XString& name) {
        return access(folder + _tovicFileFixupPathA(engine::cleanName(name)), F_OK) == 0;
    });
}

}  // namespace

bool AssembleManager::Initialize(const XString& listPath) {
    Destroy();
    packs_.clear();
    const XString downloads = engine::files().getDownloadPath();
    tempDir_ = engine::files().getTemporaryFolder();
    packRoot_ = downloads + "assemble/";
    engine::files().setDownloadFolder(downloads);  // an updated list may have replaced some of the packs

    XmlParse shipped, updated;
    if (!LoadXmlFromFile(shipped, listPath, false, false)) return false;
    const XString updatedPath = _tovicFileGetFullPathA(downloads, "../config/qm_assemble.xml");
    const XmlNode& list = LoadXmlFromFile(updated, updatedPath, false, true) ? updated : shipped;
    const XmlNode* version = findClientVersion(list);
    if (!version) return false;

    baseUrl_ = list.FindAttribValue("url") + version->FindAttribValue("url");
    for (int at = 0; const XmlNode* pack = version->FindNextNode(at, "lvl");) {
        addPack({.name = pack->FindAttribValue("name"),
                 .level = atoi(pack->FindAttribValue("level")),
                 .length = pack->FindAttribValue("length")});
    }
    return true;
}

void AssembleManager::addPack(AssembleInfo pack) {
    // The folder's name counts too: that of "...zip" is "..".
    if (!staysBelowFolder(pack.name) || !staysBelowFolder(_tovicFileRemoveExtA(pack.name))) {
        return logLine("the resource pack \"%s\" is left out: bad name", pack.name.c_str());
    }
    const XString folder = folderOf(pack.name);
    if (access(folder + kMark, R_OK) == 0) pack.state = AssembleState::present;
    engine::files().addDownloadFolder(folder);
    packs_.push_back(std::move(pack));
}

XString AssembleManager::folderOf(const XString& name) const {
    return packRoot_ + _tovicFileRemoveExtA(name) + '/';
}

size_t AssembleManager::indexOf(const XString& name) const {
    return size_t(std::ranges::find(packs_, name, &AssembleInfo::name) - packs_.begin());
}

AssembleState AssembleManager::GetAssembleState(const XString& name, XString* length) const {
    std::lock_guard lock(worker_.mutex);
    const size_t pack = indexOf(name);
    if (pack == packs_.size()) return AssembleState::unlisted;
    if (length) *length = packs_[pack].length;
    return packs_[pack].state;
}

std::vector<AssembleInfo> AssembleManager::GetAssemblesByLevel(int level) const {
    std::lock_guard lock(worker_.mutex);
    std::vector<AssembleInfo> wanted = packs_;
    std::erase_if(wanted, [level](const AssembleInfo& pack) { return pack.level > level; });
    return wanted;
}

AssembleState AssembleManager::DownloadAssemble(const XString& name, const Progress& progress) {
    const AssembleState state = GetAssembleState(name);
    if (state != AssembleState::missing) return state;
    std::lock_guard lock(worker_.mutex);
    worker_.add({indexOf(name), name, progress});
    return state;
}

void AssembleManager::CancelDownloadAssemble(bool wait) {
    {
        std::lock_guard lock(worker_.mutex);
        // Whoever waits for one of these would wait for ever.
        for (Request& request : std::exchange(worker_.waiting, {})) {
            DownloadEntry failure = {0, kFailed, failureText(request.name)};
            finish(std::move(request), std::move(failure));
        }
        cancelRequested_ = true;
        httpConnection_.Close();
    }
    if (wait) worker_.end();
}

void AssembleManager::Destroy() {
    CancelDownloadAssemble(true);
    progress_.clear();
    installed_.clear();
}

// With the mutex held. The delegate moves into its last record, so it is always the main thread that lets go
// of it and of what it holds.
void AssembleManager::finish(Request request, DownloadEntry result) {
    if (!request.progress) return;
    result.progress = std::move(request.progress);
    progress_.push_back(std::move(result));
}

void AssembleManager::Update() {
    std::vector<DownloadEntry> records;
    std::vector<XString> installed;
    {
        std::lock_guard lock(worker_.mutex);
        records.swap(progress_);
        installed.swap(installed_);
    }
    std::ranges::for_each(installed, forgetReplacedFiles);
    for (const DownloadEntry& record : records)
        record.progress(record.cur, record.total, record.text);
}

const char* AssembleManager::titleOf(const XString& name) {
    return __language_translate_utf8(name);
}

XString AssembleManager::failureText(const XString& name) {
    return translateFormat("%s下载失败，请稍后重试", titleOf(name));
}

}  // namespace Tarnhold
