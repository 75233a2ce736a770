// Stamina can be bought and eaten ahead of the day, up to here.
#pragma once

#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

inline unsigned mostStamina(const QXHeroUnit& hero) {
    constexpr unsigned kAheadOfTheDay = 10'000;
    return unsigned(hero.get_MaxStamina()) + kAheadOfTheDay;
}

}  // namespace Tarnhold
