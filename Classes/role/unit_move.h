// How units walk on a map.
#pragma once

#include <array>

namespace Tarnhold {

class UnitMove {
public:
    // Points a second, by profession. The configuration sets all but the first.
    static inline std::array<int, 4> sn_Speed{450, 450, 450, 450};
};

}  // namespace Tarnhold
