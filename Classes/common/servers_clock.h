// The server's clock, of which the game hears at a login and at midnight.
#pragma once

#include "Classes/common/device_clock.h"

namespace Tarnhold {

inline int64_t serverIsAhead = 0;  // of the device's clock, in seconds

inline int64_t serversTime() {
    return secondsFromNow(serverIsAhead);
}

// Not every server tells the moment.
inline void hearOfLogin(int64_t moment) {
    serverIsAhead = moment ? secondsUntil(moment) : 0;
}

// It has just passed. The news may be late, but not early.
inline void hearOfMidnight() {
    const int64_t time = serversTime(), day = serverDay(int64_t(uint64_t(time) + kSecondsEachDay / 2));
    if (day > serverDay(time)) serverIsAhead = secondsUntil(day * kSecondsEachDay - 8 * 3600);
}

}  // namespace Tarnhold
