// Takes the time of a frame's steps.
#include "engine/slow_frames.h"

#include "foundation/log.h"

namespace engine {

namespace {

constexpr double kSlow = 33, kWorthTelling = 3;  // milliseconds

double millisecondsSince(std::chrono::steady_clock::time_point start) {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

SlowFrames& slowFrames() {
    static SlowFrames instance;
    return instance;
}

void SlowFrames::begin() {
    if (!watching_) return;
    steps_.Empty();
    frameBegan_ = stepBegan_ = Clock::now();
}

void SlowFrames::finish(const char* step) {
    if (!watching_) return;
    const double time = millisecondsSince(stepBegan_);
    stepBegan_ = Clock::now();
    if (time < kWorthTelling) return;
    XString part;
    part.Format(", %s %.0f", step, time);
    steps_ += part;
}

void SlowFrames::end() {
    if (!watching_) return;
    if (const double time = millisecondsSince(frameBegan_); time > kSlow)
        logLine("slow frame: %.0f ms%s", time, steps_.c_str());
}

}  // namespace engine
