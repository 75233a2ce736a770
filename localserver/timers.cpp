// The hero's countdowns, in his file and for the client.
#include "localserver/timers.h"

#include <algorithm>

#include "Classes/subject/home/qx_subject_timepool.h"
#include "localserver/calendar.h"
#include "localserver/subjects.h"

namespace localserver {

using namespace Tarnhold;

void Timers::Timer::fields(XmlFields& x) {
    x("Kind", kind)("Length", length)("End", end);
}

void Timers::set(int kind, int seconds) {
    std::erase_if(running, [&](const Timer& timer) { return timer.kind == kind; });
    if (seconds != 0) running.push_back({kind, seconds, secondsFromNow(seconds)});
}

int Timers::secondsLeft(int kind) const {
    auto timer = std::ranges::find(running, kind, &Timer::kind);
    return timer == running.end() ? 0 : std::max(int(secondsUntil(timer->end)), 0);
}

bool Timers::hasEnded(int kind) const {
    return std::ranges::find(running, kind, &Timer::kind) != running.end() && secondsLeft(kind) == 0;
}

int Timers::secondsToNextEnd() {
    int next = 0;
    for (Timer& timer : running) {
        const int left = secondsTo(timer.end, timer.length);
        if (left > 0 && (next == 0 || left < next)) next = left;
    }
    return next;
}

void writeTimePool(Hero& hero, XmlFields& x) {
    std::vector<TimePool_TimerUnit> timers;
    for (const Timers::Timer& timer : hero.timers.running) {
        timers.push_back({.e = TimePoolClassify(timer.kind), .time = timer.end, .LastSecs = timer.length});
    }
    x.children("t", timers);
}

}  // namespace localserver
