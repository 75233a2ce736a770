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
    // A frame has more time while the game waits for its files.
    void setInterval(double seconds) { interval_ = seconds; }

    void begin();
    void finish(const char* step);  // it began where the one before it has ended
    void end();
    void tell(const char* work, double milliseconds);  // a part of the present step that may need a name

private:
    bool watching_ = false;
    double interval_ = 1.0 / 30, available_ = 0;  // seconds; when it changes in a frame, the longer counts
    double frameBegan_ = 0, stepBegan_ = 0;
    XString steps_;  // those worth telling
};

SlowFrames& slowFrames();

}  // namespace engine
