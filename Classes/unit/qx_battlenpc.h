// A monster, a boss or a rival: a unit that fights by its record.
#pragma once

#include "Classes/unit/qx_battleunit.h"
#include "Classes/unit/skill_set.h"

namespace Tarnhold {

class BattleNpcAttribute;

class QXBattleNpc : public QXBattleUnit {
public:
    static stl::shared_ptr<QXBattleNpc> make() { return stl::shared_ptr<QXBattleNpc>::make(); }
    QXBattleNpc() { unitType = UnitType::Monster; }

    // False without a record.
    bool Initialize(const BattleNpcAttribute* record);
    bool Initialize(const BattleNpcAttribute* record, unsigned id, TPoint<int32_t> cell);
    bool ReInitByAtt(const BattleNpcAttribute* record, unsigned newLife);  // keeps its controller
    const BattleNpcAttribute* get_Attribute() const;                       // its own copy

    void resetAtt() override;
    void ResetAtt(unsigned newLife);  // 0: all of it
    int get_LvlDamage() const override { return 1; }

    void initSkill();
    bool AddSkill(unsigned slot, unsigned skillId, unsigned attachSkillId);
    stl::shared_ptr<QXSkillUnit> GetSkillUnit(const SkillAttribute* skill) const override {
        return skills.find(skill);
    }
    stl::shared_ptr<QXSkillUnit> GetSkillUnit(unsigned skillId) const override {
        return skills.find(skillId);
    }
    stl::shared_ptr<QXSkillUnit> GetConfigSkill(unsigned slot) const override { return skills.onKey(slot); }
    using QXBattleUnit::PreloadSkillEffect;
    void PreloadSkillEffect() override;
    static void PreloadEntrance(const BattleNpcAttribute& record);

    int WriteBattleUnitDefine(NetWriteStream& out) override;
    int ReadBattleUnitDefine(NetReadStream& in) override;

    SkillSet skills;

private:
    void bind(const BattleNpcAttribute& record);
    void refill(unsigned newLife);
};

}  // namespace Tarnhold
