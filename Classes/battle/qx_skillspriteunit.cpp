// How projectiles fly, and when they may hit.
#include "Classes/battle/qx_skillspriteunit.h"

#include "Classes/battle/qx_skillunit.h"

namespace Tarnhold {

stl::shared_ptr<QXSkillSpriteUnit> QXSkillSpriteUnit::create(const stl::shared_ptr<QXSkillUnit>&) {
    return nullptr;
}

bool QXSkillSpriteUnit::init(const stl::shared_ptr<QXSkillUnit>&) {
    return true;
}

void QXSkillSpriteUnit::update(float) {}

void QXSkillSpriteUnit::SetAttackPhase(float seconds) {
    freezeTimer = seconds;
}

const SkillAttribute* QXSkillSpriteUnit::get_Att() const {
    const auto held = skill.lock();
    return held ? held->skill : nullptr;
}

bool QXSkillSpriteUnit::TestInSpriteAttackRange(const QXBattleUnit&, TPoint<int32_t>) const {
    return false;
}

void QXSkillSpriteUnit::OnHit() {}
void QXSkillSpriteUnit::SetDead() {}
void QXSkillSpriteUnit::SetHitDead() {}

}  // namespace Tarnhold
