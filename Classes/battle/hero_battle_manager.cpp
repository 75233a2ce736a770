// How the player steers his hero, the way through the door, and the blows that he lands in a row.
#include "Classes/battle/hero_battle_manager.h"

#include <utility>

#include "Classes/att/buff_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/device_clock.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/figure_actions.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/composites.h"

namespace Tarnhold {

namespace {

constexpr float kSameAngle = 0.0001f;  // radians

float comboWindow(const QXHeroUnit& hero) {
    return hero.get_Record() ? float(hero.get_Record()->comboInterval) : 0;
}

}  // namespace

HeroBattleManager::HeroBattleManager(QXHeroUnit* hero) : hero_(hero) {
    autoFight = false;
}

bool HeroBattleManager::Initialize(QXBattleUnit* unit, const stl::shared_ptr<BattleUnitsManager>& battle,
                                   Layer* layer, bool newBattle) {
    if (!BattleManager::Initialize(unit, battle, layer, false)) return false;
    if (hero_->skillSubject) hero_->skillSubject->ResetBattleSkills(newBattle);
    if (newBattle) bestCombo_ = 0;
    if (comboTimer_ >= 0) endCombo();
    for (const QXBattleBuffUnit& buff : buffs)  // he has another figure on each map
        showBuff(buff);
    aiState_ = AIState::pick;
    aiSteps_.clear();
    return true;
}

void HeroBattleManager::InitAction(Layer* layer) {
    hero_->battleMove.Init(true);
    hero_->battlePresenter.Init(layer);
    hero_->actionState = ActionState::idle;
}

void HeroBattleManager::RebornInit() {
    BattleManager::RebornInit();
    moveAngle_ = 0;
    turnsNext_ = false;
    if (freezeTimer_ >= 0) SetAttackPhase(-1);
    autoFight = false;
    lastBlow_ = 0;
    combo_ = 0;
    inBurst_ = false;
    if (hero_->skillSubject) hero_->skillSubject->ResetBattleSkills(false);
}

void HeroBattleManager::endAutoFight() {
    if (autoFight) OpenOrCloseAutoFight(false);
}

void HeroBattleManager::BattleComplete(bool over) {
    if (over) endAutoFight();
}

void HeroBattleManager::BattleFailed(bool) {
    endAutoFight();
}

// ---- his frames

void HeroBattleManager::update_Client(float dt) {
    if (freezeTimer_ >= 0) {
        freezeTimer_ -= dt;
        hero_->passOnGamePad();  // or a key that is tapped meanwhile would be lost
        if (freezeTimer_ >= 0) return;
        SetAttackPhase(-1);
    }
    updateCombo(dt);
    const auto battle = get_Battle();
    if (!owner_ || !battle) return;
    BattleManager::update_Client(dt);
    if (hero_->IsDead()) CoolDownSkills(dt);  // as his keys show it
    const auto held = continuedSkill_.lock();
    if (held && !autoFight && IsCanAction() && !isGhost()) CastSkillByAI(held->skill);

    engine::Point door;
    if (hero_->actionState == ActionState::moving && battle->get_DoorOpenOrClose() && IsCanAction() &&
        battle->BeCloseToDoor(hero_->get_Location(), door))
        walkThroughDoor(door);
}

void HeroBattleManager::updateAI(float dt) {
    if (aiState_ == AIState::pick && aiSteps_.empty() && IsCanAction()) goOn();
    BattleManager::updateAI(dt);
}

// The way on may have opened before he fought by himself.
void HeroBattleManager::goOn() {
    const auto battle = get_Battle();
    if (!battle || !battle->areaTransition || hero_->actionState == ActionState::toDoor) return;
    if (battle->get_DoorOpenOrClose()) return BattleComplete(false);
    if (hero_->get_Location().x < battle->nextArea.x) AddGoToNextAreaAI(battle->nextArea);
}

// The player has no say until he is there. Something that still flies may kill him on the way.
void HeroBattleManager::walkThroughDoor(engine::Point door) {
    constexpr float kSeconds = 1;
    AddBattleState(BattleBuffState_Locked, int(kSeconds * 1000));
    ChangeActionState(ActionState::toDoor, Act::Run, true, false, 0);
    const auto arrive = [] {
        const auto hero = leadUnit();
        if (hero && !hero->IsDead()) screens<BattleSceneScreens>().GotoNextBattleScene();
    };
    ActionShape* figure = hero_->GetActionShape();
    if (!figure || !figure->get_Sprite()) return arrive();
    figure->SetFaceLeftOrRight(door.x < hero_->get_Location().x);
    figure->get_Sprite()->runAction(engine::Sequence::create(
        MoveUnitAction::create(kSeconds, door, figure, true, 0), callAfter(0, arrive)));
    hero_->set_Location(door, false, false);
}

// ---- steering

bool HeroBattleManager::HeroMove(float angle, bool unlessAutoFight) {
    const bool takesOver = autoFight;
    if (takesOver && unlessAutoFight) return false;
    endAutoFight();
    const bool turns = takesOver || std::abs(angle - moveAngle_) >= kSameAngle;
    turnsNext_ = !IsCanMove();
    if (turnsNext_) {
        moveAngle_ = angle;
        return false;
    }
    // He leaves a way that he has gone by himself. If he has come to its end, his figure rests.
    if (hero_->battleMove.followsPath() && hero_->actionState == ActionState::moving)
        hero_->actionState = ActionState::idle;
    hero_->moving = true;
    if (!turns && hero_->actionState == ActionState::moving) return true;
    if (turns) moveAngle_ = angle;
    ChangeActionState(ActionState::moving);
    hero_->battleMove.SetMoveAngle(moveAngle_);
    return true;
}

bool HeroBattleManager::HeroStopMove() {
    if (IsCanMove()) {
        hero_->battleMove.Stop();
        IsCanAction() ? ChangeActionState(ActionState::idle)
                      : ChangeActionState(ActionState::idle, {}, true, true, 0);
    }
    event(BattleEvent::stopped, 0);
    return true;
}

// Who strikes without a pause takes no step in which he would turn to those behind him. A tap is enough.
void HeroBattleManager::onFree() {
    constexpr float kSideways = 0.3f;
    const float way = std::cos(moveAngle_);
    const bool turns = std::exchange(turnsNext_, false) && IsCanAction() && !autoFight &&
                       hero_->actionState != ActionState::toDoor;
    if (turns && std::abs(way) > kSideways) face(way < 0);
    if (hero_->moving) SetOwnerAction(Act::Run, true, false, 0);  // he has walked during the blow
}

// ---- blows

// A heavy blow holds his figure for a moment in the pose in which it lands.
void HeroBattleManager::SetAttackPhase(float seconds) {
    freezeTimer_ = seconds;
    const ActionShape* figure = hero_->GetActionShape();
    engine::Node* sprite = figure ? figure->get_Sprite() : nullptr;
    if (seconds < 0) {
        if (sprite) sprite->resumeTime();
        hero_->resumeBattleEffects();
    } else {
        if (sprite) sprite->pauseTime();
        hero_->pauseBattleEffects();
    }
}

void HeroBattleManager::SkillAttack(const stl::shared_ptr<QXSkillUnit>& skill) {
    BattleManager::SkillAttack(skill);
    if (!skill || skill->segmentIndex != 0 || skill->state != QXSkillUnit::CastState::striking) return;
    const auto cooldown = BattleDataExClassify(BuffEffect_SkillCooldown);
    tellOfFirstBlow(skill->skill->ID,
                    unsigned(hero_->GetSecialBattleDataWithBuff(cooldown, int(skill->skill->cooldown))));
}

// The skill's key shows how it cools down.
void HeroBattleManager::tellOfFirstBlow(unsigned skillId, unsigned cooldownMs) const {
    if (hero_->skillSubject) hero_->skillSubject->AfterAttack(skillId, cooldownMs);
}

void HeroBattleManager::CountContinuous(unsigned hits) {
    const int64_t now = secondsNow();
    const bool lapsed = lastBlow_ != 0 && now - lastBlow_ > int64_t(comboWindow(*hero_));
    combo_ = int(hits) + (lapsed ? 0 : combo_);
    lastBlow_ = lapsed ? 0 : now;
    comboTimer_ = 0.1f;
    event(BattleEvent::combo, combo_);
    if (combo_ <= bestCombo_) return;
    bestCombo_ = combo_;
    event(BattleEvent::bestCombo, bestCombo_);
}

void HeroBattleManager::updateCombo(float dt) {
    if (comboTimer_ < 0) return;
    comboTimer_ += dt;
    if (comboTimer_ > comboWindow(*hero_)) endCombo();
}

void HeroBattleManager::endCombo() {
    comboTimer_ = -1;
    event(BattleEvent::combo, 0);
}

}  // namespace Tarnhold
