// A controller's life, its frames, and how its unit stands, walks and waits.
#include "Classes/battle/battle_manager.h"

#include <algorithm>
#include <limits>

#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillspriteunit.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/rules/battle_ai_actions.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

namespace {

// For two figures to be told apart.
bool isTooClose(engine::Point one, engine::Point other) {
    constexpr float kWidth = 80, kDepth = 48;
    return std::hypot((one.x - other.x) / kWidth, (one.y - other.y) / kDepth) < 1;
}

// Who stands right before another covers him.
bool covers(engine::Point one, engine::Point other) {
    constexpr float kWidth = 64;
    return one.y <= other.y && std::abs(one.x - other.x) < kWidth;
}

}  // namespace

BattleManager::BattleManager() = default;
BattleManager::~BattleManager() = default;

bool BattleManager::Initialize(QXBattleUnit* unit, const stl::shared_ptr<BattleUnitsManager>& battle,
                               Layer* layer, bool playerControlled) {
    if (!unit || !battle) return false;
    owner_ = unit;
    battle_ = battle;
    playerControlled_ = playerControlled;
    ReInitAfterOwnerChanged();
    InitAction(layer);
    InitBTRule();
    return true;
}

void BattleManager::InitAction(Layer* layer) {
    owner_->battleMove.Init(false);
    owner_->battlePresenter.Init(layer);
    owner_->actionState = ActionState::idle;
    if (owner_->battleMove.IsImmobile())
        AddBattleState(BattleBuffState_Immobile, QXBattleStateUnit::kForEver);
}

// A record that was put together for a rival has no GUID of its own: it names the hero's whose AI it takes.
void BattleManager::ReInitAfterOwnerChanged() {
    aiRecord_ = nullptr;
    if (playerControlled_) autoFight = false;
    if (playerControlled_ || !owner_ || !owner_->role) return;
    const auto& table = theAtt.table<BattleAIAttribute>();
    aiRecord_ = table.find(owner_->role->Guid);
    const auto* record = dynamic_cast<const BattleAttribute*>(owner_->role.get());
    if (!aiRecord_ && record) aiRecord_ = table.find(record->ai);
}

void BattleManager::RebornInit() {
    aiState_ = AIState::pick;
    nextAction_ = 0;
    stayTimer_ = 0;
    moveTimer_ = -1;
    autoFight = true;
    owner_->resetAtt();
}

void BattleManager::BattleComplete(bool) {
    if (owner_ && !owner_->IsDead()) OnDead();
    aiState_ = AIState::pick;
    nextAction_ = 0;
}

// ---- its frames

void BattleManager::update_Client(float dt) {
    if (!owner_) return;
    owner_->update(dt);
    updateStates(dt);
    if (!owner_->IsDead()) {
        updateSkills(dt);
        updateAI(dt);
    }
    owner_->updateActionShow(dt);
}

// A skill's end may have the AI cast another one.
void BattleManager::updateSkills(float dt) {
    // The server may tell the hero's skills anew in the middle of a blow, which then has no other end.
    const auto gone = std::erase_if(runningSkills_, [](const auto& skill) { return skill.expired(); });
    if (gone > 0 && autoFight && lastSkill_.expired()) OnSkillEnd();
    for (size_t i = 0; i < runningSkills_.size(); ++i) {
        if (const auto skill = runningSkills_[i].lock()) updateSkill(skill, dt);
    }
}

void BattleManager::CoolDownSkills(float dt) {
    for (const auto& running : runningSkills_) {
        if (const auto skill = running.lock()) skill->coolDown(dt);
    }
}

// One that strikes no blow, or none that takes its time, is over when its caster is free again.
void BattleManager::updateSkill(const stl::shared_ptr<QXSkillUnit>& skill, float dt) {
    skill->update(dt);
    if (skill->IsNotUse() || skill->phaseTimer > 0) return;
    if (skill->IsCastOver() || (skill->IsAttackOver() && skill->GetCurSegment())) SkillAttack(skill);
    if (skill->phaseTimer > 0 || !(skill->IsAttackOver() || IsCanAction())) return;
    skill->Reset(false);
    if (autoFight && lastSkill_.lock() == skill) OnSkillEnd();
}

// ---- how it stands

bool BattleManager::IsCanAction() const {
    return owner_ && !owner_->cannotAct && !owner_->IsDead();
}

bool BattleManager::IsCanMove() const {
    return owner_ && owner_->canMove && !owner_->IsDead();
}

void BattleManager::ChangeActionState(ActionState state) {
    if (owner_->actionState == state) return;
    const char* act = state == ActionState::idle                      ? Act::Idle
                      : state == ActionState::moving && IsCanAction() ? Act::Run
                      : state == ActionState::floating                ? Act::Float
                                                                      : "";
    ChangeActionState(state, act, true, false, 0);
    ActionShape* figure = owner_->GetActionShape();
    if (state == ActionState::floating && figure && figure->get_Sprite()) {
        figure->get_Sprite()->setColor({150, 150, 150});
        figure->get_Sprite()->setOpacity(100);
    }
}

void BattleManager::ChangeActionState(ActionState state, const XString& act, bool loop, bool async, int ms) {
    const ActionState former = std::exchange(owner_->actionState, state);
    if (former == ActionState::moving) {
        if (state == ActionState::moving) return;
        owner_->battleMove.Stop();
    }
    if (!act.IsEmpty()) SetOwnerAction(act, loop, async, ms);
}

void BattleManager::SetOwnerAction(const XString& act, bool loop, bool async, int ms) {
    if (ActionShape* figure = owner_->GetActionShape()) figure->set_ActName(act, loop, async, ms);
}

// ---- how it walks and waits

bool BattleManager::HeroMove(engine::Point target) {
    if (!IsCanMove()) return false;
    owner_->moving = true;
    ChangeActionState(ActionState::moving);
    moveTimer_ = 0;
    aiState_ = AIState::move;
    owner_->battleMove.SetMoveTargetPos(target);  // may end the walk at once
    return true;
}

bool BattleManager::HeroMoveToTarget(const stl::shared_ptr<QXBattleUnit>& target) {
    return target && HeroMove(target->get_Location());
}

void BattleManager::SetStay(unsigned ms) {
    ChangeActionState(ActionState::idle);
    aiState_ = AIState::stay;
    stayTimer_ = float(ms) / 1000;
}

bool BattleManager::MoveToSkillRange(const SkillSegmentAttribute* segment) {
    aiState_ = AIState::move;
    const auto enemy = FindEnemy();
    if (!enemy) return true;
    const bool reaches = TestEnemyInCastRange(segment, enemy.get());
    engine::Point way;
    if (!reaches) QXSkillUnit::GetMovePosBySkill(segment, owner_->cell, enemy->cell, way);
    if (segment && (!reaches || owner_->battleMove.CanStep())) way = makeRoom(way, *segment, *enemy);
    if (reaches && way == engine::Point()) {
        // Towards one right above or below he turns with the blow: another side now would last for a moment.
        if (enemy->cell.x != owner_->cell.x) face(enemy->cell.x < owner_->cell.x);
        return true;
    }
    HeroMove(owner_->get_Location() + way);
    return false;
}

// Who fights on the same side doesn't stand in the others, nor in the enemy, as long as there is room around
// him.
engine::Point BattleManager::makeRoom(engine::Point way, const SkillSegmentAttribute& segment,
                                      const QXBattleUnit& enemy) const {
    constexpr int kColumns = 6, kRows = 3;
    constexpr float kDetour = 1000;  // longer than any way to a place beside him
    const engine::Point here = owner_->get_Location(), there = enemy.get_Location();
    const bool comes = way != engine::Point();
    const bool meetsHim = covers(here + way, there) || (comes && isTooClose(here + way, there));
    if (!isTaken(here + way) && !meetsHim) return way;
    const auto suits = [&](engine::Point other) {
        const TPoint<int32_t> cell{owner_->cell.x + int(other.x / QXBattleUnit::kCellSize),
                                   owner_->cell.y + int(other.y / QXBattleUnit::kCellSize)};
        return reachesFrom(cell, enemy.cell.x < cell.x, segment, enemy) && !isTaken(here + other) &&
               !isTooClose(here + other, there) && owner_->battleMove.TestPosMovable(here + other);
    };
    engine::Point nearest = way;
    float least = std::numeric_limits<float>::max();
    for (int column = -kColumns; column <= kColumns; ++column) {
        for (int row = -kRows; row <= kRows; ++row) {
            const engine::Point aside = engine::Point{float(column), float(row)} * QXBattleUnit::kCellSize;
            const float detour = aside.length() + (coversEnemy(here + way + aside) ? kDetour : 0);
            if (detour >= least || !suits(way + aside)) continue;
            nearest = way + aside;
            least = detour;
        }
    }
    return nearest;
}

bool BattleManager::isTaken(engine::Point place) const {
    const auto battle = get_Battle();
    const auto stands = [&](const auto& fellow) {
        return fellow.get() != owner_ && !fellow->IsDead() && fellow->isVisible() &&
               isTooClose(fellow->battleMove.get_Destination(), place);
    };
    return battle && std::ranges::any_of(battle->getBattleRoleMap(owner_->party), stands);
}

bool BattleManager::coversEnemy(engine::Point place) const {
    const auto battle = get_Battle();
    const auto isBehind = [&](const auto& enemy) {
        return !enemy->IsDead() && enemy->isVisible() && covers(place, enemy->get_Location());
    };
    return battle && std::ranges::any_of(battle->getEnemyBattleRoleMap(owner_->party), isBehind);
}

void BattleManager::face(bool left) const {
    if (ActionShape* figure = owner_->GetActionShape()) figure->SetFaceLeftOrRight(left);
}

// Who fights by himself also turns round for it.
bool BattleManager::TestEnemyInCastRange(const SkillSegmentAttribute* segment,
                                         const QXBattleUnit* target) const {
    if (!segment || !target) return false;
    const bool left = owner_->IsFaceLeft();
    return reachesFrom(owner_->cell, left, *segment, *target) ||
           (autoFight && reachesFrom(owner_->cell, !left, *segment, *target));
}

bool BattleManager::reachesFrom(TPoint<int32_t> cell, bool faceLeft, const SkillSegmentAttribute& segment,
                                const QXBattleUnit& target) {
    const TPoint<int32_t> from = strikeOrigin(cell, faceLeft, segment);
    return segment.trail ? QXSkillUnit::TestInSpriteCastRange(&segment, from, &target)
                         : QXSkillUnit::TestInAttackRange(&segment, from, &target);
}

TPoint<int32_t> BattleManager::strikeOrigin(TPoint<int32_t> cell, bool faceLeft,
                                            const SkillSegmentAttribute& segment) {
    const auto ahead = int32_t(segment.origin);
    return {cell.x + (faceLeft ? -ahead : ahead), cell.y + int32_t(segment.originHeight)};
}

}  // namespace Tarnhold
