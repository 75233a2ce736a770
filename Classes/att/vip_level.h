// The VIP level follows from the gold that a player has ever bought.
#pragma once

#include <cstdint>

namespace Tarnhold {

int vipLevelFor(int64_t goldBought);

}  // namespace Tarnhold
