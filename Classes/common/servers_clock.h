// The server's clock, of which the game hears at a login and at midnight.
#pragma once

#include "Classes/common/device_clock.h"

namespace Tarnhold {

inline int64_t serverIsAhead = 0;  // of the device's clock, in seconds

// How many seconds that may be slow or fast, by what a login has told.
struct ClockDoubt {
    int slow, fast;
};
constexpr int kFewMinutes = 600, kHalfADay = kSecondsEachDay / 2;
constexpr ClockDoubt kMomentTold{kFewMinutes, 0}, kNothingTold{kHalfADay, 0};
constexpr ClockDoubt kPastTold{kHalfADay, kHalfADay};  // his last visit's moment, or the device is fast
inline ClockDoubt clockDoubt = kNothingTold;

inline int64_t serversTime() {
    return secondsFromNow(serverIsAhead);
}

inline void hearOfLogin(int64_t moment) {
    const int64_t ahead = secondsUntil(moment);
    const bool isPresent = ahead >= -kFewMinutes;
    serverIsAhead = isPresent ? ahead : 0;
    clockDoubt = isPresent ? kMomentTold : moment == 0 ? kNothingTold : kPastTold;
}

// It has just passed: the news may be late, but not early. False when the clock has passed it, too.
inline bool hearOfMidnight() {
    const int64_t time = serversTime();
    const int64_t midnight = beginOfDay(serverDay(int64_t(uint64_t(time) + uint64_t(clockDoubt.slow))));
    const auto late = int64_t(uint64_t(time) - uint64_t(midnight));
    const bool isNews = late < 0 || (late > kFewMinutes && late < clockDoubt.fast);
    if (isNews) serverIsAhead = secondsUntil(midnight);
    return isNews;
}

}  // namespace Tarnhold
