// A projectile: a skill's segment on its way over the battlefield.
#pragma once

#include "Classes/map/action_shape.h"

namespace Tarnhold {

class QXBattleUnit;

class QXSkillSpriteUnit {
public:
    virtual ~QXSkillSpriteUnit() = default;

    virtual void SetAttackPhase(float seconds);  // it stands still for that long

    stl::weak_ptr<QXBattleUnit> owner;
    REF<ActionShape> shape;  // null for one that can't be seen
    engine::Point position;
    bool faceLeft = false;
    float freezeTimer = -1;  // seconds
};

}  // namespace Tarnhold
