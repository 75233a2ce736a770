// How each kind of battle is set up.
#include "Classes/UI/Dialog/battle/battle_main_scene.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_tower_layer.h"
#include "Classes/UI/Dialog/battle/world_boss_layer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/battle/battle_arena.h"
#include "Classes/battle/battle_duel.h"
#include "Classes/battle/battle_stage.h"
#include "Classes/battle/battle_tower.h"
#include "Classes/battle/battle_world_boss.h"
#include "Classes/map/action_shape.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/shells.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// A HUD that is built takes the fingers from the game's gestures, but the fight is still to come, if ever.
CBattleScene* createFor(const char* kind, const auto& message) {
    logLine("BattleScene::create(%s) 1", kind);
    auto* scene = engine::make<CBattleScene>(message);
    if (!scene) logLine("BattleScene::create(%s) 2", kind);
    CBattleScene::restoreControls();
    return scene;
}

const BattleSceneAttribute* findScene(unsigned id) {
    return theAtt.table<BattleSceneAttribute>().find(id);
}

bool failWith(const char* text) {
    constexpr float kSeconds = 5;
    TipInfoLayer::create(text, kSeconds);
    return false;
}

}  // namespace

CBattleScene* CBattleScene::create(const NetPacket_EnterBattleScene& message) {
    return createFor("EnterBattleScene", message);
}

CBattleScene* CBattleScene::create(const NetPacket_EnterWroldBoss& message) {
    return createFor("EnterWroldBoss", message);
}

CBattleScene* CBattleScene::create(const NetPacket_EnterJJC_NpcRival& message) {
    return createFor("EnterJJC_NpcRival", message);
}

CBattleScene* CBattleScene::create(const NetPacket_EnterJJC_HeroRival& message) {
    return createFor("EnterJJC_HeroRival", message);
}

CBattleScene* CBattleScene::create(const NetPacket_EnterPK_HeroRival& message) {
    return createFor("EnterPK_HeroRival", message);
}

CBattleScene* CBattleScene::create(const NetPacket_EnterTimePrision& message) {
    return createFor("EnterTimePrision", message);
}

CBattleScene::CBattleScene() {
    keepTextures = true;
}

// The hero outlives the battle, and may be in another one by now.
CBattleScene::~CBattleScene() {
    const auto hero = leadUnit();
    if (hero && hero->battleManager == heroController_) hero->battleManager.reset();
}

// ---- what all kinds have in common

template <class Units, class Controller>
bool CBattleScene::setUp(const auto& message, const BattleSceneAttribute* scene,
                         const BattleStageDLevelAttribute* level) {
    const auto hero = leadUnit();
    if (!init() || !hero || !hero->role || !scene) return false;
    hero->battleManager = heroController_ = Controller::make(hero.get());
    sceneRecord_ = scene;
    if (!showMap()) return false;
    unitsManager = Units::make();
    if (!unitsManager->InitBattle(map.get(), level, scene, message.instance)) return false;
    CreateMainLayer();
    return true;
}

bool CBattleScene::showMap() {
    if (map) map->DetachScene();
    mapScene = map = REF(new SceneWithBattle);
    map->AttachScene(this);
    if (!map->InitBattle("scene/" + sceneRecord_->map)) return false;
    map->set_Camera(REF(new Camera(map.get())).get());
    return true;
}

void CBattleScene::CreateMainLayer() {
    hud = UIXMLMgr::createLayerWithXmlByPath<CBattleMainLayer>(CBattleMainLayer::kLayout, this);
    if (!hud) logLine("BattleScene::init() failed: failed to create CMainGameLayer");
    if (hud) hud->reportKeys(true);
    setLayer(SceneLayer_Main, hud);

    auto* notices =
        UIXMLMgr::createLayerWithXmlByPath<CMainGameFuncLayer>("ui/config/ui_config_main_func.xml", this);
    if (!notices) logLine("BattleScene::init() failed: failed to create pSpFuncLayer");
    if (notices) notices->setZ(hud ? hud->getZ() + 1 : 0);
    if (notices) notices->setTag(hud ? hud->getTag() + 1 : 0);
    setLayer(SceneLayer_Function, notices);

    if (!hud) return;
    const BattleKind kind = unitsManager->kind;
    hud->keys->initSpSkills(sceneRecord_);
    hud->keys->updateSkillFamousKey(isStage(kind) || kind == BattleKind::timePrison);
    hud->keys->updateHpRegain(isStage(kind));
}

void CBattleScene::showHero(unsigned battleId, bool newBattle) {
    cast.InitHero(battleId, newBattle);
    cast.InitNpcs();
    if (!hud) return;
    hud->updateHeroHp();
    hud->updateHeroMp();
}

bool CBattleScene::finishSetUp(unsigned heroId) {
    showHero(heroId, true);
    scheduleUpdate();
    listenToMessages();
    return true;
}

// ---- each kind

bool CBattleScene::init(const NetPacket_EnterBattleScene& message) {
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(message.difficultyId);
    const auto* scene = findScene(message.sceneId);
    if (!level) return false;
    if (message.newbie ? !setUp<BattleUnitsManager_Newbie, HeroBattleManager_Normal>(message, scene, level)
                       : !setUp<BattleUnitsManager, HeroBattleManager_Normal>(message, scene, level))
        return false;
    screens<GuildHelpScreens>().stageBegins(*leadUnit());
    if (hud && message.newbie) hud->guide->setNewbie();
    if (hud) hud->reset();
    cast.InitMonsters(message.monsters);
    return finishSetUp(message.heroUnit);
}

bool CBattleScene::init(const NetPacket_EnterWroldBoss& message) {
    countsDown_ = false;
    if (!setUp<BattleUnitsManager_WorldBoss, HeroBattleManager_Boss>(message, findScene(message.sceneId)))
        return false;
    GlobalBossLayer* waits = nullptr;
    if (hud) {
        waits = UIXMLMgr::createLayerWithXmlByPath<GlobalBossLayer>(GlobalBossLayer::kLayout, hud);
        hud->initDataByBattleClassify(BattleKind::worldBoss);
    }
    if (!cast.InitWorldBoss(message.bossNpcId, {float(message.bossX), float(message.bossY)}) ||
        !finishSetUp(message.heroUnit))
        return false;
    // Whoever joins the fight waits as if he had just died.
    const auto hero = leadUnit();
    hero->SetLife(0);
    hero->SetMana(0);
    const auto boss = hero->QuerySubject<QXGlobalBossSubject>();
    if (const unsigned shells = boss ? boss->GetShellCount() : 0) {
        showShells(*hero, true);
        countShells(*hero, shells);
    }
    if (waits) waits->OnHeroDead(GlobalBossLayer::kRevivalWait);
    return true;
}

bool CBattleScene::setUpRival(bool placed, auto initRival) {
    if (!placed) return failWith(translate("创建敌人模型错误"));
    return initRival() || failWith(translate("敌人数据错误"));
}

bool CBattleScene::init(const NetPacket_EnterJJC_NpcRival& message) {
    if (!setUp<BattleUnitsManager_JJC, HeroBattleManager_JJC>(message, findScene(message.sceneId)))
        return false;
    const auto* rival = theAtt.table<BattleNpcAttribute>().find(message.rivalNpcId);
    auto& arena = static_cast<BattleUnitsManager_JJC&>(*unitsManager);
    return setUpRival(rival && cast.InitJJCRival(rival, rival->action, BattleCast::kNewBattleId),
                      [&] { return arena.InitNpcRival(message); }) &&
           finishSetUp(message.heroUnit);
}

bool CBattleScene::init(const NetPacket_EnterJJC_HeroRival& message) {
    if (!setUp<BattleUnitsManager_JJC, HeroBattleManager_JJC>(message, findScene(message.sceneId)))
        return false;
    auto& arena = static_cast<BattleUnitsManager_JJC&>(*unitsManager);
    return setUpRival(cast.InitJJCRival(message.rivalName, message.rivalProfession, message.rivalFashion,
                                        BattleCast::kNewBattleId),
                      [&] { return arena.InitHeroRival(message); }) &&
           finishSetUp(message.heroUnit);
}

// Both clients of a duel roll the same numbers, and the rival is never driven by this one.
bool CBattleScene::init(const NetPacket_EnterPK_HeroRival& message) {
    if (!setUp<BattleUnitsManager_PK, HeroBattleManager_PK>(message, findScene(message.sceneId)))
        return false;
    auto& duel = static_cast<BattleUnitsManager_PK&>(*unitsManager);
    const auto initRival = [&] {
        QXBattleUnit& rival = *duel.getBattleRoleMap(BattleUnitsManager::kMonsters).front();
        rival.battleManager->OpenOrCloseAutoFight(false);
        rival.rand.SetSeed(message.rivalSeed);
        return duel.InitHeroRival(message);
    };
    const bool placed = cast.InitJJCRival(message.rivalName, message.rivalProfession, message.rivalFashion,
                                          message.rivalUnit);
    if (!setUpRival(placed, initRival) || !finishSetUp(message.heroUnit)) return false;
    const auto hero = leadUnit();
    hero->set_Location({float(message.heroX), float(message.heroY)}, true, true);
    if (ActionShape* figure = hero->GetActionShape())
        figure->SetFaceLeftOrRight(message.rivalX < message.heroX);
    hero->rand.SetSeed(message.heroSeed);
    return true;
}

bool CBattleScene::init(const NetPacket_EnterTimePrision& message) {
    const auto* scene = theAtt.table<TimePrisionSceneAttribute>().find(message.sceneId);
    if (!setUp<BattleUnitsManager_TimePrision, HeroBattleManager_TimePrision>(message, scene)) return false;
    static_cast<BattleUnitsManager_TimePrision&>(*unitsManager).floor = message.floor;
    if (hud) {
        auto* floor = UIXMLMgr::createLayerWithXmlByPath<CBattleTimePrisionLayer>(
            CBattleTimePrisionLayer::kLayout, hud);
        hud->initDataByBattleClassify(BattleKind::timePrison);
        if (floor) floor->SetFloor(message.floor);
    }
    cast.InitMonsters(message.monsters);
    return finishSetUp(message.heroUnit);
}

// ---- the next map of a stage

bool CBattleScene::Init(const NetPacket_EnterNextBattleScene& message) {
    const BattleSceneAttribute* scene = findScene(message.sceneId);
    const auto hero = leadUnit();
    if (!scene || !hero || !hero->battleManager || !unitsManager) return false;
    sceneRecord_ = scene;
    if (!showMap() || !unitsManager->InitNextScene(map.get(), scene)) return false;
    countsDown_ = false;
    askedToGoOn_ = nullptr;
    cast.InitMonsters(message.monsters);
    showHero(hero->battleId, false);
    return true;
}

}  // namespace Tarnhold
