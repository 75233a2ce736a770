// The device's clock, in whole seconds since 1970. While the game runs, it may be set: that neither ends what
// is waited for nor puts it off.
#pragma once

#include <cstdint>
#include <ctime>

namespace Tarnhold {

inline int64_t nanosecondsOf(clockid_t clock) {
    timespec now = {};
    clock_gettime(clock, &now);
    return int64_t(now.tv_sec) * 1'000'000'000 + now.tv_nsec;
}

// As it was at the start, and the time since then, asleep or awake.
inline std::time_t steadyTime(std::time_t*) {
    static const int64_t ahead = nanosecondsOf(CLOCK_REALTIME) - nanosecondsOf(CLOCK_BOOTTIME);
    return std::time_t((ahead + nanosecondsOf(CLOCK_BOOTTIME)) / 1'000'000'000);
}

inline std::time_t (*readClock)(std::time_t*) = steadyTime;

inline int64_t secondsNow() {
    return readClock(nullptr);
}

// The server's numbers may be anything: these two wrap round where they would overflow.
inline int64_t secondsFromNow(int64_t seconds) {
    return int64_t(uint64_t(secondsNow()) + uint64_t(seconds));
}

inline int64_t secondsUntil(int64_t moment) {
    return int64_t(uint64_t(moment) - uint64_t(secondsNow()));
}

// The server's days begin at midnight in UTC+8. Their number grows by one each day.
constexpr int kSecondsEachDay = 24 * 3600, kServersZone = 8 * 3600;

inline int64_t serverDay(int64_t moment = secondsNow()) {
    return int64_t(uint64_t(moment) + kServersZone) / kSecondsEachDay;
}

inline int64_t beginOfDay(int64_t day) {
    return day * kSecondsEachDay - kServersZone;
}

}  // namespace Tarnhold
