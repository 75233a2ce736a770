// The floor of a tower as a grid of rooms, each with a state of two bits and perhaps a resident.
#pragma once

#include "Classes/map/scene_with_role.h"

namespace Tarnhold {

class QXSamsaraTower {
public:
    static constexpr int kColumns = 20, kRows = 8, kCellSize = 96;
    enum Direction : int { kUp = 1, kDown = 2, kLeft = 4, kRight = 8 };

    struct Cell {
        int32_t state = 0;  // 0: closed
        stl::shared_ptr<QXPopulaceUnit> npc;
    };

    int Init(const SceneWithRole::ById<QXPopulaceUnit>& npcs, int x, int y);  // the hero stands at (x, y)
    XString StateToString() const;  // "0039,…": a group for each column, the lowest row in the lowest bits
    void StateFromString(const char* text);
    void Reset();
    int GetMoveableDirection(int column, int row) const;  // the Directions to open neighbours

    int currentColumn = 0, currentRow = 0;
    Cell cells[kColumns][kRows];
};

}  // namespace Tarnhold
