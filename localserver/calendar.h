// The days by which the server's daily counts begin anew.
#pragma once

#include "Classes/common/device_clock.h"

namespace localserver {

inline int32_t dayNow() {
    return int32_t(Tarnhold::serverDay());
}

inline int64_t secondsToNextDay() {
    using namespace Tarnhold;
    return secondsUntil((serverDay() + 1) * kSecondsEachDay - 8 * 3600);
}

// As a clock on the wall shows it.
inline int64_t nextMidnight() {
    tzset();
    return Tarnhold::secondsFromNow(secondsToNextDay()) - timezone;
}

}  // namespace localserver
