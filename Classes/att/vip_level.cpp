/*
 * Finds a player's VIP level as the one just before the first that costs more than the gold
 * bought.
 */
#include "Classes/att/vip_level.h"

#include <algorithm>

#include "Classes/att/vip_tables.h"

namespace Tarnhold {

int vipLevelFor(int64_t goldBought) {
    const auto& levels = vipTables().vipLevels;
    const auto tooDear =
        std::ranges::find_if(levels, [&](const auto& level) { return level.rechargeNeeded > goldBought; });
    // With needs of 0, 60 and 300, 100 gold stops at index 2 and gives level 1. If nothing is too
    // dear the last level results; an empty table gives 0.
    return int(std::max<ptrdiff_t>(tooDear - levels.begin() - 1, 0));
}

}  // namespace Tarnhold
