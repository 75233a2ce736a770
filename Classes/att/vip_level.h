// The VIP level follows from the gold that a player has ever bought.
#pragma once

#include <algorithm>
#include <cstdint>

namespace Tarnhold {

int vipLevelFor(int64_t goldBought);

// A server may claim more than a dialog can count with.
inline int shownGold(uint32_t goldBought) {
    return int(std::min<uint32_t>(goldBought, INT32_MAX));
}

}  // namespace Tarnhold
