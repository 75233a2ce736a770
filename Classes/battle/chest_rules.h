// How many of the chests after a stage the hero may open, and what the next one costs. The server asks here,
// too.
#pragma once

namespace Tarnhold {

class BattleStageDLevelAttribute;

struct PaidChests {
    int more = 0;              // beyond the first
    int gold = 0, copper = 0;  // for the next one, both together
};

PaidChests paidChestsOf(const BattleStageDLevelAttribute& level, int vipLevel, unsigned opened);
unsigned moreFreeChests(const BattleStageDLevelAttribute& level, int heroLevel);

}  // namespace Tarnhold
