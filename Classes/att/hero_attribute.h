// A profession that a player can choose, and a companion that he can hire.
#pragma once

#include <map>

#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"

namespace Tarnhold {

class HeroAttribute : public BattleAttribute {
public:
    static constexpr TableFile Table = {"db/HeroAttribute.xml", 0xADF50B0050D7C1C4};

    int32_t money = 0, gold = 0;
    XString scene;
    TPoint<int32_t> location;
    int32_t backpack = 0;
    std::vector<_GUID> goods;
    XString professionDescription, professionIcon, professionImage;
    uint32_t comboInterval = 0;
    // A record that was read has the active, passive, XP and famous skills, even where there are none.
    std::map<SkillClassify, std::vector<_GUID>> learnableSkills;

    void fields(XmlFields& x) override;
};

class BuddyAttribute : public BattleAttribute {
public:
    static constexpr TableFile Table = {"db/BuddyAttribute.xml", 0x1B9F4D9250DBC2C6};

    BuddyAttribute() { level = 1; }

    uint32_t cost = 0, quality = 0, requiredVip = 0;  // the least that a hero needs for hiring him
    std::vector<_GUID> goods;
    _GUID populace;  // the same person as a town NPC
    std::vector<uint32_t> requiredMissions;

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
