// The course of a battle as the server tells it: waves, areas, the door to the next map, and the end.
#include <algorithm>

#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/scheduler.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

float configNumber(const char* key, float otherwise) {
    const float value = float(atof(gameApp().configDoc.FindAttribValueEx(key)));
    return value > 0 ? value : otherwise;
}

// Where he can cross an area's line: at its point or, with a wall there, as near to his own height as may be.
engine::Point crossingFor(const QXBattleUnit& hero, engine::Point point, float mapHeight) {
    const auto crosses = [&](float y) { return hero.battleMove.TestPosMovable({point.x, y}); };
    const float own = hero.get_Location().y;
    if (crosses(point.y)) return point;
    for (float aside = 0; aside < mapHeight; aside += QXBattleUnit::kCellSize) {
        for (const float y : {own + aside, own - aside}) {
            if (crosses(y)) return {point.x, y};
        }
    }
    return {point.x, own};
}

}  // namespace

// The floor before this one in the tower hears no more.
void CBattleScene::listenToMessages() {
    if (CBattleScene* former = gameApp().battleScene.get()) former->messages_.clear();
    auto& events = screens<BattleSceneScreens>();
    const auto answer = [this](auto& event, auto operation) {
        messages_.listen(event, [this, operation](auto&&... news) { (this->*operation)(news...); });
    };
    answer(events.SetBattlePhase, &CBattleScene::SetBattlePhase);
    messages_.listen(events.CreateOtherPlayer,
                     [this](const auto& player) { cast.CreateOtherPlayer(player); });
    messages_.listen(events.DelPlayer, [this](unsigned battleId) { cast.DelPlayer(battleId); });
    answer(events.FlashNewMonsters, &CBattleScene::FlashNewMonsters);
    answer(events.GoToNextArea, &CBattleScene::GoToNextArea);
    answer(events.ShowTransDoor, &CBattleScene::ShowTransDoor);
    answer(events.GotoNextBattleScene, &CBattleScene::GotoNextBattleScene);
    answer(events.updateSucCondition, &CBattleScene::updateSucCondition);
    answer(events.ShowCompleteResult, &CBattleScene::ShowCompleteResult);
    answer(events.ShowJJCCompleteResult, &CBattleScene::ShowJJCCompleteResult);
    answer(events.ShowResultAward, &CBattleScene::ShowResultAward);
    answer(events.ShowDuelResult, &CBattleScene::ShowDuelResult);
    answer(events.ShowFailed, &CBattleScene::ShowFailed);
    ready_ = true;
}

// ---- the way through a stage

void CBattleScene::setAreaTransition(bool on) {
    if (hud) hud->ShowGotoNextAnime(on);
    unitsManager->areaTransition = on;
}

// On a slow line the wave is asked for more than once, and a server may answer each time. Taken for the one
// behind it, a repeated wave would leave the hero waiting for that for ever.
void CBattleScene::FlashNewMonsters(const NetPacket_FlashMonster& message) {
    setAreaTransition(false);
    const auto isHere = [this](const MonsterFlash& flash) {
        const auto unit = unitsManager->FindBattleUnit(flash.unit, BattleUnitsManager::kMonsters);
        return unit && (unit->isEntering() || !unit->IsDead());
    };
    if (std::ranges::any_of(message.monsters, isHere)) return;
    cast.InitMonsters(message.monsters);
    unitsManager->DealAfterSynchFlashMonsters();
}

// He is there as soon as he has passed its line, and the point may lie where nobody can stand.
void CBattleScene::GoToNextArea(unsigned area) {
    setAreaTransition(true);
    if (area == 0 || area > map->area.size()) return;
    constexpr float kInside = 10;
    unitsManager->awaitAreaAgain(area);
    const auto [x, y] = map->area[area - 1];
    engine::Point& next = unitsManager->nextArea = {float(x) + kInside, float(y)};
    const auto controller = heroController();
    const QXBattleUnit* hero = controller ? controller->get_Owner() : nullptr;
    if (!hero) return;
    next = crossingFor(*hero, next, map->SceneSize.height);
    if (controller->autoFight) controller->AddGoToNextAreaAI(next);
}

void CBattleScene::ShowTransDoor() {
    const auto door = unitsManager->get_TransDoor();
    if (!door || unitsManager->get_DoorOpenOrClose()) return;
    if (ActionShape* figure = door->GetActionShape()) figure->set_Visible(true);
    unitsManager->set_DoorOpenOrClose(true, false);
    setAreaTransition(true);
}

// The hero has walked through the door.
void CBattleScene::GotoNextBattleScene() {
    SetBattlePhase(true);
    if (const auto controller = heroController()) controller->ChangeActionState(ActionState::idle);
    if (!unitsManager->get_TransDoor()) return;
    askToGoOn([] { gameApp().netSend(kEnterStage(0, 0)); });
    setAreaTransition(false);
}

void CBattleScene::updateSucCondition(int progress) {
    if (!hud || !unitsManager) return;
    hud->setSucCondition(unitsManager->GetSucDescription(progress));
    hud->guide->firstHasFallen();
}

// ---- the end. After a lost line the server tells it again.

// A level's stories are told until it has been passed once.
bool CBattleScene::isStoryDue(const _GUID& story) const {
    const auto schedule = leadSubject(&HeroParts::battleSchedule);
    return story != _GUID() && schedule && unitsManager &&
           !schedule->IsBattleCompleted(unitsManager->GetBattleStageDLevelId());
}

// The last blow is seen in slow motion, and the delays count in that time. The chests are built in a frame of
// their own, since nothing may stand still then. Who was dead when his last projectile hit needs no revival.
void CBattleScene::ShowCompleteResult(const NetPacket_BattleCompleteResult& message) {
    if (unitsManager->isOver) return;
    gameApp().PurgeCachedData();
    if (hud) hud->OnRevie();
    restoreControls();
    unitsManager->set_DoorOpenOrClose(true, true);
    if (hud) hud->setResultLayer(message);
    runAction(callAfter(0.01f, [this, gold = int(message.chestGold), copper = int(message.chestCopper)] {
        if (!hud) return;
        hud->ending->setTreasureBoxLayer();
        hud->ending->setCustomCoin(gold, copper);
    }));
    const _GUID story = isStoryDue(sceneRecord_->closingStory) ? sceneRecord_->closingStory : _GUID();
    engine::scheduler().setTimeScale(configNumber("Battle/EndTimeScale", 0.2f));
    runAction(callAfter(configNumber("Battle/ScaleEnd", 0.6f), [this, story] {
        engine::scheduler().setTimeScale(1);
        if (hud) hud->ending->showResultLayer(story);
    }));
}

void CBattleScene::ShowJJCCompleteResult(const NetPacket_JJCBattleCompleteResult& message) {
    if (unitsManager->isOver) return;
    restoreControls();
    unitsManager->set_DoorOpenOrClose(message.won, true);
    if (!hud) return;
    hud->setJJCResultLayer(message);
    hud->ending->setTreasureBoxLayer();
    hud->ending->showResultLayer({});
    hud->ending->setCustomCoin(int(message.chestGold), 0);
}

void CBattleScene::ShowResultAward(const NetPacket_ResultAward& message) {
    if (hud) hud->ending->showResultAward(message);
}

// The server has let go of the duel: the client leaves it without a word to him. A rival may go while it
// still loads, but a box would go with that page.
void CBattleScene::ShowDuelResult(const NetPacket_IntIntInt& message) {
    if (!isOnStage()) {
        runAction(callAfter(0, [this, message] { ShowDuelResult(message); }));
        return;
    }
    constexpr float kSeconds = 3;
    MessageLayer* box = MessageLayer::create(translate(message.value ? "你胜利了" : "你失败了"));
    if (!box) return;
    box->setBtnText(1, translate("确定"), kSeconds);
    NetPacket_LeaveBattleScene leave;
    leave.x = message.value2;
    leave.y = message.value3;
    leave.result = 1;
    box->setMessageCallback([leave](unsigned) { gameApp().SwitchTo_LeaveBattleScene(leave); });
}

void CBattleScene::ShowFailed() {
    if (!isOnStage()) {
        runAction(callAfter(0, [this] { ShowFailed(); }));
        return;
    }
    if (unitsManager->isOver) return;
    if (hud) hud->OnRevie();  // it is too late for that
    unitsManager->set_DoorOpenOrClose(false, true);
    MessageLayer* box = MessageLayer::create(translate("超过限定时间，战斗失败"));
    if (!box) return;
    box->setBtnText(1, translate("确定"));
    box->setMessageCallback([battle = unitsManager](unsigned) {
        battle->LeaveBattle();
        if (battle->kind != BattleKind::duel) openBattleFailLayer(battle->kind);
    });
}

}  // namespace Tarnhold
