// The ring around the feet of a player with a VIP level.
#pragma once

namespace Tarnhold {

class QXUnit;

// In place of the one that he has. Level 0 adds none.
void showVipRing(QXUnit& unit, unsigned vipLevel);

}  // namespace Tarnhold
