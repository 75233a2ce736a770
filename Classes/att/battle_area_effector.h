// The families of rules that act when the hero reaches an area of a battle scene, and when the scene ends.
#pragma once

#include "Classes/att/rule.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BattleUnitsManager;

class BattleHeroInAreaEffector : public Rule<BattleHeroInAreaEffector> {
public:
    uint32_t area = 0;  // that it waits for; a map's areas count from 1

    virtual void OnTrigger(const stl::shared_ptr<BattleUnitsManager>& battle, unsigned reached) const = 0;
};

// No class of this family is registered, so no scene has one.
class BattleEndEffector : public Rule<BattleEndEffector> {
public:
    virtual void CollectExtraMonster(std::vector<_GUID>& /*monsters*/) const {}
};

}  // namespace Tarnhold
