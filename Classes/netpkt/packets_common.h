// What messages of several features carry: items and a fighter's figures.
#pragma once

#include "Classes/att/battle_data.h"
#include "Classes/netpkt/packet.h"

namespace Tarnhold {

// An item in a wallet.
struct GoodsNetDefine {
    uint32_t itemId = 0;
    uint32_t slot = 0;
    uint32_t stackOrDurability = 0;
    XString xml;

    void fields(auto& w) { w.uvar(itemId).uvar(slot).uvar(stackOrDurability).text(xml); }
};

// So many of an item, as an award.
struct ItemCount {
    uint32_t itemId = 0, count = 0;

    void fields(auto& w) { w.u32(itemId).u32(count); }
};

// Of each stat only the value travels, not its per-mille bonus.
void wireStats(auto& w, BattleData& stats) {
    for (auto& stat : stats.values) {
        w.uvar(stat.x);
    }
}

// A player's combat value by its sources: role, equipment, pets, fashion, famous persons, passive skills and
// guild skills.
using CombatValues = std::array<uint32_t, 7>;

}  // namespace Tarnhold
