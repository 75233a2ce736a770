// What follows the fight: a story, the result and the chests. Each is built when it is first needed.
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/battle/battle_result_layer.h"
#include "Classes/UI/Dialog/battle/treasure_box_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/battle/qx_battle_units_manager.h"

namespace Tarnhold {

namespace {

constexpr int kStoryZ = 100;  // above the keys

// Null without its layout.
template <class Dialog>
Dialog* hiddenDialog(Dialog*& dialog, engine::Node* hud) {
    if (!dialog) dialog = UIXMLMgr::createLayerWithXmlByPath<Dialog>(Dialog::kLayout, hud);
    if (dialog) dialog->setVisible(false);
    return dialog;
}

}  // namespace

void CBattleMainLayer::setResultLayer(const NetPacket_BattleCompleteResult& message) {
    if (hiddenDialog(result_, this)) {
        result_->initResult(message, bestCombo_);
        result_->onFinished = {this, &CBattleMainLayer::onResultRead};
    }
    stopBattleCounter();
    stopJoystick();
    endGuide();
}

void CBattleMainLayer::setJJCResultLayer(const NetPacket_JJCBattleCompleteResult& message) {
    stopBattleCounter();
    if (!hiddenDialog(arenaResult_, this)) return;
    arenaResult_->initResult(message, bestCombo_);
    arenaResult_->onFinished = {this, &CBattleMainLayer::showTreasureBoxLayer};
}

// The world's boss leaves no chests.
void CBattleMainLayer::onResultRead() {
    const auto battle = gameApp().get_Battle();
    if (!battle || battle->kind != BattleKind::worldBoss) showTreasureBoxLayer();
}

void CBattleMainLayer::setTreasureBoxLayer() {
    if (hiddenDialog(chests_, this)) chests_->firstKill = result_ && result_->firstKill;
}

void CBattleMainLayer::showTreasureBoxLayer() {
    if (!chests_) return;
    chests_->setVisible(true);
    chests_->StartAction();
}

void CBattleMainLayer::setCustomCoin(int gold, int copper) {
    if (chests_) chests_->setCost(gold, copper);
}

void CBattleMainLayer::showResultAward(const NetPacket_ResultAward& message) {
    if (chests_) chests_->setResultAward(message);
}

void CBattleMainLayer::showResultLayer(const _GUID& animation) {
    if (animation != _GUID() && PlayMissionAnimate(animation, kAfterFight)) return;
    if (result_) result_->setVisible(true);
    if (arenaResult_) arenaResult_->setVisible(true);
}

bool CBattleMainLayer::PlayMissionAnimate(const _GUID& animation, int mode) {
    if (mode != kBeforeFight && mode != kAfterFight) return false;
    if (!story_)
        story_ = UIXMLMgr::createLayerWithXmlByPath<MissionAnimateLayer>(
            "ui/config/ui_config_mission_animate_layer.xml", this);
    if (!story_) return false;
    story_->setZ(kStoryZ);
    story_->onFinished = [this, mode] {
        story_->setVisible(false);
        if (mode == kAfterFight) return showResultLayer({});
        if (gameApp().battleScene) gameApp().battleScene->BattleBeginTimerStart();
    };
    const bool plays = story_->SetId(animation, true);
    story_->setVisible(plays);
    if (plays && !engine::input().getDispatcher())
        engine::input().setDispatcher(QuarrymoorTouchDispatcher::create());
    return plays;
}

}  // namespace Tarnhold
