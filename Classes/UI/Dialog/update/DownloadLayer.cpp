// The update screen's way from the splash to the login.
#include "Classes/UI/Dialog/update/DownloadLayer.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/pictures_ahead.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/loading/frame_hold.h"
#include "Classes/files/qx_assemble.h"
#include "Classes/files/qx_cache_file_utils.h"
#include "Classes/netpkt/packet.h"
#include "engine/actions.h"
#include "engine/platform.h"
#include "engine/texture_cache.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

// What was read before may have been replaced.
void reloadFiles() {
    gameApp().initializePak2FileSystem();
    if (gameApp().cacheFileUtils) gameApp().cacheFileUtils->purgeCachedEntries();
    uiXml().loadSceneXmlPath();
    uiXml().loadCommonXmlData();
    uiXml().loadUIDataXml();
}

// Those on the screen stay there; whatever is built from now on has the new ones.
void forgetPictures() {
    textures().removeAll([](const XString&) { return true; });
}

}  // namespace

CDownloadLayer::CDownloadLayer() : worker_(gameApp().configDoc, gameApp().platformWord()) {}

bool CDownloadLayer::initAfterCreate() {
    for (int tag : {kFirstSplashTag, kSecondSplashTag})
        showPart(this, tag, true);
    gauge_ = {this, kBarTag, kMarkerTag};
    text_ = find<CTTFLabel>(kTextTag);
    if (auto* version = find<CTTFLabel>(kVersionTag))
        version->setString(translateFormat("版本号: %d.%d.%d", kMajorVersion, kMinorVersion, kPatchVersion));
    return true;
}

void CDownloadLayer::onEnter() {
    CommonLayer::onEnter();
    scheduleUpdate();
    startFlashAuth();
}

void CDownloadLayer::onExit() {
    worker_.stop();
    worker_.saveBreakDownloading();
    CommonLayer::onExit();
    unscheduleUpdate();
    releaseSlowFrames();
}

// The first picture covers the second for half of the time.
void CDownloadLayer::startFlashAuth() {
    Node* first = find(kFirstSplashTag);
    Node* second = find(kSecondSplashTag);
    if (!first || !second) return startUpdateFlow();
    first->runAction(Sequence::create(Delay::create(2), Hide::create()));
    second->runAction(Sequence::create(Delay::create(4), Hide::create(),
                                       Call::create(this, &CDownloadLayer::startUpdateFlow)));
}

void CDownloadLayer::startUpdateFlow() {
    holdSlowFrames();
    if (!worker_.isFirstRun()) return startCheckUpdate();
    logLine("为第一次运行做准备工作");
    worker_.start(&UpdateWorker::_startCacheApk);
}

void CDownloadLayer::startCheckUpdate() {
    if (getNetState() == 0) {
        showProgress(-1, translate("没有网络"));
        return askForNetwork();
    }
    worker_.start(&UpdateWorker::_startCheckUpdate);
    gameApp().PostRunMeNotify();
}

void CDownloadLayer::update(float) {
    using enum UpdateWorker::UpdateFlagWord;
    const auto [flags, percent, text] = worker_.takeNews();
    if (flags & ProgressPending) showProgress(percent, text);
    if (!(flags & ~ProgressPending)) return;

    worker_.stop();  // its job is over, and the results are ours to read
    if (flags & UpdateFinished) return finish();
    if (flags & SaveResumeState) worker_.saveBreakDownloading();
    if (flags & RetryPrompt) askToRetry();
    if (flags & StopWorker) worker_.forgetTransfer();
    if (flags & PatchChosen) askBeforeDownload(&CDownloadLayer::onNoWifiCallback_DownloadUpdate);
    if (flags & ClientUpdateFound) offerClient();
    if (flags & ClientDownloadFailed) sendToUpdateByHand("下载新版本失败\n请通过官网或者其他平台手工更新");
    if (flags & (CheckAgain | ClientDownloaded | FirstRunCached)) forgetPictures();
    if (flags & FirstRunCached && worker_.configChanged) return startOver();
    if (flags & (ClientDownloaded | FirstRunCached)) reloadFiles();
    if (flags & ClientDownloaded) offerInstallation();
    if (flags & (FirstRunCached | CheckAgain)) startCheckUpdate();
}

void CDownloadLayer::showProgress(int percent, const XString& text) {
    XString line = text;
    if (percent >= 0) {
        gauge_.show(float(percent));
        line.Format("%s(%02d%%)", text.c_str(), percent);
    }
    if (text_) text_->setString(line);
}

void CDownloadLayer::finish() {
    GameApp& app = gameApp();
    unscheduleUpdate();
    // What has come of a resource pack stays: its next download goes on from there.
    worker_._cleardir([&app](const XString& file) {
        return app.assembleManager->GetAssembleState(file) == AssembleState::missing;
    });
    worker_.forgetTransfer();
    releaseSlowFrames();
    app.activityPanelFile = worker_.activityPanelFile;
    if (worker_.configChanged) return startOver();
    reloadFiles();
    LoadingLayer::chooseNextBackground();
    readLayoutsAhead(Soon::screens,
                     {LoginScene::kLayout, "ui/config/ui_config_role_creation.xml", LoadingLayer::kLayout});
    schedule(&CDownloadLayer::goToLogin);
}

// This screen moves on until the next one's pictures are there.
void CDownloadLayer::goToLogin(float) {
    if (textures().getProgress().pending > 0) return;
    gameApp().SwitchTo_LoginScene(true);
    gameApp().initializeGlobalAtt();
}

// With a new screen and whatever patches have brought: a new configuration may name other update servers.
void CDownloadLayer::startOver() {
    GameApp& app = gameApp();
    const bool configChanged = worker_.configChanged;
    reloadFiles();
    if (configChanged) app.initializeConfig();
    app.initializeGame(false);
    if (configChanged) app.initializeChannel();
}

}  // namespace Tarnhold
