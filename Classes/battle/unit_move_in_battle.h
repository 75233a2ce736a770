// Moves one unit over the battle map.
#pragma once

#include "engine/values.h"

namespace Tarnhold {

class QXBattleUnit;

class UnitMoveInBattle {
public:
    explicit UnitMoveInBattle(QXBattleUnit& unit) : unit_(unit) {}

    void update(float dt);
    void Stop();

    void UpdateCellPos(engine::Point point);
    void UpdateCameraPos();
    // Ground that the unit can reach, at most so many cells to the left of the start (below 0: to the right).
    bool FindValidPosInDirection(engine::Point start, int cells, engine::Point& out) const;

private:
    QXBattleUnit& unit_;
};

}  // namespace Tarnhold
