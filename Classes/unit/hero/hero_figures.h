// The hero's combat figures, added up from all that he has, and the one number that says what they are worth.
#pragma once

#include <array>

#include "Classes/att/battle_data.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class QXHeroUnit;
enum FashionClassify : uint32_t;

class HeroFigures {
public:
    explicit HeroFigures(QXHeroUnit& hero) : hero_(hero) {}

    void FlushBD();  // adds up his own, which stand in `battleData` unless he fights with borrowed ones

    static int CombatValueOf(const BattleData& figures);
    static void addDerivedStats(BattleData& figures);  // what follows from its three attributes

    int CombatValue_TotalValue() const;
    int CombatValue_RoleValue() const;
    int CombatValue_EquipValue() const;
    int CombatValue_FashionValue() const;
    int CombatValue_FamousValue() const;
    int CombatValue_GuildSkillValue() const;
    int CombatValue_PassiveSkillsValue() const;  // with the guild's skills

    // As FlushBD last kept them: role, equipment, pet, fashion, famous persons, passive and guild skills.
    const std::array<uint32_t, 7>& get_CombatValues() const { return combatValues_; }
    int GetWarPotential() const;  // their sum

    void GuildHelp() { guildHelp = true; }
    // A member's figures and combat values stand in for his own in one fight.
    void GuildHelp(const BattleData& helper, const std::array<uint32_t, 7>& values);
    void EndGuildHelp();
    void UpdataGuildCombat() { FlushBD(); }

    bool guildHelp = false;    // he fights a stage with the help of his guild
    BattleData subjectShares;  // of all his subjects
    Tovic::MultDelegate<void(FashionClassify, int)> fashionEvent;  // whenever his figures were added up

private:
    QXHeroUnit& hero_;
    std::array<uint32_t, 7> combatValues_{};
    BattleData borrowed_;
};

// The worth of a piece for a hero with these figures, and of the figures themselves.
int CombatValue_GoodsValue(bool magic, const BattleData& base, const BattleData& goods);
int CombatValue_RoleValue(bool magic, const BattleData& figures);

}  // namespace Tarnhold
