// The attributes of professions and companions.
#include "Classes/att/hero_attribute.h"

namespace Tarnhold {

// Binds professions and companions to their XML. Both methods run the battle fields and the shared
// hero stats first and then add their own, and each serves reading and writing alike, with
// `x.reads` telling which.
void HeroAttribute::fields(XmlFields& x) {
    BattleAttribute::fields(x);
    heroStatFields(x);
    x("Money", money)("Gold", gold)("Scene", scene)("Location", location);
    x("Backpack", backpack)("Goods", goods);
    x("ProfessionSexDesc", professionDescription)("ProfessionSexIcon", professionIcon);
    x("ProfessionSexImage", professionImage)("Interval", comboInterval);

    // When writing, the `contains` test skips kinds without an entry; `[]` alone would insert
    // empty ones into the record being written.
    auto learnable = [&](const char* name, SkillClassify kind) {
        if (x.reads || learnableSkills.contains(kind)) x(name, learnableSkills[kind]);
    };
    learnable("LearnActive", SkillClassify_Active);
    learnable("LearnPassive", SkillClassify_Passive);
    learnable("LearnXP", SkillClassify_XP);
    learnable("LearnFamous", SkillClassify_Famous);
}

void BuddyAttribute::fields(XmlFields& x) {
    BattleAttribute::fields(x);
    heroStatFields(x);
    x("Cost", cost)("Quality", quality)("Vip", requiredVip);
    x("Lv", level);  // replaces "Level", even when it is missing
    x("Goods", goods)("RefPopulace", populace)("CompleteMission", requiredMissions);
}

}  // namespace Tarnhold
