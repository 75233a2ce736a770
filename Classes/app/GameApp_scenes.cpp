// Which scene is shown outside a battle, and the way to the HUD's dialogs for those who don't hold the HUD.
#include "Classes/UI/Controller/layout/pictures_ahead.h"
#include "Classes/UI/Dialog/battle/battle_begin_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/battle/battle_result_layer.h"
#include "Classes/UI/Dialog/battle/battle_tower_layer.h"
#include "Classes/UI/Dialog/battle/treasure_box_layer.h"
#include "Classes/UI/Dialog/battle/world_boss_layer.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/entry/NewbieScenes.h"
#include "Classes/UI/Dialog/entry/ServerConnectionScene.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/roles/RoleCreationScene.h"
#include "Classes/UI/Dialog/town/game_link.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/dynasty_screens.h"
#include "Classes/common/java_calls.h"
#include "Classes/common/login_progress.h"
#include "Classes/handlers/netpkt_ping.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_guild.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/director.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// When a scene could not be built, the running one stays.
template <class AnyScene>
AnyScene* show(AnyScene* scene) {
    if (scene) engine::director().runScene(scene);
    return scene;
}

// The player is not told of a lost connection. The next connect binds the callback again.
void closeQuietly(TcpClient& client) {
    client.closeDelegate = nullptr;
    client.Close();
}

// The next one may have other heroes, and counts its clips anew.
void forgetServer(GameApp& app) {
    app.voiceChatCache = stl::shared_ptr<QXVoiceChatCache>::make();
    app.titleHolders = {};
    app.updataToplistName({}, {}, {});
    app.DealUpdataFirstGuild({});
    app.chargeGoodsInfo = nullptr;
    app.dynastyFightState = kWarIsOver;
}

// Those of the town and of battles, which begin without a warning.
void readHudsAhead() {
    readLayoutsAhead(
        Soon::screens,
        {"ui/config/ui_config_main.xml", "ui/config/ui_config_main_func.xml", "ui/config/ui_config_chat.xml",
         "ui/config/ui_config_chat_mainscreen.xml", "ui/config/ui_config_chat_system.xml",
         "ui/config/ui_config_chat_system_module.xml", "ui/config/ui_config_mission_track.xml",
         "ui/config/ui_config_mission_animate_layer.xml", LoadingLayer::kLayout, CBattleMainLayer::kLayout,
         CBattleResultLayer::kLayout, CJJCResultLayer::kLayout, CTreasureBoxLayer::kLayout,
         BattleBeginLayer::kLayout, CBattleTimePrisionLayer::kLayout, GlobalBossLayer::kLayout, "xp_full"});
    readLayoutsAhead(Soon::next, {});  // the login's may still be kept
}

void tellMapIsMissing() {
    MessageLayer::create(translate("严重错误!!!\n无法加载玩家所在的场景!"));
}

void pointCamera(Scene& map, const QXHeroUnit* hero, const NetPacket_EnterScene& message) {
    REF<Camera> camera(new Camera(&map));
    map.set_Camera(camera.get());
    if (ActionShape* figure = hero ? hero->GetActionShape() : nullptr) {
        camera->point = {float(message.x), float(message.y) + figure->GetHitY()};
    }
}

}  // namespace

// ---- Before the town

void GameApp::SwitchTo_LoginScene(bool connectServerList) {
    closeQuietly(gameClient);
    UninstallPingServerScheduler();  // nobody hears of a quiet close
    loginProgress().end();
    LoadingLayer::s_SetLoading(nullptr);  // the town or battle that it waits for must not come any more
    awaitedTown_ = nullptr;
    dropLeadHero();
    forgetServer(*this);
    mainScene = nullptr;
    mainLayer = nullptr;
    roleCreationScene = nullptr;

    // All of them: below a battle lies the town.
    if (LoginScene* scene = LoginScene::create()) engine::director().replaceAllScenes(scene);
    if (connectServerList && lastServer.name.IsEmpty()) connectToSvrlist();
}

void GameApp::DelaySwitchToLoginScene(int seconds) {
    if (engine::Scene* scene = engine::director().getRunningScene()) {
        scene->runAction(callAfter(float(seconds), [this] { SwitchTo_LoginScene(false); }));
    }
}

// The director starts a first scene like any other.
void GameApp::SwitchTo_ServerSelectScene(bool /*first*/) {
    closeQuietly(svrlistClient);
    show(ServerConnectionScene::create());
}

void GameApp::SwitchTo_RoleCreationScene() {
    roleCreationScene = show(RoleCreationScene::create());
}

void GameApp::SwitchTo_NewbieComicScene() {
    newbieComicScene = show(NewbieComicScene::create());
}

void GameApp::SwitchTo_NewbieFightScene() {
    show(NewbieFightScene::create());
}

void GameApp::SwitchTo_CreateAccountScene() {
    ShowLoginDialog(false, false, 2);
}

// ---- The town

void GameApp::SwitchTo_GameMainScene(const NetPacket_EnterScene& message, bool withLoading) {
    if (!withLoading) return enterTown(message);
    EndBattle();  // it is over for the server, even if its end was lost with the line
    Scene::PrepareLoadScene("scene/" + message.scene);
    if (!mainScene) readHudsAhead();
    awaitedTown_ = [this, message] { enterTown(message); };
    afterLoading([this](int&, int&) {
        enterAwaitedTown();
        return true;
    });
}

void GameApp::enterAwaitedTown() {
    if (const auto enter = std::exchange(awaitedTown_, nullptr)) enter();
}

void GameApp::enterTown(const NetPacket_EnterScene& message) {
    awaitedTown_ = nullptr;
    roleCreationScene = nullptr;
    if (mainScene && mainScene->isOfFormerHero) {  // its dialogs would hear nothing of the new one
        mainScene = nullptr;
        mainLayer = nullptr;
    }
    if (mainScene) {
        if (!mainScene->SwithScene(message)) tellMapIsMissing();
    } else if (!openTown(message)) {
        return;
    }
    mainLayer = mainScene->m_pMainGameLayer;
    mainScene->PlayMusic();
    reportKeptPayments();

    if (!mainScene->mapScene) return;
    pointCamera(*mainScene->mapScene, leadHero.get(), message);
    netSend(kAskForUnits(0));
    mainScene->CoverUntilComplete();
}

bool GameApp::openTown(const NetPacket_EnterScene& message) {
    mainScene = show(MainGameScene::create(message));
    if (!mainScene) {
        tellMapIsMissing();
        return false;
    }
    // Whoever gives up a fight during another login is here before his subjects, and with him a HUD that
    // lacks most buttons. The end of the login brings a new one.
    mainScene->isOfFormerHero = loginProgress().isUnderWay();
    askWhatTheHudShows();
    return true;
}

void GameApp::afterLoading(const LoadingDone& done) {
    // The running scene may be on its way out, and would take the overlay with it.
    if (LoadingLayer* overlay = LoadingLayer::create(nullptr, 0, engine::director().getTopScene())) {
        overlay->m_finishEvent += done;
    } else {
        int nothing = 0;
        done(nothing, nothing);  // the files load as they are needed, then
    }
}

engine::Node* GameApp::getTownNode() const {
    return mainScene.get();
}

engine::Node* GameApp::getHudNode() const {
    return mainLayer.get();
}

engine::Node* GameApp::getBattleNode() const {
    return battleScene.get();
}

// ---- The HUD's dialogs

void GameApp::closeTopmostUI() {
    if (mainLayer) mainLayer->closeTopmostUI();
}

void GameApp::popTopmostUI(engine::Node* node) {
    if (mainLayer) mainLayer->popTopmostUI(node);
}

void GameApp::pushCenterUI(engine::Node* node) {
    if (mainLayer) {
        mainLayer->pushCenterUI(node);
    } else if (node) {
        node->removeFromParent();
    }
}

void GameApp::pushCenterUI(engine::Node* node, unsigned tag) {
    if (mainLayer) mainLayer->pushCenterUI(node, tag);
}

void GameApp::replaceCenterUI(engine::Node* node) {
    if (mainLayer) mainLayer->replaceCenterUI(node);
}

void GameApp::replaceCenterUI(engine::Node* node, unsigned tag) {
    if (mainLayer) mainLayer->replaceCenterUI(node, tag);
}

void GameApp::pushFullscreenUI(engine::Node* node, unsigned tag) {
    if (mainLayer) mainLayer->pushFullscreenUI(node, tag);
}

void GameApp::replaceFullscreenUI(engine::Node* node, unsigned tag) {
    if (mainLayer) mainLayer->replaceFullscreenUI(node, tag);
}

}  // namespace Tarnhold
