// The controller's AI: the queue of its steps, whom it sees, where it flees to, and the phases of super
// armour.
#include <algorithm>

#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_ai_action.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/question.h"
#include "Classes/rules/battle_ai_actions.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr float kSecondsBeforeLookingAgain = 1;  // on the way to an enemy, who may walk, too
constexpr float kSight = 9999999;                // squared points

float squaredDistance(Point a, Point b) {
    return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y);
}

}  // namespace

void BattleManager::OpenOrCloseAutoFight(bool on) {
    if (autoFight == on) return;
    autoFight = on;
    if (on) {
        aiSteps_.clear();
        aiState_ = AIState::pick;
        nextAction_ = 0;
        if (!aiRecord_) return tell("该职业未配置AI，无法开启挂机");
    }
    continuedSkill_.reset();
    event(BattleEvent::autoFight, on);
}

// ---- its frames

void BattleManager::updateAI(float dt) {
    if (!autoFight || !aiRecord_ || owner_->IsDead()) return;
    switch (aiState_) {
        case AIState::pick:
            tellStep(&BattleAIAction::IsComplete);
            if (IsCanAction()) StartNewAction();
            break;
        case AIState::stay:
            stayTimer_ -= dt;
            if (stayTimer_ < 0) tellStep(&BattleAIAction::OnStayEnd);
            break;
        case AIState::move:
            if (moveTimer_ >= 0) moveTimer_ += dt;
            if (moveTimer_ < 0 || moveTimer_ >= kSecondsBeforeLookingAgain) tellStep(&BattleAIAction::OnMove);
            break;
        case AIState::skill:
            tellStep(&BattleAIAction::IsComplete);
            break;
    }
    updatePhases(dt);
}

// The present step leaves when that completes it, unless it has left within the call already. Without a step
// the next one is picked.
template <class... Arguments>
void BattleManager::tellStep(StepEvent<Arguments...> event, std::type_identity_t<Arguments>... arguments) {
    const auto step = GetPersentAIAction();
    if (!step) {
        aiState_ = AIState::pick;
    } else if ((step->rule->*event)(step.get(), this, arguments...) && GetPersentAIAction() == step) {
        RemovePresentAction();
    }
}

void BattleManager::OnMoveEnd(bool stopped) {
    moveTimer_ = -1;
    tellStep(&BattleAIAction::OnMoveEnd, stopped);
}

void BattleManager::OnSkillEnd() {
    tellStep(&BattleAIAction::OnSkillEnd);
}

// ---- its steps

// The record's actions come in turn.
void BattleManager::StartNewAction() {
    aiState_ = AIState::pick;
    moveTimer_ = -1;  // a blow or the player may have ended a walk
    if (!aiRecord_) return;
    const auto& actions = aiRecord_->actions;
    if (aiSteps_.empty() && actions[0]) {
        if (nextAction_ >= actions.size() || !actions[nextAction_]) nextAction_ = 0;
        AddAIAction(actions[nextAction_++].get());
    }
    if (const auto step = GetPersentAIAction()) step->rule->ActionStart(step.get(), this);
}

stl::shared_ptr<QXAIAction> BattleManager::GetPersentAIAction() const {
    return aiSteps_.empty() ? nullptr : aiSteps_.back();
}

stl::shared_ptr<QXAIAction> BattleManager::addStep(const stl::shared_ptr<QXAIAction>& step) {
    aiSteps_.push_back(step);
    if (!step->rule->ActionCreated(step.get(), this)) std::erase(aiSteps_, step);
    return GetPersentAIAction();
}

bool BattleManager::isStepProtected() const {
    return !aiSteps_.empty() && aiSteps_.back()->isFamous();
}

stl::shared_ptr<QXAIAction> BattleManager::AddAIAction(const BattleAIAction* action) {
    if (!action) return nullptr;
    return isStepProtected() ? GetPersentAIAction() : addStep(QXAIAction::make(action));
}

stl::shared_ptr<QXAIAction> BattleManager::AddAIActionInFront(const BattleAIAction* action) {
    if (!isStepProtected() && action) {
        aiSteps_ = {QXAIAction::make(action)};
        aiState_ = AIState::pick;
    }
    return GetPersentAIAction();
}

stl::shared_ptr<QXAIAction> BattleManager::AddAIAction_SkillFamous(const BattleAIAction* action,
                                                                   unsigned slot) {
    if (!action) return nullptr;
    if (!isStepProtected()) aiSteps_.clear();
    aiState_ = AIState::pick;
    const auto step = QXAIAction::make(action);
    step->famousSlot = slot;
    return addStep(step);
}

// The player calls a famous person while the AI fights for him.
void BattleManager::DoSkillFamousKeyTouchInAI(unsigned slot) {
    if (!aiRecord_) return;
    const auto casts = [](const auto& action) {
        return dynamic_cast<const BattleAIAction_Skill*>(action.get()) != nullptr;
    };
    const auto cast = std::ranges::find_if(aiRecord_->actions, casts);
    if (cast != aiRecord_->actions.end()) AddAIAction_SkillFamous(cast->get(), slot);
}

void BattleManager::AddGoToNextAreaAI(Point target) {
    constexpr uint32_t kStay = 500;  // ms
    nextAreaAction_ = REF(new BattleAIAction_MoveLocation(target, kStay));
    AddAIActionInFront(nextAreaAction_.get());
}

void BattleManager::RemovePresentAction() {
    if (aiSteps_.empty() || isStepProtected()) return;
    aiSteps_.pop_back();
    aiState_ = AIState::pick;
}

bool BattleManager::CheckAndRemoveAction() {
    const auto step = GetPersentAIAction();
    if (!step) return true;
    if (!step->rule->IsComplete(step.get(), this)) return false;
    aiSteps_.pop_back();
    return true;
}

// ---- whom it sees, and where it flees to

stl::shared_ptr<QXBattleUnit> BattleManager::FindEnemy() {
    const auto battle = get_Battle();
    if (!battle || !owner_) return nullptr;
    stl::shared_ptr<QXBattleUnit> nearest;
    float least = kSight;
    for (const auto& enemy : battle->getEnemyBattleRoleMap(owner_->party)) {
        const float distance = squaredDistance(enemy->get_Location(), owner_->get_Location());
        if (distance >= least || !enemy->battleManager || !enemy->battleManager->TestBeAtkBySkill(nullptr))
            continue;
        nearest = enemy;
        least = distance;
    }
    return nearest;
}

// Anywhere; but the hero takes the chance to go on to the right once nothing keeps him here.
void BattleManager::EscapeMove() {
    constexpr int kTries = 5, kTriesForTheWayOn = 2;
    constexpr float kWayOn = 256;
    const auto battle = get_Battle();
    const bool mayGoOn = owner_->unitType == UnitType::Hero && battle &&
                         (battle->get_DoorOpenOrClose() || battle->areaTransition);
    aiState_ = AIState::move;
    for (int i = 0; i < kTries; ++i) {
        const float angle = float(lrand48() % 360) * 3.14f / 180;
        const float distance = float((lrand48() % 64 + 64) * 3);
        const Point way = mayGoOn && i < kTriesForTheWayOn
                              ? Point{kWayOn, 0}
                              : Point{std::cos(angle), std::sin(angle)} * distance;
        const Point target = owner_->get_Location() + way;
        if (!owner_->battleMove.TestPosMovable(target)) continue;
        HeroMove(target);
        return;
    }
    OnMoveEnd(false);
}

// ---- super armour, in phases by the life that is left

namespace {

constexpr unsigned kFullLife = 1000;  // per mille
constexpr float kPhaseInterval = 0.5f;

}  // namespace

void BattleManager::InitBTRule() {
    phase_ = {};
    phaseThreshold_ = 0;
    phaseCheckTimer_ = phaseTimer_ = -1;
    if (!aiRecord_ || aiRecord_->phases.empty()) return;
    phaseCheckTimer_ = kPhaseInterval;
    phaseThreshold_ = aiRecord_->phases[0].life;
    if (phaseThreshold_ == kFullLife) beginPhase(0);
}

void BattleManager::updatePhases(float dt) {
    if (phaseCheckTimer_ >= 0 && (phaseCheckTimer_ -= dt) < 0) {
        phaseCheckTimer_ = kPhaseInterval;
        CheckBTRule();
    }
    if (phaseTimer_ >= 0 && (phaseTimer_ -= dt) < 0) UpdateBTRule();
}

void BattleManager::CheckBTRule() {
    const int most = owner_->battleData ? (*owner_->battleData)[BattleDataExClassify::MaxLife].x : 0;
    if (phaseThreshold_ == 0 || most <= 0) return;
    if (int64_t(owner_->life) * kFullLife > int64_t(phaseThreshold_) * most) return;
    const auto& phases = aiRecord_->phases;
    const auto phase = std::ranges::find(phases, phaseThreshold_, &BTShowRule::life);
    beginPhase(size_t(phase - phases.begin()));
}

void BattleManager::beginPhase(size_t index) {
    const auto& phases = aiRecord_->phases;
    phaseThreshold_ = index + 1 < phases.size() ? phases[index + 1].life : 0;
    if (index >= phases.size()) return;  // another record has come meanwhile
    phase_ = phases[index];
    UpdateBTRule();
}

// The armour ends before the next begins, unless there is no pause between them.
void BattleManager::UpdateBTRule() {
    constexpr int kOverlap = 500;  // ms
    if (phaseCheckTimer_ < 0) return;
    const unsigned whole = phase_.duration + phase_.pause;
    phaseTimer_ = whole ? float(whole) : -1;
    if (phase_.duration == 0) return;
    AddBattleState(BattleBuffState_SuperArmour, int(phase_.duration * 1000) + (phase_.pause ? 0 : kOverlap));
    const auto show = [this](const char* name, const char* key, int z) {
        owner_->AddEffect(name, game().configDoc.FindAttribValueEx(key), EffectPlace::Foot, z);
    };
    show("BT", "BattleEffect/BT", -100);
    show("BT02", "BattleEffect/BT02", 1000);
}

}  // namespace Tarnhold
