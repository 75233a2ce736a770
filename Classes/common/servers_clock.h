// The server's clock, of which the game hears at a login and at midnight.
#pragma once

#include "Classes/common/device_clock.h"

namespace Tarnhold {

inline int64_t serverIsAhead = 0;  // of the device's clock, in seconds
inline bool serversTimeIsTold = false;

inline int64_t serversTime() {
    return secondsFromNow(serverIsAhead);
}

// Not every server tells the moment. Some tell when he was here the last time, and few devices are fast.
inline void hearOfLogin(int64_t moment) {
    constexpr int kMostFast = 600;
    const int64_t ahead = secondsUntil(moment);
    serversTimeIsTold = ahead >= -kMostFast;
    serverIsAhead = serversTimeIsTold ? ahead : 0;
}

// It has just passed. The news may be late, but not early: a clock that was set by the server's is a few
// minutes slow at most.
inline void hearOfMidnight() {
    const int mostSlow = serversTimeIsTold ? 600 : kSecondsEachDay / 2;
    const int64_t time = serversTime(), day = serverDay(int64_t(uint64_t(time) + uint64_t(mostSlow)));
    if (day > serverDay(time)) serverIsAhead = secondsUntil(day * kSecondsEachDay - 8 * 3600);
}

}  // namespace Tarnhold
