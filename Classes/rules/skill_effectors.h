// What a skill can do beside its damage. The data can name only the first two classes.
#pragma once

#include "Classes/att/passive_skill_state.h"
#include "Classes/att/skill_effector.h"

namespace Tarnhold {

// Heals the caster, also when it runs for each unit that he hits.
class SkillEffector_Recover : public Cloneable<SkillEffector_Recover, SkillEffector> {
public:
    int32_t type = 0;
    BattleData::Stat value;  // so much life, and so many thousandths of his greatest

    bool DoEffector(QXBattleUnit* caster, QXBattleUnit*, const SkillAttribute*,
                    const stl::shared_ptr<BattleUnitsManager>&) const override;
    void fields(XmlFields& x) override { x("Target", target).decimal("Type", type)("Value", value); }
};

// Marks a skill that gives a buff. The buff itself comes from the server.
class SkillEffector_BattleBuff : public Cloneable<SkillEffector_BattleBuff, SkillEffector> {
public:
    _GUID buff;
    uint32_t seconds = 0;

    bool DoEffector(QXBattleUnit*, QXBattleUnit* struck, const SkillAttribute* skill,
                    const stl::shared_ptr<BattleUnitsManager>&) const override;
    void fields(XmlFields& x) override;
};

class SkillEffector_Damage : public Cloneable<SkillEffector_Damage, SkillEffector> {
public:
    int32_t damage = 0, multiplier = 0;
    uint32_t times = 0;

    bool DoEffector(QXBattleUnit*, QXBattleUnit*, const SkillAttribute*,
                    const stl::shared_ptr<BattleUnitsManager>&) const override {
        return false;
    }
    void fields(XmlFields& x) override { x("Damage", damage)("Mul", multiplier)("Times", times); }
};

// The settings of the next two.
class SkillEffectorWithState : public SkillEffector {
public:
    PassiveSkillState state = PassiveSkillState_None;
    BattleData::Stat value;
    uint32_t counter = 0, seconds = 0;
    int32_t mark = 0;

    void fields(XmlFields& x) override {
        x("Target", target)("Buff", state)("value", value)("Counter", counter)("Secs", seconds)("Mark", mark);
    }
};

// The skill dialogs describe its state and value.
class SkillEffector_Buff : public Cloneable<SkillEffector_Buff, SkillEffectorWithState> {
public:
    bool DoEffector(QXBattleUnit* caster, QXBattleUnit*, const SkillAttribute* skill,
                    const stl::shared_ptr<BattleUnitsManager>&) const override;
};

class SkillEffector_State : public Cloneable<SkillEffector_State, SkillEffectorWithState> {
public:
    bool DoEffector(QXBattleUnit* caster, QXBattleUnit*, const SkillAttribute*,
                    const stl::shared_ptr<BattleUnitsManager>&) const override;
};

class SkillEffector_Suicide : public Cloneable<SkillEffector_Suicide, SkillEffector> {
public:
    bool DoEffector(QXBattleUnit* caster, QXBattleUnit*, const SkillAttribute* skill,
                    const stl::shared_ptr<BattleUnitsManager>&) const override;
    void fields(XmlFields&) override {}
};

}  // namespace Tarnhold
