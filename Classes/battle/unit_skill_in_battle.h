// Draws one unit's skills, its wounds and its death.
#pragma once

namespace engine {
class Node;
}

namespace Tarnhold {

class QXBattleUnit;

class UnitSkillInBattle {
public:
    explicit UnitSkillInBattle(QXBattleUnit& unit) : unit_(unit) {}

    // A value above 0 is healing.
    void ShowSingleDamage(int value, bool critical, float delay, bool toLeft, int effect);
    // One blow as several numbers, each with its own critical bit.
    void ShowDamages(int value, int criticalBits, unsigned count, unsigned totalMs, bool toLeft, int effect);
    // For that long, on the unit or on the map. Mode 0 is in front of the figure, 1 behind it, 2 under
    // everything and 3 over everything.
    void ShowEffect(engine::Node* node, bool attached, unsigned ms, int mode);
    void ShowDead();

private:
    QXBattleUnit& unit_;
};

}  // namespace Tarnhold
