// Draws one unit's skills, its wounds and its death.
#pragma once

namespace Tarnhold {

class UnitSkillInBattle {
public:
    void ShowSingleDamage(int value, bool critical, float delay, bool toLeft,
                          int effect);  // above 0: healing
    void ShowDead();
};

}  // namespace Tarnhold
