// What a hit costs, and how often one is critical. The server reckons the same.
#pragma once

namespace Tarnhold {

class SkillAttribute;

int damageOfHit(const SkillAttribute& skill, int attack, int defence, bool pvp);  // at least 1
int criticalChance(int critical);                                                 // per mille

}  // namespace Tarnhold
