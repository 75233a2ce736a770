// A subject's "CD" holds the moment of its end after a load, but the seconds that are left after a message.
#pragma once

#include "Classes/att/xml_fields.h"
#include "Classes/common/device_clock.h"

namespace Tarnhold {

inline void cooldownField(XmlFields& x, int64_t& cooldown) {
    x("CD", cooldown);
    if (x.reads && cooldown != 0) cooldown = secondsFromNow(cooldown);
}

// Of either kind; 0 or less when it is over.
inline int64_t cooldownLeft(int64_t cooldown) {
    constexpr int64_t kLongerThanAnyWait = 1'000'000'000;
    return cooldown > kLongerThanAnyWait ? secondsUntil(cooldown) : cooldown;
}

}  // namespace Tarnhold
