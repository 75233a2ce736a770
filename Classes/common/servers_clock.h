// The server's clock, of which the game hears at a login and at midnight.
#pragma once

#include "Classes/common/device_clock.h"

namespace Tarnhold {

constexpr int kFewMinutes = 600, kHalfADay = kSecondsEachDay / 2;

inline int64_t serverIsAhead = 0;                 // of the device's clock, in seconds
inline int mayBeSlow = kHalfADay, mayBeFast = 0;  // what is taken for the server's time

inline int64_t serversTime() {
    return secondsFromNow(serverIsAhead);
}

// Not every server tells the moment. Some tell when he was here the last time, or the device is fast.
inline void hearOfLogin(int64_t moment) {
    const int64_t ahead = secondsUntil(moment);
    const bool isTold = ahead >= -kFewMinutes;
    serverIsAhead = isTold ? ahead : 0;
    mayBeSlow = isTold ? kFewMinutes : kHalfADay;
    mayBeFast = isTold || moment == 0 ? 0 : kHalfADay;
}

// It has just passed. The news may be late, but not early. Whether it is news to the clock, too.
inline bool hearOfMidnight() {
    const int64_t time = serversTime(), day = serverDay(int64_t(uint64_t(time) + uint64_t(mayBeSlow)));
    const int64_t midnight = day * kSecondsEachDay - 8 * 3600;
    const auto late = int64_t(uint64_t(time) - uint64_t(midnight));
    const bool isNews = late < 0 || (late > kFewMinutes && late < mayBeFast);
    if (isNews) serverIsAhead = secondsUntil(midnight);
    return isNews;
}

}  // namespace Tarnhold
