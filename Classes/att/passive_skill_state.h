// What a passive skill, a guild skill or a timed state of the hero changes.
#pragma once

#include "Classes/att/battle_data.h"

namespace Tarnhold {

// db/csv/battle_buff.csv has their titles. Data and the server may name others, which change nothing.
enum PassiveSkillState : int32_t {
    PassiveSkillState_None = 0,
    PassiveSkillState_PhysicDamage = 1,
    PassiveSkillState_PhysicDefence = 2,
    PassiveSkillState_MagicDamage = 3,
    PassiveSkillState_MagicDefence = 4,
    PassiveSkillState_MaxLife = 5,
    PassiveSkillState_MaxMana = 6,
    PassiveSkillState_Critical = 8,
    PassiveSkillState_Stiff = 9,
    PassiveSkillState_Strength = 10,
    PassiveSkillState_Dexterity = 11,
    PassiveSkillState_Intelligence = 12,
    PassiveSkillState_HeroStats = 13,  // the three before it, each by the whole amount
    PassiveSkillState_Injury = 14,
    PassiveSkillState_Inverted = 16,  // described with the opposite sign; a skill adds it to PhysicDamage
    PassiveSkillState_Lowers = 100,   // plus one of the kinds 1 to 14: a skill takes its amount away
    PassiveSkillState_ExtraExp = 200,
    PassiveSkillState_ExtraMoney = 201,
};

// Adds the amount to the figures that one of the kinds 1 to 14 names; any other kind adds nothing.
void addPassiveState(BattleData& figures, PassiveSkillState kind, BattleData::Stat amount);

}  // namespace Tarnhold
