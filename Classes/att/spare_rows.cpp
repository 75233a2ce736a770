// Cells that hold lists.
#include "Classes/att/spare_rows.h"

namespace Tarnhold {

bool NewbieConfigAtt::FromCSV(Cells line) {
    XString list;
    bool whole = readCells(line, key, list);
    values = piecesOf(list, ";");
    return whole;
}

bool GuildLotteryAtt::FromCSV(Cells line) {
    std::array<XString, 9> cells;
    if (!readCells(line, id, cells)) return false;
    // With "5;3" in cell 0, entries[0].second becomes 5 and entries[1].first becomes 3. No cell
    // feeds entries[0].first or entries[9].second, so both keep their earlier value.
    for (size_t i = 0; i < cells.size(); ++i)
        if (auto numbers = piecesOf(cells[i], ";"); numbers.size() >= 2)
            readCells(numbers, entries[i].second, entries[i + 1].first);
    return true;
}

}  // namespace Tarnhold
