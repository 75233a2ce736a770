// Takes the time of a frame's steps.
#include "engine/slow_frames.h"

#include <algorithm>
#include <ctime>
#include <utility>

#include "foundation/log.h"

namespace engine {

namespace {

constexpr double kSlow = 8, kWorthTelling = 1;  // milliseconds

}  // namespace

double processorTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

SlowFrames& slowFrames() {
    static SlowFrames instance;
    return instance;
}

void SlowFrames::begin() {
    if (!watching_) return;
    steps_.Empty();
    frameBegan_ = stepBegan_ = processorTime();
    available_ = interval_;
}

void SlowFrames::finish(const char* step) {
    if (!watching_) return;
    const double now = processorTime();
    tell(step, now - std::exchange(stepBegan_, now));
}

void SlowFrames::tell(const char* work, double time) {
    if (!watching_ || time < kWorthTelling) return;
    XString part;
    part.Format(", %s %.0f", work, time);
    steps_ += part;
}

void SlowFrames::end() {
    if (!watching_) return;
    const double time = processorTime() - frameBegan_, available = std::max(available_, interval_) * 1000;
    if (time > kSlow) logLine("slow frame: %.0f ms of %.0f%s", time, available, steps_.c_str());
}

}  // namespace engine
