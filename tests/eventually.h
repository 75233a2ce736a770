// Waiting for other threads, however slow the machine is.
#pragma once

#include <chrono>
#include <thread>

// Asks until the answer is yes; false after a minute of pauses. They grow with the time that it takes.
[[nodiscard]] bool eventually(auto&& condition,
                              std::chrono::nanoseconds longestPause = std::chrono::milliseconds(20)) {
    using namespace std::chrono;
    for (nanoseconds waited = 0s, pause; !condition(); waited += pause) {
        if (waited > 1min) return false;
        pause = std::min<nanoseconds>(500us + waited / 3, longestPause);
        std::this_thread::sleep_for(pause);
    }
    return true;
}
