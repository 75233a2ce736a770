// The panels and the buttons of the fight.
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/battle/boss_life_bar.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/menu.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag {
    kOnwardTag = 1016,
    kConditionTag = 1062,
    kMiddleTextTag = 1102,
    kGoalTag = 1065,
    kAutoFightTag = 1112,
    kComboBesideRankingTag = 3010,
    kGoalBelowAwardsTag = 3011,
    kAutoFightBelowGoalTag = 3012,
    kBossWarningTag = 20000,
};

}  // namespace

const CallbackTable<CBattleMainLayer> CBattleMainLayer::callbacks = {
    {"btnRevive", &CBattleMainLayer::btnReviveCallback},
    {"btnLeave", &CBattleMainLayer::btnLeaveCallback},
    {"btnAuto", &CBattleMainLayer::btnAutoCallback},
    {"btnCastXP", &CBattleMainLayer::btnCastXPCallback},
    {"btnComplete", &CBattleMainLayer::btnNothingCallback},
    {"btnShowRange", &CBattleMainLayer::btnNothingCallback},
};

void CBattleMainLayer::setSucCondition(const XString& text) {
    setPartText(this, kConditionTag, text.IsEmpty() ? XString(translate("无")) : text);
}

void CBattleMainLayer::showMiddleInfo(const XString& text) {
    if (!text.IsEmpty()) setPartText(this, kMiddleTextTag, text);
    showPart(this, kMiddleTextTag, !text.IsEmpty());
}

void CBattleMainLayer::ShowGotoNextAnime(bool show) {
    showPart(this, kOnwardTag, show);
}

// ---- The boss

void CBattleMainLayer::ShowBossWarning() {
    if (Node* warning = find(kBossWarningTag)) {
        warning->stopAllActions();
        warning->runAction(Sequence::create(Show::create(), Delay::create(2), Hide::create()));
    }
    playConfiguredSound("Sound/battle/boss_waring01.mp3");
}

void CBattleMainLayer::initBossShow(unsigned bossId, const XString& head, int life, int lifePerBar) {
    if (bossLife) bossLife->begin(bossId, head, life, lifePerBar);
}

void CBattleMainLayer::onHpBarChanged(int life) {
    if (bossLife) bossLife->setLife(life);
}

// ---- The hero is dead

void CBattleMainLayer::initDataByBattleClassify(BattleKind kind) {
    if (kind == BattleKind::timePrison) waits->tellMeaning(translate("后战斗结束"));
    if (kind != BattleKind::worldBoss) return;
    waits->tellMeaning(translate("后自动复活"));
    if (const Node* place = find(kComboBesideRankingTag)) combo->placeOver(*place);
    const Node* place = find(kGoalBelowAwardsTag);
    if (Node* goal = find(kGoalTag); goal && place) placeOver(*goal, *place);
    place = find(kAutoFightBelowGoalTag);
    if (Node* sign = find(kAutoFightTag); sign && place) placeOver(*sign, *place);
}

// He may lie there as long as he likes: only he gives up.
void CBattleMainLayer::OnHeroDead(int ms) {
    waits->showReviveInfo(true, unsigned(ms), {}, false);
    stick->stopJoystick();
}

// Nobody rises in the tower.
void CBattleMainLayer::OnHeroTimePrisonDead(int ms) {
    waits->showReviveInfo(true, unsigned(ms), &BattleUnitsManager::leave, true);
    stick->stopJoystick();
}

void CBattleMainLayer::OnRevie() {
    waits->showReviveInfo(false, 0, {}, false);
}

// ---- The world's boss is beaten, or gone

void CBattleMainLayer::OnBossEnd(int ms) {
    waits->showBossEndInfo(true, unsigned(ms), {});
}

void CBattleMainLayer::OnLeaveBossEnd() {
    btnLeaveCallback(nullptr);
}

// ---- Buttons

void CBattleMainLayer::initAutoBtnState() {
    constexpr int kLeaveTag = 1018, kAutoTag = 1019;
    touchOrder.addPriorityControl(find(kLeaveTag));
    const auto* scene = dynamic_cast<CBattleScene*>(getParent());
    auto* button = find<MenuItem>(kAutoTag);
    if (!scene || !scene->unitsManager || !button) return;
    const BattleStageDLevelAttribute* level = scene->unitsManager->get_StageLevel();
    const BattleSceneAttribute* record = scene->unitsManager->get_SceneRecord();
    const bool offered = level ? !level->canAutoFight : record && !record->noAutoFight;
    if (level) button->setEnabled(offered);
    button->setVisible(offered);
    if (offered) touchOrder.addPriorityControl(button);
}

void CBattleMainLayer::btnAutoCallback(Object*) {
    const auto controller = heroController();
    if (!controller) return;
    controller->OpenOrCloseAutoFight(!controller->autoFight);
    if (waits->offersToRise() && controller->autoFight) btnReviveCallback(nullptr);
}

void CBattleMainLayer::btnReviveCallback(Object*) {
    if (const auto controller = heroController()) controller->Revive();
}

void CBattleMainLayer::btnLeaveCallback(Object*) {
    gameApp().WriteOperateLog(Log_Defeat, 0, 0);
    backKeyPressed();
}

void CBattleMainLayer::btnCastXPCallback(Object* sender) {
    const auto hero = leadHero();
    if (!hero) return;
    if (!hero->functions->IsFuncOpened(OpenMainBtn_XPSkill))
        return toastWith(HeroFunctions::GetFuncOpenRuleTip(OpenMainBtn_XPSkill));
    const auto controller = heroController();
    if (!controller || isFightHalted() || !controller->CastXPSkill(true, false)) return;
    if (auto* key = dynamic_cast<MenuItem*>(sender))
        pauseButton(*key, [this] { return strokes->areAllowed(); });
}

}  // namespace Tarnhold
