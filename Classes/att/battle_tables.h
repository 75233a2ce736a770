// The tables of all battles: what hits, potions, revivals and boxes do or cost, and how states are shown.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

// However good the defence, a hit does leastDamage + attack * leastShare. Between players, what gets through
// the defence is scaled by duelShare.
struct JJCHeatRate {
    float leastShare = 0;
    float leastDamage = 0;
    float duelShare = 0;

    bool Serialize(const XString& item) { return readPieces(item, leastShare, leastDamage, duelShare); }
};

// The first four boxes that are paid for after a battle, in per cent of the stage's price.
struct ActivityOpenBoxCost {
    std::array<int, 4> percent = {};

    bool Serialize(const XString& item) { return readPieces(item, percent); }
};

// How a state of the hero or of a fighter is shown.
struct BuffStateShowAttribute {
    int id = 0;
    XString title;
    XString description;
    XString icon;
    XString effect;  // played on the figure while the state lasts

    bool FromCSV(Cells line) { return readCells(line, id, title, description, icon, effect); }
};

struct BattleTables {
    std::vector<JJCHeatRate> JJCHitList;  // only the first counts
    std::vector<int> ReviveCost;          // a price; revivals in this battle
    std::vector<int> HpRegainList;        // a price; potions used in this battle
    std::vector<int> HpRegainItem;        // only the first counts
    std::vector<int> HpMpRegain;
    std::vector<int> ChestCost;
    std::vector<ActivityOpenBoxCost> openBoxCosts;  // kind of battle
    std::unordered_map<unsigned, BuffStateShowAttribute> buffStates;
};

const BattleTables& battleTables();  // all empty until everything is loaded

// What a hero has brought of this item he drinks first: a potion costs him nothing then. 0 without one.
inline unsigned tonic() {
    const std::vector<int>& items = battleTables().HpRegainItem;
    return items.empty() ? 0 : unsigned(items.front());
}

}  // namespace Tarnhold
