// A battle in which nobody fights: it says so and offers the way back to the town.
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/UI/Dialog/town/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/interim/widgets.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/scene_with_battle.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/qx_battleunit.h"
#include "engine/actions.h"
#include "foundation/translate.h"

namespace Tarnhold {

using namespace interim;

// ---- the scene: one map for all battles, and a likeness of the hero on it

CBattleScene* CBattleScene::create(const NetPacket_EnterBattleScene&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterWroldBoss&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterJJC_NpcRival&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterJJC_HeroRival&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterPK_HeroRival&) {
    return engine::make<CBattleScene>();
}

CBattleScene* CBattleScene::create(const NetPacket_EnterTimePrision&) {
    return engine::make<CBattleScene>();
}

bool CBattleScene::init() {
    if (!gameApp().leadHero) return false;
    unitsManager = BattleUnitsManager::make();
    unitsManager->isOver = true;  // it never begins
    const REF field(new SceneWithBattle);
    field->AttachScene(this);
    if (!field->InitBattle("scene/" + GetSceneFileName())) return false;
    field->CreateHero(*gameApp().leadHero);
    map = mapScene = field;
    hud = UIXMLMgr::createLayerWithXmlByPath<CBattleMainLayer>(CBattleMainLayer::kLayout, this);
    return true;
}

bool CBattleScene::Init(const NetPacket_EnterNextBattleScene&) {
    return true;
}

void CBattleScene::ReInit() {}
void CBattleScene::BattleBeginTimerStart() {}
bool CBattleScene::FlushNewbieMonster(int) {
    return false;
}
void CBattleScene::PreloadSources() {}
void CBattleScene::PreloadBattleSource() {}
void CBattleScene::PrepareLoadEffect() {}

XString CBattleScene::GetSceneFileName() const {
    return "field.xml";
}

XString CBattleScene::GetSceneXml() const {
    return {};
}

void CBattleScene::onEnter() {
    TipInfoLayer::closeTip();
    CommonScene::onEnter();
    engine::input().setDispatcher(QuarrymoorTouchDispatcher::create());
    gameApp().battleScene = this;
    gameApp().battleRuns = true;
}

void CBattleScene::onExit() {
    CommonScene::onExit();
    if (gameApp().battleScene.get() == this) gameApp().battleScene = nullptr;
    gameApp().battleRuns = false;
}

// A lost connection is dealt with as in town.
void CBattleScene::onNetEvent(int link, int event) {
    if (gameApp().mainScene) gameApp().mainScene->onNetEvent(link, event);
}

}  // namespace Tarnhold
