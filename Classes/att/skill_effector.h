// The family of rules that say what a skill does beside its damage.
#pragma once

#include "Classes/att/rule.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BattleUnitsManager;
class QXBattleUnit;
class SkillAttribute;

// With any other value the battle doesn't run the effector.
enum BattleBuffTarget : int32_t {
    BattleBuffTarget_Caster = 0,  // once an attack
    BattleBuffTarget_Struck = 1,  // once for each unit that the attack hits, after its damage
};

class SkillEffector : public Rule<SkillEffector> {
public:
    BattleBuffTarget target = BattleBuffTarget_Caster;

    // Whether it acted. One that works on the caster is given the caster twice.
    virtual bool DoEffector(QXBattleUnit* caster, QXBattleUnit* struck, const SkillAttribute* skill,
                            const stl::shared_ptr<BattleUnitsManager>& battle) const = 0;
};

}  // namespace Tarnhold
