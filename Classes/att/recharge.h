// What an amount of real money brings that buys no offer of the server's list.
#pragma once

namespace Tarnhold {

constexpr int kGoldForOneYuan = 10;

constexpr int firstRechargeBonus(int gold) {
    return gold / 2;
}

}  // namespace Tarnhold
