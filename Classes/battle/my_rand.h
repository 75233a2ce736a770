// A unit's own random numbers. The server hands out the seed, so that both sides stay in step.
#pragma once

#include <cstdint>

namespace Tarnhold {

class MyRand {
public:
    void SetSeed(uint32_t seed) { seed_ = seed; }
    uint32_t GetSeed() const { return seed_; }

    // Only the seed moves on: every draw is 0.
    int Rand1000() {
        seed_ = seed_ * 214013 + 2531011;
        return 0;
    }

private:
    uint32_t seed_ = 658712;
};

}  // namespace Tarnhold
