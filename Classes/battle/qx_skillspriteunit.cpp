// What all projectiles share: their time, their shape, and the moments at which they may hit.
#include "Classes/battle/qx_skillspriteunit.h"

#include <algorithm>

#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/map/ground.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/rules/step_parts.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

namespace {

// The longest time that one of the steps takes.
float play(const std::vector<SkillSegmentAction>& steps, auto&& playOne) {
    float longest = 0;
    for (const SkillSegmentAction& holder : steps) {
        if (holder.action) longest = std::max(longest, playOne(*holder.action));
    }
    return longest;
}

}  // namespace

QXSkillSpriteUnit::~QXSkillSpriteUnit() {
    if (shape && shape->GetOwnerLayer()) shape->GetOwnerLayer()->RemoveShape(shape.get());
}

bool QXSkillSpriteUnit::init(const stl::shared_ptr<QXSkillUnit>& unit) {
    const auto caster = unit->get_Owner();
    skill = unit;
    segment = unit->GetCurSegment();
    owner = caster;
    faceLeft = caster->IsFaceLeft();
    cell = caster->cell;
    flightTime_ = secondsOf(segment->spriteTime);
    interval_ = secondsOf(segment->spriteInterval);
    makeShape(*caster);
    moveTo(caster->get_Location(), caster->get_Location().y);
    return true;
}

void QXSkillSpriteUnit::makeShape(const QXBattleUnit& caster) {
    const ActionShape* figure = caster.GetActionShape();
    Layer* layer = figure ? figure->GetOwnerLayer() : nullptr;
    if (segment->spriteAction.IsEmpty() || !layer) return;
    shape = REF(new ActionShape);
    shape->Flags |= Shape::kNoHitTest;
    layer->AddShape(shape.get());
    shape->set_SpriteFile(segment->spriteAction, true);
    shape->PrepareFile(ActionShape::kPrepareAll);  // it may burst at once
    shape->set_ActName(Act::Idle, true, true, 0);
    shape->SetFlip(faceLeft && segment->trail != SkillTrail_Circle);
}

void QXSkillSpriteUnit::moveTo(engine::Point point, float ground) {
    position = point;
    if (!shape) return;
    shape->ZBias = int(point.y - ground);
    shape->set_Location(point);
}

// ---- time

void QXSkillSpriteUnit::update(float dt) {
    const bool frozen = thaw(dt);
    if (dying_) linger_ -= dt;
    if (dying_ || frozen) return;
    elapsed_ += dt;
    hitTimer_ -= dt;
    if (hitTimer_ < 0) becomeEffective();
    if (elapsed_ > flightTime_) SetDead();
}

void QXSkillSpriteUnit::becomeEffective() {
    hitTimer_ = interval_;
    effective_ = true;
    const auto caster = owner.lock();
    const Ground ground(caster ? caster->scene : nullptr);
    if (ground) caster->scene->GetCellXY(ground.locate(position).cell, cell.x, cell.y);
}

void QXSkillSpriteUnit::SetAttackPhase(float seconds) {
    freezeTimer = seconds;
    engine::Node* sprite = shape ? shape->get_Sprite() : nullptr;
    if (sprite) seconds < 0 ? sprite->resumeTime() : sprite->pauseTime();
}

stl::shared_ptr<QXBattleUnit> QXSkillSpriteUnit::livingCaster() const {
    const auto caster = owner.lock();
    return caster && !caster->IsDead() ? caster : nullptr;
}

bool QXSkillSpriteUnit::thaw(float dt) {
    if (freezeTimer < 0) return false;
    freezeTimer -= dt;
    if (freezeTimer < 0) SetAttackPhase(-1);
    return freezeTimer >= 0;
}

// ---- hits and its end

const SkillAttribute* QXSkillSpriteUnit::get_Att() const {
    const auto held = skill.lock();
    return held ? held->skill : nullptr;
}

bool QXSkillSpriteUnit::TestInSpriteAttackRange(const QXBattleUnit& target, TPoint<int32_t> at) const {
    return QXSkillUnit::TestInAttackRange(segment, at, &target);
}

void QXSkillSpriteUnit::OnHit() {
    play(segment->spriteHitActions,
         [this](const SkillActionAtt& step) { return step.IsAttackedTarget() ? step.OnSpriteHit(this) : 0; });
}

void QXSkillSpriteUnit::SetDead() {
    dying_ = true;
    linger_ = play(segment->spriteDeadActions,
                   [this](const SkillActionAtt& step) { return step.OnSpriteDead(this); });
}

void QXSkillSpriteUnit::SetHitDead() {
    dying_ = true;
    linger_ = play(segment->spriteHitActions,
                   [this](const SkillActionAtt& step) { return step.OnSpriteHit(this); });
}

}  // namespace Tarnhold
