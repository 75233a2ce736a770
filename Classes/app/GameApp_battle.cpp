// The way from the town into a battle and back, and what others ask of the running battle.
#include <cstdlib>
#include <optional>

#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/battle/battle_tower.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/director.h"
#include "engine/platform.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kCellWidth = 32;

struct Place {
    int x = 0, y = 0;
};

// What the player is told when he is back in town.
struct Outcome {
    std::optional<BattleKind> lost = {};
    bool notLoaded = false;
};

// One that has been left stays on stage to the end of the frame, but does not count.
bool isBattleOnTop() {
    return dynamic_cast<CBattleScene*>(engine::director().getTopScene()) != nullptr;
}

void tellNotLoaded() {
    TipInfoLayer::create(translate("战斗场景加载失败"));
}

// The town's map was cleared for the battle: it is entered as if the server had sent the hero there.
void enterTownAgain(GameApp& app, Place place, bool withLoading) {
    NetPacket_EnterScene message;
    message.scene = app.mainScene->getMapName();
    message.x = place.x;
    message.y = place.y;
    if (app.leadHero) message.heroUnit = app.leadHero->unitId;
    app.SwitchTo_GameMainScene(message, withLoading);
}

// ---- The way out

// "Info 14 3": the dialog that sent the player into the battle for a material, and the equipment it showed.
void reopenDialog(const XString& command) {
    enum { kBag = 1, kEquipAdvance = 14 };
    const std::vector<XString> words = piecesOf(command, " ");
    int dialog = words.size() >= 2 ? atoi(words[1]) : 0;
    if (dialog == kBag) openEquipKitbagDialog();
    if (dialog == kEquipAdvance && words.size() >= 3) openEquipAdvancedDialg(atoi(words[2]));
}

void arriveInTown(GameApp& app, Place place, Outcome outcome) {
    if (!app.mainScene) return;
    app.mainScene->m_bPurgeOnEnter = true;
    app.mainScene->keepTextures = false;
    enterTownAgain(app, place, false);
    if (outcome.notLoaded) tellNotLoaded();

    XString command = std::exchange(app.mainScene->m_strPendingUICommand, {});
    if (outcome.lost) openBattleFailLayer(*outcome.lost);
    reopenDialog(command);
}

// The page comes with the town itself, so nobody sees the HUD over an empty map. What the map needs is asked
// for a frame later, when the battle has gone and made room for it.
void loadTownAgain(GameApp& app, Place place, Outcome outcome) {
    LoadingLayer* page = LoadingLayer::create(nullptr, 0, app.mainScene.get());
    if (!page) return arriveInTown(app, place, outcome);
    page->m_progressPoll = [&app, areFilesLoaded = page->m_progressPoll, asked = false](int& done,
                                                                                        int& total) mutable {
        if (std::exchange(asked, true)) return areFilesLoaded(done, total);
        engine::textures().purge();
        Scene::PrepareLoadScene("scene/" + app.mainScene->getMapName());
        return false;
    };
    page->m_finishEvent += [&app, place, outcome](int&, int&) {
        arriveInTown(app, place, outcome);
        return true;
    };
}

// The hero is done with the battle at once: the server may send him on before the town has loaded.
void leaveBattle(GameApp& app, Place place, Outcome outcome) {
    app.EndBattle();
    loadTownAgain(app, place, outcome);
}

// ---- The way in

Place placeBeforeBattle(const MainGameScene& town) {
    return {int(town.m_heroPlace.x), int(town.m_heroPlace.y)};
}

// Returns where he stood in the town. A fight that follows another changes nothing about that.
Place takeOffMap(GameApp& app) {
    QXHeroUnit* hero = app.leadHero.get();
    MainGameScene* town = app.mainScene.get();
    ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    if (figure && town && hero->scene == town->mapScene) town->m_heroPlace = figure->get_Location();
    if (figure) hero->ClearShow();
    return town ? placeBeforeBattle(*town) : Place();
}

void fallBackToTown(GameApp& app, Place place) {
    if (app.mainScene && isBattleOnTop()) return leaveBattle(app, place, {.notLoaded = true});
    if (!app.mainScene && app.battleScene) {  // the one before may still load, but is over for the server
        LoadingLayer::s_SetLoading(nullptr);
        app.EndBattle();
    }
    tellNotLoaded();
    if (app.mainScene) enterTownAgain(app, place, true);
}

// The road of every battle. `setUp` returns its scene with the files on their way, or null; `begin` runs when
// they have loaded.
bool enterBattle(GameApp& app, auto setUp, void (*begin)(CBattleScene&)) {
    Place place = takeOffMap(app);
    const engine::Held<CBattleScene> battle = setUp();
    if (!battle) {
        fallBackToTown(app, place);
        return false;
    }
    // Until it is shown, nobody else holds a new scene. One that is on stage holds the overlay.
    const engine::Held<CBattleScene> unseen = battle->isOnStage() ? nullptr : battle;
    app.afterLoading([unseen, begin, scene = engine::Weak<CBattleScene>(battle)](int&, int&) {
        if (scene) begin(*scene.get());
        return true;
    });
    return true;
}

void showBattle(CBattleScene& battle) {
    GameApp& app = gameApp();
    app.popTopmostUI(findDialog("CBattleStageChooseLayer"));
    engine::textures().purge();  // the town's and the map's are many
    if (isBattleOnTop()) {
        engine::director().runScene(&battle);
    } else {
        engine::director().pushScene(&battle);
    }
}

// Neighbouring floors of the tower may share a scene.
bool isPlaceOf(const BattleUnitsManager& battle, const auto& message) {
    if constexpr (requires { message.floor; }) {
        const auto* tower = dynamic_cast<const BattleUnitsManager_TimePrision*>(&battle);
        if (!tower || tower->floor != message.floor) return false;
    }
    return message.sceneId == battle.GetBattleSceneAttId();
}

// After a lost line the server sends the hero also into the one in which he is. Once that is over, the next
// one may have its number, as on the next floor of the tower. Who has logged in again is not there yet.
bool isInBattle(GameApp& app, const auto& message) {
    const auto present = app.get_Battle();
    if (!present || !app.leadHero || !app.leadHero->battleManager) return false;
    const bool isElsewhere = present->isOver && !isPlaceOf(*present, message);
    return message.instance != 0 && message.instance == present->instanceId && !isElsewhere;
}

// A battle with a scene of its own. The town makes room for it in memory. One that still loads is entered
// first: the hero returns there.
bool enterNewBattle(GameApp& app, const auto& message, auto prepare) {
    if (isInBattle(app, message)) return false;
    app.enterAwaitedTown();
    auto setUp = [&] {
        if (app.mainScene) app.mainScene->ClearScene();
        app.PurgeCachedData();
        engine::textures().openReserve();  // what is read ahead now outlasts every purge of the fight
        CBattleScene* battle = CBattleScene::create(message);
        if (!battle) return battle;
        prepare(*battle);
        app.battleScene = battle;  // what the server says from now on is about this one
        return battle;
    };
    return enterBattle(app, setUp, showBattle);
}

// The same, but only from a town.
bool enterFromTown(GameApp& app, const auto& message, auto prepare) {
    app.enterAwaitedTown();
    return app.mainScene && enterNewBattle(app, message, prepare);
}

void enterDuel(GameApp& app, const auto& message) {
    enterFromTown(app, message, [&](CBattleScene& battle) {
        if (battle.hud) battle.hud->setRivalInfo(message);
        battle.PreloadSources();
    });
}

void preloadWorldBoss(CBattleScene& battle) {
    Scene::PrepareLoadScene("scene/" + battle.GetSceneFileName());
    if (XmlParse refs; refs.Parse(battle.GetSceneXml())) Scene::PrepareLoadSceneFromXml(refs);
    CBattleScene::PrepareLoadEffect();
}

}  // namespace

void GameApp::EndBattle() {
    if (leadHero) {
        leadHero->battleManager.reset();
        if (leadHero->figures->guildHelp) leadHero->figures->EndGuildHelp();
    }
    if (battleScene && mainScene && mainScene->m_pMainFuncLayer) {
        // It stays on stage to the end of the frame, but what he gains from now on is told in the town.
        if (battleScene->hud && battleScene->hud->getOverlay())
            battleScene->hud->getOverlay()->hearHero(false);
        mainScene->m_pMainFuncLayer->hearHero(true);
    }
    battleScene = nullptr;
    engine::textures().closeReserve();
    if (isBattleOnTop()) engine::director().popScene();
}

void GameApp::SwitchTo_GameBattleScene(const NetPacket_EnterBattleScene& message) {
    enterNewBattle(*this, message, [](CBattleScene& battle) { battle.PreloadSources(); });
}

void GameApp::SwitchTo_NextGameBattleScene(const NetPacket_EnterNextBattleScene& message) {
    auto setUp = [&]() -> CBattleScene* {
        if (!battleScene || !battleScene->Init(message)) return nullptr;
        engine::textures().openReserve();
        battleScene->PreloadBattleSource();
        // The map before goes with this frame. Its pictures and enemies make room for the next ones.
        engine::postToMainThread([] { engine::textures().purge(); });
        return battleScene.get();
    };
    enterBattle(*this, setUp, [](CBattleScene& battle) { battle.ReInit(); });
}

void GameApp::SwitchTo_WorldBossScene(const NetPacket_EnterWroldBoss& message) {
    if (enterFromTown(*this, message, preloadWorldBoss)) WriteOperateLog(Log_WorldBoss, 0, 0);
}

void GameApp::SwitchTo_JJCScene_NpcRival(const NetPacket_EnterJJC_NpcRival& message) {
    enterDuel(*this, message);
}

void GameApp::SwitchTo_JJCScene_HeroRival(const NetPacket_EnterJJC_HeroRival& message) {
    enterDuel(*this, message);
}

void GameApp::SwitchTo_PKScene_HeroRival(const NetPacket_EnterPK_HeroRival& message) {
    enterDuel(*this, message);
}

void GameApp::SwitchTo_TimePrisionScene(const NetPacket_EnterTimePrision& message) {
    enterFromTown(*this, message, [](CBattleScene& battle) { battle.PreloadSources(); });
}

void GameApp::SwitchTo_LeaveBattleScene(const NetPacket_LeaveBattleScene& message) {
    if (!mainScene || !battleScene) return;
    Place place = {message.x, message.y};
    unsigned result = message.showResult ? message.result : 0;
    // Some servers tell the outcome there, and no place: he stands where he left the town.
    if (message.y == 0 && unsigned(message.x) <= 10) {
        place = placeBeforeBattle(*mainScene.get());
        if (message.result == 0) result = unsigned(message.x);
    }
    Outcome outcome;
    if (result != 0 && result != 10) outcome.lost = battleScene->unitsManager->kind;
    leaveBattle(*this, place, outcome);
}

// ---- The running battle

stl::shared_ptr<BattleUnitsManager> GameApp::get_Battle() {
    return battleScene ? battleScene->unitsManager : nullptr;
}

Scene* GameApp::getBattleMap() const {
    return battleScene ? battleScene->map.get() : nullptr;
}

void GameApp::OnBattleKey(int key, bool down) const {
    if (!battleScene) return;
    down ? battleScene->OnMoveByKeyboard(key) : battleScene->OnMoveStopByKeyboard(key);
}

engine::Node* GameApp::getValidDamageLabel(int kind) {
    return battleScene && battleScene->hud ? battleScene->hud->getValidDamageLabel(kind) : nullptr;
}

engine::Node* GameApp::getValidBeAttackEffect(int kind) {
    return battleScene && battleScene->hud ? battleScene->hud->getValidBeAttackEffect(kind) : nullptr;
}

unsigned GameApp::getBattleSceneCellWith() {
    return battleScene && battleScene->map ? unsigned(battleScene->map->SceneSize.width) / kCellWidth : 0;
}

int GameApp::getBattleSceneValidWith() {
    return int(getBattleSceneCellWith() * kCellWidth);
}

}  // namespace Tarnhold
