#include "Classes/UI/Dialog/battle/battle_ending.h"

#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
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

void BattleEnding::setResultLayer(const NetPacket_BattleCompleteResult& message, int bestCombo) {
    if (!hiddenDialog(result_, getParent())) return;
    result_->initResult(message, bestCombo);
    result_->onFinished = {this, &BattleEnding::onResultRead};
    const auto battle = gameApp().get_Battle();
    chestsToCome_ = !battle || battle->kind != BattleKind::worldBoss;  // he leaves none
}

void BattleEnding::setJJCResultLayer(const NetPacket_JJCBattleCompleteResult& message, int bestCombo) {
    if (!hiddenDialog(arenaResult_, getParent())) return;
    arenaResult_->initResult(message, bestCombo);
    arenaResult_->onFinished = {this, &BattleEnding::onResultRead};
    chestsToCome_ = true;
}

void BattleEnding::onResultRead() {
    if (std::exchange(chestsToCome_, false)) showTreasureBoxLayer();
}

void BattleEnding::setTreasureBoxLayer() {
    if (hiddenDialog(chests_, getParent())) chests_->firstKill = result_ && result_->firstKill;
}

void BattleEnding::showTreasureBoxLayer() {
    if (!chests_) return;
    chestsMayReturn_ = true;
    chests_->setVisible(true);
    chests_->StartAction();
}

bool BattleEnding::bringChestsBack() {
    const auto battle = gameApp().get_Battle();
    if (!std::exchange(chestsMayReturn_, false) || !battle || battle->freeChests.count > 0) return false;
    CBattleScene::restoreControls();
    chests_->setVisible(true);
    return true;
}

void BattleEnding::setCustomCoin(int gold, int copper) {
    if (chests_) chests_->setCost(gold, copper);
}

void BattleEnding::showResultAward(const NetPacket_ResultAward& message) {
    if (chests_) chests_->setResultAward(message);
}

void BattleEnding::showResultLayer(const _GUID& animation) {
    if (animation != _GUID() && PlayMissionAnimate(animation, kAfterFight)) return;
    if (result_) result_->setVisible(true);
    if (arenaResult_) arenaResult_->setVisible(true);
}

bool BattleEnding::PlayMissionAnimate(const _GUID& animation, int mode) {
    if (mode != kBeforeFight && mode != kAfterFight) return false;
    if (!story_)
        story_ = UIXMLMgr::createLayerWithXmlByPath<MissionAnimateLayer>(
            "ui/config/ui_config_mission_animate_layer.xml", getParent());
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

void BattleEnding::leave() {
    if (chests_) chests_->tellOfFirstKill();
}

}  // namespace Tarnhold
