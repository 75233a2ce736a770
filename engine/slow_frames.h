// Logs the frames that take longer than a player forgives, with the steps that did it. The log's other lines
// tell what the game was about.
#pragma once

#include <chrono>

#include "foundation/xstring.h"

namespace engine {

class SlowFrames {
public:
    void watch() { watching_ = true; }

    void begin();
    void finish(const char* step);  // it began where the one before it has ended
    void end();

private:
    using Clock = std::chrono::steady_clock;

    bool watching_ = false;
    Clock::time_point frameBegan_, stepBegan_;
    XString steps_;  // those worth telling
};

SlowFrames& slowFrames();

}  // namespace engine
