// Waiting for other threads, however slow the machine is.
#pragma once

#include <chrono>
#include <thread>

// Asks until the answer is yes; false after a minute.
[[nodiscard]] bool eventually(auto&& condition) {
    using namespace std::chrono;
    for (const auto end = steady_clock::now() + 1min; !condition(); std::this_thread::sleep_for(200us)) {
        if (steady_clock::now() > end) return false;
    }
    return true;
}
