// The version check: finds a server that answers, and in its list what to do next.
#include <unistd.h>

#include <cstdio>
#include <ctime>

#include "Classes/UI/Dialog/update/update_worker.h"
#include "foundation/content.h"
#include "foundation/log.h"
#include "foundation/replace_file.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kAttemptsPerServer = 9;
constexpr char kListFolder[] = "_android/";  // follows the base without a slash

}  // namespace

uint32_t UpdateWorker::_startCheckUpdate() {
    patch_ = {};
    forgetTransfer();
    const XString listPath = temporary_ + "version.xml";
    const bool fetched = fetchVersionFile(listPath);
    if (stop_) return SaveResumeState;
    if (diskFails_) return askForSpace();

    setProgress(-1, translate("开始对比更新内容"));
    if (!fetched) {
        onCheckUpdateCallback(0, kNoServer);
        return askToRetry(translate("检查更新失败,无有效更新服务器，是否重试？"));
    }
    setProgress(-1, translate("读取本地更新历史"));
    applied_ = loadAppliedPatches();

    setProgress(-1, translate("读取最新更新历史"));
    XmlParse list;
    if (!LoadXmlFromFile(list, listPath, true, false)) {
        onCheckUpdateCallback(0, kListUnreadable);
        return askToRetry(translate("读取更新记录信息失败，是否重试？"));
    }
    fetchActivityPanel(list);
    if (stop_) return SaveResumeState;

    setProgress(-1, translate("对比更新内容"));
    return choose(UpdateOffer(list, applied_, time(nullptr)));
}

// A server's two addresses take turns, and the second one begins.
bool UpdateWorker::fetchVersionFile(const XString& path) {
    for (const Server& server : servers_) {
        baseUrl_ = server.base.IsEmpty() ? server.secondBase : server.base;
        otherUrl_ = server.base.IsEmpty() ? XString() : server.secondBase;
        for (int attempt = 0; attempt < kAttemptsPerServer && !stop_; ++attempt) {
            const XString& base = attempt % 2 ? server.base : server.secondBase;
            if (base.IsEmpty()) continue;
            const XString url = base + kListFolder + "version.xml";
            logLine("get version xml path %s", url.c_str());
            if (connection_.GetFile(url, path, 0, {this, &UpdateWorker::onCheckUpdateCallback})) return true;
            if (diskFails_) return false;
        }
        onCheckUpdateCallback(0, kServerUnreachable);
    }
    return false;
}

// Until the first patch, the package tells which ones it contains.
std::vector<versioninfo_tuple> UpdateWorker::loadAppliedPatches() const {
    for (const XString& path : {downloads_ + "version.xml", XString("version.xml")}) {
        XmlParse history;
        if (!LoadXmlFromFile(history, path, false, false)) continue;
        const XmlNode* last = history.FindFirstNode("List");
        if (!last) break;
        std::vector<versioninfo_tuple> applied;
        const auto add = [&](const XmlNode& patch) {
            applied.push_back({.version = atoi(last->FindAttribValue("Ver")),
                               .file = patch.FindAttribValue("File"),
                               .md5 = patch.FindAttribValue("MD5")});
        };
        add(*last);
        for (const REF<XmlNode>& replaced : last->children())
            add(*replaced);
        return applied;
    }
    return {};
}

// The login screen's announcement. The list grants one more attempt for each attribute behind its name. A
// file of that name is never fetched again, so it gets the name only when it is whole.
void UpdateWorker::fetchActivityPanel(const XmlNode& list) {
    const XString name = list.FindAttribValue("ActivityVersion");
    if (!isPlainFileName(name)) return;
    const XString url = baseUrl_ + kListFolder + name, path = downloads_ + name, part = path + ".part";
    bool named = false, present = access(path, F_OK) == 0;
    for (int attribute = 0; attribute < list.attribCount() && !present && !stop_; ++attribute) {
        named |= list.attribName(attribute) == "ActivityVersion";
        if (!named) continue;
        logLine("get ActivityVersion xml path %s", url.c_str());
        present = connection_.GetFile(url, part, 0, {this, &UpdateWorker::onCheckUpdateCallback}) &&
                  replaceDiskFile(path, part);
    }
    remove(part);
    if (present) activityPanelFile = name;
}

uint32_t UpdateWorker::choose(const UpdateOffer& offer) {
    if (offer.newerClient) {
        setProgress(-1, translate("程序有更新"));
        logLine("CDownloadLayer::_startCheckUpdate RealPlatform %s", platformWord_.c_str());
        client = *offer.newerClient;
        client.url.Replace("$PLATFORM$", platformWord_);
        patch_ = {.file = client.url, .md5 = client.md5, .length = client.length};
        return ClientUpdateFound;
    }
    if (offer.candidates.empty()) {
        setProgress(-1, translate("无需更新"));
        return UpdateFinished;
    }
    setProgress(-1, translate("查找合适的更新版本"));
    const versioninfo_tuple* patch = offer.nextPatch();
    setProgress(-1, translate(patch ? "准备更新" : "没有更新内容"));
    if (!patch) return UpdateFinished;
    patch_ = *patch;
    return PatchChosen;
}

}  // namespace Tarnhold
