// Logs the frames that cost more than a phone has time for, with the steps that did it. The log's other lines
// tell what the game was about.
#pragma once

#include "foundation/xstring.h"

namespace engine {

// What this thread has used of the processor, in milliseconds: other programs hardly show in it.
double processorTime();

class SlowFrames {
public:
    void watch() { watching_ = true; }

    void begin();
    void finish(const char* step);  // it began where the one before it has ended
    void end();

private:
    bool watching_ = false;
    double frameBegan_ = 0, stepBegan_ = 0;
    XString steps_;  // those worth telling
};

SlowFrames& slowFrames();

}  // namespace engine
