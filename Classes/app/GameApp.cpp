// The application's life: launch, screen, background and exit.
#include "Classes/app/GameApp.h"

#include <cmath>
#include <system_error>

#include "Classes/UI/Controller/controls/CMenuFrame.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/controls/ScreenBorder.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/update/DownloadScene.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/rule_families.h"
#include "Classes/common/java_calls.h"
#include "Classes/common/login_progress.h"
#include "Classes/files/qx_assemble.h"
#include "Classes/files/qx_cache_file_utils.h"
#include "Classes/handlers/save_data.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/unit_move.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/qx_subject_factory.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/java.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// Filling a screen of a very different shape would cut off too much.
engine::ResolutionPolicy policyFor(engine::Size frame, engine::Size design) {
    float ratio = (frame.width / frame.height) / (design.width / design.height);
    return ratio < 0.843f || ratio > 1.186f ? engine::ResolutionPolicy::showAll
                                            : engine::ResolutionPolicy::fill;
}

// The largest area of 16:10 that fits.
engine::Size centreArea(engine::Size visible) {
    constexpr float kAspect = 1.6f;
    if (visible.width / visible.height > kAspect)
        return {std::floor(visible.height * kAspect), visible.height};
    return {visible.width, std::floor(visible.width / kAspect)};
}

CMenuFrame* createRoot(engine::Point position, engine::Size size) {
    CMenuFrame* root = CMenuFrame::create();
    root->setPosition(position);
    root->setContentSize(size);
    return root;
}

}  // namespace

GameApp::GameApp() : assembleManager(stl::shared_ptr<AssembleManager>::make()) {
    loginProgress() = {};
    MainGameScene::bshow = SaveData::s_heardOfActivities = false;
    listenToJava();
}

// A launch that failed is followed by no onGameExit().
GameApp::~GameApp() {
    engine::javaAnswers() = {};
    stopReadingFiles();
}

bool GameApp::onLaunch() {
    if (!cacheFileUtils) {
        cacheFileUtils = std::make_unique<QXCacheFileUtils>();
        cacheFileUtils->SetMainThread();
        engine::files().setCache(cacheFileUtils.get());
    }
    initializePak2FileSystem();
    registerRuleFamilies();
    QXSubjectFactory::RegisterAllFactory();
    QXTipinfo::_RegisterAllExecutor();
    engine::files().setPopupNotify(false);
    if (!initializeConfig()) return false;
    logLine("init Config finished");

    loadProfile();
    engine::deliverPayments();
    engine::input().setDispatcher(QuarrymoorTouchDispatcher::create());
    startTimers();
    engine::director().showStatistics(false);
    setFrameInterval(lowEnergyMode ? kLowEnergyFrameInterval : kFrameInterval);
    fitToScreen();
    return initializeGame(true);
}

void GameApp::fitToScreen() {
    engine::View& view = engine::view();
    const engine::Size frame = view.getFrameSize();
    resolutionPolicy = policyFor(frame, designSize);
    view.setDesign(designSize, resolutionPolicy);
    engine::director().setBorder(ScreenBorder::create());

    const engine::Point origin = view.getVisibleOrigin();
    const engine::Size visible = view.getVisibleSize(), centre = centreArea(visible);
    uiRoots[0] = createRoot(origin, visible);
    // Numbered like a keypad: 1 is the bottom left, 9 the top right.
    for (size_t anchor = 0; anchor < 9; ++anchor) {
        engine::Point offset{(visible.width - centre.width) * 0.5f * float(anchor % 3),
                             (visible.height - centre.height) * 0.5f * float(anchor / 3)};
        uiRoots[anchor + 1] = createRoot(origin + offset, centre);
    }

    const engine::Rect viewport = view.getViewport();
    logLine("visible %g,%g %gx%g, frame %gx%g, viewport %g,%g %gx%g", origin.x, origin.y, visible.width,
            visible.height, frame.width, frame.height, viewport.x, viewport.y, viewport.width,
            viewport.height);
}

// The update screen calls it again when an update has changed the game's files.
bool GameApp::initializeGame(bool firstStart) {
    UnitMove::sn_Speed[1] = atoi(configDoc.FindAttribValueEx("UnitMove/Speed_LiSha"));
    UnitMove::sn_Speed[2] = atoi(configDoc.FindAttribValueEx("UnitMove/Speed_WuHun"));
    UnitMove::sn_Speed[3] = atoi(configDoc.FindAttribValueEx("UnitMove/Speed_MingYan"));
    recallLastServer();
    listenToConnections();
    XString music = profileDoc.FindAttribValueEx("set_up/music");
    set_CanPlayMusic(music.IsEmpty() || atoi(music) != 0);

    if (firstStart) {
        PostRunMeNotify();
    } else {
        UIXMLMgr::sharedUIXMLMgr()->loadCommonXmlData();
    }
    CDownloadScene* scene = CDownloadScene::create();
    if (!scene) return false;
    engine::director().runScene(scene);
    inventoryScreenMode = {};
    return true;
}

// A loader that is still at work does all that a second one would. Where the device has no thread for it, the
// tables of records are read when they are first asked for.
void GameApp::initializeGlobalAtt() {
    using namespace std::chrono_literals;
    if (dataLoader_.valid() && dataLoader_.wait_for(0s) != std::future_status::ready) return;
    try {
        dataLoader_ = std::async(std::launch::async, AttributeLoadThreadMain);
    } catch (const std::system_error&) {
        theAtt.initGlobalDatabase();
    }
}

// A phone may end the game there without another word.
void GameApp::onEnterBackground() {
    saveProfile();
    engine::audio().setResting(true);
    unansweredRequests().rest();
    GamePaused();
}

void GameApp::onEnterForeground() {
    engine::audio().setResting(false);
    unansweredRequests().goOn();
}

void GameApp::DelayEndGame(int seconds) {
    if (seconds <= 0) return engine::director().requestEnd();
    if (engine::Scene* scene = engine::director().getRunningScene()) {
        scene->runAction(callAfter(float(seconds), [] { engine::director().requestEnd(); }));
    }
}

void GameApp::onGameExit() {
    logLine("LogoutGame onExit");
    if (!IsAggregatorPlatform()) GameExitAuth(true);
    stopReadingFiles();
    engine::input().setDispatcher(nullptr);
    saveProfile();
    mainScene = {};
    roleCreationScene = {};
    mainLayer = {};
    dropLeadHero();
    uiRoots = {};
    QXSubjectFactory::ClearAllFactory();
    purchaseInterface = nullptr;
    chargeGoodsInfo = nullptr;
    UIMgr::endGame();
    engine::files().ClosePak2FileSys();
    if (assembleManager) assembleManager->Destroy();
    __language_destroy();
}

// The loaders read through the cache and the packs, and fill tables that must outlive them.
void GameApp::stopReadingFiles() {
    languageThread.Join();
    if (dataLoader_.valid()) dataLoader_.get();
    if (!cacheFileUtils) return;
    cacheFileUtils->purgeCachedEntries();
    engine::files().setCache(nullptr);
    cacheFileUtils.reset();
}

}  // namespace Tarnhold
