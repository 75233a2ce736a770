// How the town is built and changes its map, and what it does when the connection is lost.
#include "Classes/UI/Dialog/hud/MainGameScene.h"

#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/message/AchievementPopupLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/UI/Dialog/shops/shop_layer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/UI/Dialog/town/covered_names.h"
#include "Classes/UI/Dialog/town/game_link.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/role_attribute.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/town_screens.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kFirstLevelWithoutHint = 21;  // until then the main mission's entry draws the eye
constexpr float kSecondsBetweenChecks = 1;
constexpr unsigned kAchievementSeconds = 2;

bool failToCreate(const char* what) {
    logLine("MainGameScene::init() failed: failed to create %s", what);
    return false;
}

}  // namespace

// ---- building it

MainGameScene* MainGameScene::create(const NetPacket_EnterScene& message) {
    return engine::make<MainGameScene>(message);
}

// The command of the first message is not run: no navigation is under way after a login.
bool MainGameScene::initWithPkt(const NetPacket_EnterScene& message) {
    setTouchFlags(engine::touch::kItemWord);
    if (!init() || !buildLayers() || !InitSceneWithRole("scene/" + message.scene)) return false;
    InitHero(message);
    allUnitsAnnounced_ =
        screens<TownScreens>().allUnitsAnnounced.subscribe([this] { OnAllUnitsAnnounced(); });
    if (!updateRoleAttribute()) return false;
    scheduleUpdate();
    return true;
}

bool MainGameScene::buildLayers() {
    m_pMainGameLayer = CMainGameLayer::create(this);
    if (!m_pMainGameLayer) return failToCreate("CMainGameLayer");
    setLayer(SceneLayer_Main, m_pMainGameLayer);

    m_pMainFuncLayer =
        UIXMLMgr::createLayerWithXmlByPath<CMainGameFuncLayer>("ui/config/ui_config_main_func.xml", this);
    if (!m_pMainFuncLayer) return failToCreate("pSpFuncLayer");
    m_pMainFuncLayer->setZ(m_pMainGameLayer->getZ() + 1);
    m_pMainFuncLayer->setTag(m_pMainGameLayer->getTag() + 1);
    m_pMainFuncLayer->subscribeToNews();
    setLayer(SceneLayer_Function, m_pMainFuncLayer);

    const XString shown = gameApp().profileDoc.FindAttribValueEx("set_up/hide_players");
    if (!shown.IsEmpty()) setHideOrShowOtherPlayers(atoi(shown));
    return true;
}

bool MainGameScene::updateRoleAttribute() {
    const auto hero = leadUnit();
    if (!hero || !hero->role || !m_pMainGameLayer) return false;
    CMainGameLayer& hud = *m_pMainGameLayer;
    hud.status->setLevel(hero->get_Level());
    hud.status->setStamina(hero->GetSingleValue(SingleValue_Stamina), unsigned(hero->get_MaxStamina()));
    hud.status->setMoney(hero->GetCurrency(Money_Copper));
    hud.status->setGold(hero->GetCurrency(Money_Gold));
    hud.setVip(hero->get_VipLevel());
    hud.status->setExp(hero->get_Exp(), unsigned(hero->get_MaxExp()));
    hud.status->setHead(hero->role->headIcon);
    hud.status->setName(hero->get_ShowName());
    hud.status->setCombat(int(hero->GetSingleValue(SingleValue_Combat)));
    hud.missions->showMainMissionTrackAnimation(hero->get_Level() < kFirstLevelWithoutHint);
    return true;
}

// ---- its maps

bool MainGameScene::SwithScene(const NetPacket_EnterScene& message) {
    ClearScene();
    const bool needsLayers = !m_pMainGameLayer;
    if (needsLayers && !buildLayers()) return false;
    const XString path = "scene/" + message.scene;
    // The units go with the old map. A talk goes on only if the same map comes again, as after a battle.
    onTargetUnitChanged({});
    setNearbyNpc({});
    if (path != m_strScenePath) {
        gameApp().showNpcInteraction({}, false, false);
        // On a slow line he may have gone into a shop since he set out. Its merchant stays behind.
        auto* shop = dynamic_cast<CShopLayer*>(findDialog("CShopLayer"));
        if (shop && shop->isTownsmans()) gameApp().popTopmostUI(shop);
        m_strPendingCommand.Empty();  // of a way that he has not taken
    }
    if (!InitSceneWithRole(path)) {
        logLine("MainGameScene::SwithScene() failed: failed to initBackScene[%s]", path.c_str());
        return false;
    }
    InitHero(message);
    FlushBattleVisible();
    ExecuteCommand(message.command);
    if (needsLayers) {
        updateRoleAttribute();
        m_pMainGameLayer->missions->updateMainMissionTrack();
    }
    DelayRemoveUnusedTextures();
    return true;
}

bool MainGameScene::InitSceneWithRole(const XString& path) {
    // The hero outlives the old map, and gets no new figure if the next one cannot be loaded.
    if (const auto hero = leadUnit()) {
        hero->unitMove.Stop();
        hero->ClearShow();
        hero->scene = nullptr;
    }
    mapScene = REF(new SceneWithRole);
    mapScene->AttachScene(this);
    logLine("MainGameScene::InitSceneWithRole(\"%s\") 1", path.c_str());
    if (!mapScene->LoadScene(path)) return false;

    m_strScenePath = path;
    logLine("MainGameScene::InitSceneWithRole() 2");
    mapScene->HideAllPopulace();
    mapScene->set_HideOrShowOtherPlayers(m_nHideOrShowOtherPlayers);
    gameApp().netSend(kMapLoaded(getMapName()));
    return true;
}

void MainGameScene::ClearScene() {
    if (mapScene) mapScene->DetachScene();
}

void MainGameScene::PlayMusic() {
    if (mapScene) gameApp().PlayMusic(mapScene->Music, true);
}

// ---- on stage

void MainGameScene::onEnter() {
    // A toast that came in the frame of the switch is meant for the town; any other belongs to the past.
    if (!getChildByTag(TipInfoLayer::kTag)) TipInfoLayer::closeTip();
    CommonScene::onEnter();
    if (auto* dispatcher = QuarrymoorTouchDispatcher::installed()) dispatcher->setSlidingDistance(-1);
    FlushBattleVisible();
    m_fNpcCheckTime = 0;
    if (!m_pMainGameLayer) return;

    m_pMainGameLayer->news->offerSevenLoginOnce();
    if (const auto hero = leadUnit(); hero && hero->IsOverlooKCity()) {
        SetOverlookScene();
    } else {
        m_pMainGameLayer->openLeadLayerForMainMissionTrack(0, 0);
        // The result of a fight may be there before him: the guide waits behind it.
        if (const engine::Node* dialog = m_pMainGameLayer->getTopmostUI()) {
            CLeadInfoLayer::HideStepOf(m_pMainGameLayer);
            CLeadInfoLayer::ShowStepOf(dialog);
        }
    }
    if (std::exchange(m_bPurgeOnEnter, false)) gameApp().PurgeCachedData();
    offerToReconnectIfLost();
}

void MainGameScene::update(float dt) {
    // Nobody sets out before the player can see it; only the camera takes its place.
    if (mapScene) isCovered() ? mapScene->Scene::update(dt) : mapScene->update(dt);
    secondsCovered_ += dt;
    if (m_fNpcCheckTime < kSecondsBetweenChecks) {
        m_fNpcCheckTime += dt;
    } else if (m_pMainGameLayer) {
        m_fNpcCheckTime = 0;
        lookForNearbyNpc();
        if (mapScene) fadeCoveredNames(*mapScene);
        announceAchievement();
    }
}

// Above a talk's answers, or the unfolded function buttons.
NewsPlace MainGameScene::newsPlace() const {
    if (!m_pMainGameLayer) return {};
    if (dynamic_cast<const InteractiveLayer*>(m_pMainGameLayer->getTopmostUI())) return {{0, 290}};
    return {{0, m_pMainGameLayer->rows->areOpen() ? 90.0f : 0}};
}

void MainGameScene::announceAchievement() {
    const auto achievements = leadSubject(&HeroParts::achievementSubject);
    if (!achievements || achievements->GetNewAchievementCount() == 0) return;
    if (m_pMainGameLayer && (m_pMainGameLayer->news->awaitsStory() || m_pMainGameLayer->news->holdsNews()))
        return;
    const XString text = translate("获得成就: ") + achievements->GetNewAchievement().Name;
    AchievementPopupLayer::create(text, kAchievementSeconds, false);
    screens<MainButtonScreens>().glow(OpenMainBtn_Achievement, true);
}

void MainGameScene::onNetEvent(int link, int event) {
    if (!followGameLink(link, event)) return;
    // Nobody has told who came and went meanwhile.
    if (mapScene) mapScene->BeginRollCall();
    gameApp().netSend(kAskForUnits(0));
}

}  // namespace Tarnhold
