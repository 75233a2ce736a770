// A player whom this client doesn't drive: one who walks in the town, a rival, or one who is viewed.
#pragma once

#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/skill_set.h"

namespace Tarnhold {

class HeroAttribute;
class QXBuddyUnit;

class QXPlayerUnit : public QXEquipableUnit {
public:
    static stl::shared_ptr<QXPlayerUnit> make() { return stl::shared_ptr<QXPlayerUnit>::make(); }
    QXPlayerUnit() { unitType = UnitType::Player; }

    // False without a record. Only the second form gives him a wallet for what he wears.
    bool Initialize(unsigned id, const HeroAttribute* record);
    bool Initialize(unsigned id, const XString& name, unsigned char profession, unsigned level);
    void set_Name(const XString& name);
    void set_ShowName(const XString& name);
    XString GetGuildName() override { return guildName; }

    bool AddSkill(unsigned slot, unsigned skillId);  // and the next step of its combo
    stl::shared_ptr<QXSkillUnit> GetSkillUnit(const SkillAttribute* skill) const override {
        return skills.find(skill);
    }
    stl::shared_ptr<QXSkillUnit> GetSkillUnit(unsigned skillId) const override {
        return skills.find(skillId);
    }

    int WriteBattleUnitDefine(NetWriteStream& out) override;
    int ReadBattleUnitDefine(NetReadStream& in) override;

    const HeroAttribute* professionRecord = nullptr;
    XString guildName;
    SkillSet skills;
    std::vector<stl::shared_ptr<QXBuddyUnit>> buddies;  // known only of a player who is viewed

protected:
    void OnFinalDestroy() override { QXBattleUnit::OnFinalDestroy(); }
};

}  // namespace Tarnhold
