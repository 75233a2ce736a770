// The application's files: the cache, the engine's packs, single downloads, and asking the player for
// resource packs.
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/loading/DownloadAssembleLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/files/down_file_manager.h"
#include "Classes/files/qx_assemble.h"
#include "Classes/files/qx_cache_file_utils.h"
#include "engine/director.h"
#include "engine/texture_cache.h"
#include "foundation/log.h"
#include "foundation/path.h"
#include "foundation/translate.h"

namespace Tarnhold {

void GameApp::PurgeCachedData() {
    if (cacheFileUtils) cacheFileUtils->purgeCachedEntries();
    engine::director().purgeCachedData();
}

// Files are found whatever the case of their letters, so a picture may be in use under another spelling.
void GameApp::uncacheFile(const XString& path) {
    if (cacheFileUtils) cacheFileUtils->uncacheFile(path);
    const auto lowerName = [](const XString& name) { return _tovicFileFixupPathA(engine::cleanName(name)); };
    engine::textures().removeAll(
        [&, file = lowerName(path)](const XString& name) { return lowerName(name) == file; });
    UIXMLMgr::forgetLayouts();
}

void GameApp::DownFile(const XString& path, const FileDone& done) {
    if (downFileManager) downFileManager->DownFile(path, done);
}

void GameApp::DownListFile(const XString& path, const FileDone& done) {
    if (downFileManager) downFileManager->DownListFile(path, done);
}

bool GameApp::initializePak2FileSystem() {
    XmlParse list;
    const XString path = engine::files().getWritableFolder() + "qm_client_pak2_file.xml";
    if (!LoadXmlFromFile(list, path, false, true) || !list.FindFirstNode("pak2res")) return false;
    if (cacheFileUtils) cacheFileUtils->SetMainThread();
    engine::files().ForgetPak2_FileNames();  // a new package has packs of its own
    const int first = atoi(list.FindAttribValueEx("pak2res/min"));
    const int last = atoi(list.FindAttribValueEx("pak2res/max"));
    for (const REF<XmlNode>& pack : list.children()) {
        const int number = atoi(pack->name);
        const XString& file = pack->FindAttribValue("filename");
        const bool isListed = first <= number && number <= last && !file.IsEmpty();
        if (isListed) engine::files().AddPak2_FileName_Zip(number, file);
    }
    engine::files()._InitPak2_FileSys();
    return true;
}

namespace {

// The resource packs without which the game can't go on, and who waits for them.
struct NeededPacks {
    std::vector<XString> names;
    GameApp::AssembleDone done;

    static AssembleManager& manager() { return *gameApp().assembleManager; }

    bool ensure() const;
    std::vector<XString> missing() const;
    const XString* firstAbsent() const;
    bool endWithoutDownload() const;
    void download() const;
    AssembleManager::Progress progressFor(DownloadAssembleLayer* dialog) const;
};

XString question(const std::vector<XString>& missing) {
    XString length, list;
    for (const XString& name : missing) {
        NeededPacks::manager().GetAssembleState(name, &length);
        list +=
            translateFormat("一个大约%s大小的更新包(%s)，", length.c_str(), AssembleManager::titleOf(name));
    }
    if (missing.size() > 1) return translateFormat("继续游戏需要立刻下载%s\n开始下载吗？", list.c_str());
    return translateFormat("继续游戏需要立刻下载一个大约%s大小的更新包(%s)\n开始下载吗？", length.c_str(),
                           AssembleManager::titleOf(missing[0]));
}

bool NeededPacks::ensure() const {
    const std::vector<XString> packs = missing();
    if (packs.empty()) return endWithoutDownload();
    // After a lost line the server names the town again, and only the last one counts.
    static engine::Weak<MessageLayer> asked;
    if (asked) asked->removeFromParent();
    MessageLayer* box = MessageLayer::create(question(packs), MessageLayer::kBothButtons, translate("更 新"));
    if (!box) return true;
    asked = box;
    box->setBtnText(MessageLayer::kButton1, translate("立刻下载"));
    box->setBtnText(MessageLayer::kButton2, translate("以后再说"));
    box->setMessageCallback([*this](unsigned answer) {
        if (answer & MessageLayer::kButton1) return download();
        done(translate("您已经取消了数据包下载"), false);
    });
    return true;
}

std::vector<XString> NeededPacks::missing() const {
    std::vector<XString> found = names;
    std::erase_if(found, [](const XString& name) {
        return manager().GetAssembleState(name) != AssembleState::missing;
    });
    return found;
}

// The first that isn't there; null when all are. A pack that the list doesn't know is not waited for.
const XString* NeededPacks::firstAbsent() const {
    for (const XString& name : names) {
        const AssembleState state = manager().GetAssembleState(name);
        if (state == AssembleState::missing || state == AssembleState::downloading) return &name;
    }
    return nullptr;
}

bool NeededPacks::endWithoutDownload() const {
    if (firstAbsent()) {
        TipInfoLayer::create(translate("数据包正在下载，请稍后再试"));
        return false;
    }
    done(translate("数据包已经下载完毕"), true);
    return true;
}

// Packs may have arrived while the player made up his mind. The dialog follows the last of the others.
void NeededPacks::download() const {
    if (const std::vector<XString> packs = missing(); !packs.empty()) {
        DownloadAssembleLayer* dialog = gameApp().createDownloadAssembleLayer();
        if (!dialog) return;
        dialog->done = done;
        for (size_t i = 0; i + 1 < packs.size(); ++i)
            manager().DownloadAssemble(packs[i], nullptr);
        if (manager().DownloadAssemble(packs.back(), progressFor(dialog)) == AssembleState::missing) return;
        dialog->removeFromParent();
    }
    endWithoutDownload();
}

// The download goes on when the dialog has gone with its scene.
AssembleManager::Progress NeededPacks::progressFor(DownloadAssembleLayer* dialog) const {
    return [needed = NeededPacks{names, nullptr}, watched = engine::Weak(dialog)](int cur, int total,
                                                                                  const XString& text) {
        const bool installed = total > 0 && cur == total;
        if (installed) UIXMLMgr::forgetLayouts();  // a pack's files hide those of the application
        engine::Held<DownloadAssembleLayer> dialog = watched.get();
        if (!dialog) return;
        const XString* failed = installed ? needed.firstAbsent() : nullptr;
        if (!failed) return dialog->onDownloadAssembleProgress(cur, total, text);
        dialog->onDownloadAssembleProgress(0, AssembleManager::kFailed,
                                           AssembleManager::failureText(*failed));
    };
}

bool goOnWithoutPacks(const GameApp::AssembleDone& done, const char* reason) {
    done(reason, true);
    return true;
}

}  // namespace

bool GameApp::CheckAndDownloadAssemble(const XString& name, const AssembleDone& done) {
    if (!done) return false;
    if (!assembleManager) return goOnWithoutPacks(done, translate("分段下载功能不可用"));
    if (name.IsEmpty()) return goOnWithoutPacks(done, translate("数据包无需下载"));
    return NeededPacks{{name}, done}.ensure();
}

bool GameApp::CheckAndDownloadAssemble(int level, const AssembleDone& done) {
    if (!done) return false;
    if (!assembleManager) return goOnWithoutPacks(done, translate("分段下载功能不可用"));
    NeededPacks needed = {{}, done};
    for (const AssembleInfo& pack : assembleManager->GetAssemblesByLevel(level))
        needed.names.push_back(pack.name);
    return needed.ensure();
}

DownloadAssembleLayer* GameApp::createDownloadAssembleLayer() {
    engine::Node* parent = mainLayer.get();
    if (!parent) parent = engine::director().getRunningScene();
    DownloadAssembleLayer* dialog = parent ? DownloadAssembleLayer::create(parent) : nullptr;
    if (!dialog) {
        logLine("CMainGameLayer::createLayer() failed: cannot create Layer by path[%s]",
                "ui/config/ui_config_download_assemble.xml");
    }
    assembleDialog = dialog;
    return dialog;
}

}  // namespace Tarnhold
