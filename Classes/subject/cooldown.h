// The server tells a cooldown as the seconds that are left. What is kept is the moment of its end, so that it
// runs on whether or not a screen shows it.
#pragma once

#include <algorithm>

#include "Classes/att/xml_fields.h"
#include "Classes/common/device_clock.h"

namespace Tarnhold {

inline int64_t cooldownEnd(int64_t secondsLeft) {
    return secondsLeft > 0 ? secondsFromNow(secondsLeft) : 0;
}

inline int64_t cooldownLeft(int64_t end) {
    return end != 0 ? std::max<int64_t>(secondsUntil(end), 0) : 0;
}

inline void cooldownField(XmlFields& x, int64_t& end) {
    int64_t left = cooldownLeft(end);
    x("CD", left);
    if (x.reads) end = cooldownEnd(left);
}

}  // namespace Tarnhold
