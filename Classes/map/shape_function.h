// Helpers of maps and figures.
#pragma once

#include <chrono>
#include <cstdint>

namespace Tarnhold::ShapeFunction {

// The time of day in milliseconds.
inline int64_t GetTime() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

}  // namespace Tarnhold::ShapeFunction
