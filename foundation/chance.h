// Whoever starts the game for a player lets chance begin anew. In tests and scripts it is always the same.
#pragma once

#include <cstdlib>
#include <random>

inline void beginChanceAnew() {
    std::random_device random;
    srand48(long(random()));
    srand(random());
}
