// Draws one unit's skills, its wounds and its death.
#pragma once

namespace Tarnhold {

class UnitSkillInBattle {
public:
    void ShowDead();
};

}  // namespace Tarnhold
