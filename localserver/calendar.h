// The days by which the server's daily counts begin anew.
#pragma once

#include "Classes/common/device_clock.h"

namespace localserver {

constexpr int kSecondsEachDay = 24 * 3600;

inline int32_t dayNow() {  // since 1970
    return int32_t(Tarnhold::secondsNow() / kSecondsEachDay);
}

}  // namespace localserver
