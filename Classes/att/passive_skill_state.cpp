// Which combat figures a passive state changes.
#include "Classes/att/passive_skill_state.h"

namespace Tarnhold {

// Collects the change in a fresh BattleData by scanning a table of kind and figure pairs, then
// adds it to the caller's figures in one sum. A kind without a row matches nothing: a Lowers value
// such as 103 is not turned into a subtraction here.
void addPassiveState(BattleData& figures, PassiveSkillState kind, BattleData::Stat amount) {
    using enum BattleDataExClassify;
    static constexpr std::pair<PassiveSkillState, BattleDataExClassify> kChanges[] = {
        {PassiveSkillState_PhysicDamage, PhysicDamage},
        {PassiveSkillState_PhysicDefence, PhysicDefence},
        {PassiveSkillState_MagicDamage, MagicDamage},
        {PassiveSkillState_MagicDefence, MagicDefence},
        {PassiveSkillState_MaxLife, MaxLife},
        {PassiveSkillState_MaxMana, MaxMana},
        {PassiveSkillState_Critical, Critical},
        {PassiveSkillState_Stiff, Stiff},
        {PassiveSkillState_Strength, Strenth},
        {PassiveSkillState_Dexterity, Dexterity},
        {PassiveSkillState_Intelligence, Intelligence},
        {PassiveSkillState_HeroStats, Strenth},
        {PassiveSkillState_HeroStats, Dexterity},
        {PassiveSkillState_HeroStats, Intelligence},
        {PassiveSkillState_Injury, Injury},
    };
    BattleData change;
    for (const auto& [state, stat] : kChanges) {
        // The scan goes on after a match because a kind may have several rows: HeroStats with an
        // amount of 5 sets Strenth, Dexterity and Intelligence to 5 each.
        if (state == kind) change[stat] = amount;
    }
    figures += change;
}

}  // namespace Tarnhold
