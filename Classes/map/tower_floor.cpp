// The rooms of a tower's floor and their text form.
#include "Classes/map/tower_floor.h"

#include "Classes/map/action_shape.h"
#include "Classes/unit/qx_populace_unit.h"

namespace Tarnhold {

int QXSamsaraTower::Init(const SceneWithRole::ById<QXPopulaceUnit>& npcs, int x, int y) {
    auto index = [](int points, int count) { return std::clamp(points / kCellSize, 0, count - 1); };
    currentColumn = index(x, kColumns);
    currentRow = index(y, kRows);
    for (auto& [id, npc] : npcs) {
        if (const ActionShape* figure = npc->GetActionShape())
            cells[index(int(figure->Location.x), kColumns)][index(int(figure->Location.y), kRows)].npc = npc;
    }
    return 1;
}

XString QXSamsaraTower::StateToString() const {
    XString text;
    for (auto& column : cells) {
        unsigned bits = 0;
        for (int row = 0; row < kRows; ++row)
            bits |= unsigned(column[row].state & 3) << 2 * row;
        char group[16];
        snprintf(group, sizeof group, "%4.4x,", bits);
        text += group;
    }
    return text;
}

void QXSamsaraTower::StateFromString(const char* text) {
    for (auto& column : cells) {
        if (!text || !*text) return;
        char* end = nullptr;
        const unsigned long bits = strtoul(text, &end, 16);
        for (int row = 0; row < kRows; ++row)
            column[row].state = int32_t(bits >> 2 * row & 3);
        text = *end ? end + 1 : end;
    }
}

void QXSamsaraTower::Reset() {
    for (auto& column : cells) {
        for (Cell& cell : column)
            cell.state = cell.state != 0;
    }
}

int QXSamsaraTower::GetMoveableDirection(int column, int row) const {
    column = std::clamp(column, 0, kColumns - 1);
    row = std::clamp(row, 0, kRows - 1);
    auto ifOpen = [this](int x, int y, Direction direction) {
        return x >= 0 && x < kColumns && y >= 0 && y < kRows && cells[x][y].state ? direction : 0;
    };
    return ifOpen(column, row + 1, kUp) | ifOpen(column, row - 1, kDown) | ifOpen(column - 1, row, kLeft) |
           ifOpen(column + 1, row, kRight);
}

}  // namespace Tarnhold
