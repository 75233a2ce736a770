// A buff that the server has put on a unit, and what all of a unit's buffs add up to.
#pragma once

#include "Classes/att/battle_data.h"

namespace Tarnhold {

class BuffAttribute;
struct SingleBuffEffect;

struct BattleData_Buff {
    static constexpr int kFirstSpecial = 53, kLastSpecial = 55;

    BattleData stats;
    std::array<BattleData::Stat, kLastSpecial - kFirstSpecial + 1> special;
    bool superMan = false;  // blows do it no harm
};

struct QXBattleBuffUnit {
    uint32_t key = 0;  // by which the server's messages name it
    const BuffAttribute* record = nullptr;
    // Both are for the HUD: the effect is always that of one, and it ends when the server says so.
    uint32_t count = 1;
    int64_t endTime = 0;  // by the device's clock; 0 without an end

    bool HasBuff(int classify) const;
    void ChangeBattleData(BattleData_Buff& sum) const;
    static void ChangeSingleBuffData(const SingleBuffEffect& effect, BattleData_Buff& sum);
};

}  // namespace Tarnhold
