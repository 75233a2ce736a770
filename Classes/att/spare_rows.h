// Rows of tables that the game has no file for at present.
#pragma once

#include "Classes/att/cells.h"

namespace Tarnhold {

struct NewbieConfigAtt {
    XString key;
    std::vector<XString> values;  // joined by ";"

    bool FromCSV(Cells line);
};

struct LifeSoulUpLevAttribute {
    int level = 0;
    int exp = 0;

    bool FromCSV(Cells line) { return readCells(line, level, exp); }
};

struct GuildDescAttribute {
    int id = 0;
    XString text;

    bool FromCSV(Cells line) { return readCells(line, id, text); }
};

// Each of the nine cells "a;b" ends one entry with a and begins the next with b. A cell without both is
// passed over.
struct GuildLotteryAtt {
    int id = 0;
    std::array<std::pair<int, int>, 10> entries = {};

    bool FromCSV(Cells line);
};

// The ranks of hired buddies, of which the game has none.
struct BuddyRankAttribute {};
inline std::vector<BuddyRankAttribute> buddyRanks;

}  // namespace Tarnhold
