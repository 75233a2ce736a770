// Waiting for other threads, however slow the machine is.
#pragma once

#include <chrono>
#include <thread>

// Asks until the answer is yes; false after a minute. The longer it takes, the rarer it asks.
[[nodiscard]] bool eventually(auto&& condition,
                              std::chrono::nanoseconds longestPause = std::chrono::milliseconds(5)) {
    using namespace std::chrono;
    const auto start = steady_clock::now();
    while (!condition()) {
        const auto waited = steady_clock::now() - start;
        if (waited > 1min) return false;
        std::this_thread::sleep_for(std::min<nanoseconds>(100us + waited / 8, longestPause));
    }
    return true;
}
