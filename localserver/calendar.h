// Countdowns, and the days by which the server's daily counts begin anew.
#pragma once

#include <algorithm>

#include "Classes/common/device_clock.h"

namespace localserver {

// 0 once it has ended. Whatever ends later than it can was begun while the clock was ahead: it begins anew.
inline int secondsTo(int64_t& end, int longest) {
    using namespace Tarnhold;
    if (secondsUntil(end) > longest) end = secondsFromNow(longest);
    return int(std::max<int64_t>(secondsUntil(end), 0));
}

inline int32_t dayNow() {
    return int32_t(Tarnhold::serverDay());
}

inline int64_t secondsToNextDay() {
    using namespace Tarnhold;
    return secondsUntil(beginOfDay(serverDay() + 1));
}

// As a clock on the wall shows it.
inline int64_t nextMidnight() {
    tzset();
    return Tarnhold::secondsFromNow(secondsToNextDay()) - timezone;
}

}  // namespace localserver
