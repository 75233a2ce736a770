// The device's clock, in whole seconds since 1970.
#pragma once

#include <cstdint>
#include <ctime>

namespace Tarnhold {

inline int64_t secondsNow() {
    return std::time(nullptr);
}

// The server's numbers may be anything: these two wrap round where they would overflow.
inline int64_t secondsFromNow(int64_t seconds) {
    return int64_t(uint64_t(secondsNow()) + uint64_t(seconds));
}

inline int64_t secondsUntil(int64_t moment) {
    return int64_t(uint64_t(moment) - uint64_t(secondsNow()));
}

}  // namespace Tarnhold
