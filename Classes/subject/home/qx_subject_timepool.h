// The countdowns that the server has set: crops, the pet house's gift, the goddesses' gathering. They run by
// the device's clock, and stay after their end until the server takes them away.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

enum TimePoolClassify : int32_t {
    TimePool_Fixed = 0,  // never replaced while it is held
    TimePool_PetGift = 1,
    TimePool_FirstField = 2,  // plus the index of one of the farm's six fields
    TimePool_OwnGoddess = 11,
    TimePool_GuestGoddess = 12,
};

struct TimePool_TimerUnit {
    TimePoolClassify e = TimePool_Fixed;
    int64_t time = 0;  // its end, in seconds since 1970
    bool Synch = false;
    int32_t LastSecs = 0;  // its whole length
    bool Loop = false;

    void fields(XmlFields& x);
};

class QXTimePoolSubject : public NamedSubject<QXTimePoolSubject> {
public:
    static constexpr char kName[] = "TimePool";

    int SerializeXml(XmlNode& node, int load, int flags) override;

    void AddTimer(TimePoolClassify kind, int seconds, bool synch = false, bool loop = false);
    void DelTimer(TimePoolClassify kind);
    void OnServerSynch(TimePoolClassify kind, int seconds);  // 0 takes it away

    bool HasTimer(TimePoolClassify kind) const { return find(kind) != timers_.end(); }
    int GetTimerLastSecs(TimePoolClassify kind) const;    // those left: 0 without it, negative after its end
    int GetTimerPassedSecs(TimePoolClassify kind) const;  // -1 without it

    // To its end, for gold.
    bool TestSpeedUp(TimePoolClassify kind) const;
    bool SpeedUp(TimePoolClassify kind);

    // A timer that was set has the first of the two, one that was taken away the second.
    Tovic::MultDelegate<void(TimePoolClassify, int length, int formerLength)> event;
    int32_t bitClient = 0;

private:
    using Timers = std::vector<TimePool_TimerUnit>;

    Timers::const_iterator find(TimePoolClassify kind) const;

    Timers timers_;
};

}  // namespace Tarnhold
