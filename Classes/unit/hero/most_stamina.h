// Stamina can be bought and eaten ahead of the day, up to here.
#pragma once

#include "Classes/unit/hero/hero_values.h"

namespace Tarnhold {

inline unsigned mostStamina(const HeroValues& hero) {
    constexpr unsigned kAheadOfTheDay = 10'000;
    return unsigned(hero.get_MaxStamina()) + kAheadOfTheDay;
}

}  // namespace Tarnhold
