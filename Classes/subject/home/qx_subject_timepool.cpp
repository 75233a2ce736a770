// The server's countdowns.
#include "Classes/subject/home/qx_subject_timepool.h"

#include <algorithm>

#include "Classes/common/device_clock.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

// The two clocks differ, so the end travels as the seconds that are left.
void TimePool_TimerUnit::fields(XmlFields& x) {
    int64_t left = secondsUntil(time);
    x("e", e)("Synch", Synch)("LastSecs", LastSecs)("Loop", Loop)("time", left);
    if (x.reads) time = secondsFromNow(left);
}

int QXTimePoolSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    if (load) {
        timers_.clear();
        x.children("t", timers_);
    }
    x("bitClient", bitClient);
    return 1;
}

QXTimePoolSubject::Timers::const_iterator QXTimePoolSubject::find(TimePoolClassify kind) const {
    return std::ranges::find(timers_, kind, &TimePool_TimerUnit::e);
}

void QXTimePoolSubject::AddTimer(TimePoolClassify kind, int seconds, bool synch, bool loop) {
    if (auto held = find(kind); held != timers_.end()) {
        if (kind == TimePool_Fixed) return;
        timers_.erase(held);
    }
    timers_.push_back({kind, secondsFromNow(seconds), synch, seconds, loop});
    event(kind, seconds, 0);
}

void QXTimePoolSubject::DelTimer(TimePoolClassify kind) {
    auto timer = find(kind);
    if (timer == timers_.end()) return;
    const int length = timer->LastSecs;
    timers_.erase(timer);
    event(kind, 0, length);
}

void QXTimePoolSubject::OnServerSynch(TimePoolClassify kind, int seconds) {
    seconds != 0 ? AddTimer(kind, seconds) : DelTimer(kind);
}

int QXTimePoolSubject::GetTimerLastSecs(TimePoolClassify kind) const {
    auto timer = find(kind);
    return timer == timers_.end() ? 0 : int(secondsUntil(timer->time));
}

int QXTimePoolSubject::GetTimerPassedSecs(TimePoolClassify kind) const {
    auto timer = find(kind);
    if (timer == timers_.end()) return -1;
    const int64_t left = secondsUntil(timer->time);
    return left > 0 && left <= timer->LastSecs ? int(timer->LastSecs - left) : timer->LastSecs;
}

bool QXTimePoolSubject::TestSpeedUp(TimePoolClassify kind) const {
    if (kind == TimePool_Fixed || kind == TimePool_PetGift) return false;
    const int left = GetTimerLastSecs(kind);
    if (left < 1) return refuse("你不需要加速");
    return owner_->testPay(Money_Gold, left / 60 + 1);
}

bool QXTimePoolSubject::SpeedUp(TimePoolClassify kind) {
    return TestSpeedUp(kind) && sendRequest(kSpeedUpTimer(kind));
}

}  // namespace Tarnhold
