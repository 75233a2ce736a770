// What the hero has done today, as the server counts it, and the daily missions' awards that he has taken.
#pragma once

#include <set>

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

struct NetPacket_IntInt;
struct NetPacket_MissionDaily_Award;
struct NetPacket_MissionDaily_FlushAll;

class QXMissionDailySubject : public NamedSubject<QXMissionDailySubject> {
public:
    static constexpr char kName[] = "MissionDaily";
    enum Event { CountersChanged, ClaimsChanged };

    int SerializeXml(XmlNode&, int, int) override { return 1; }  // it all comes when it is asked for

    void QueryFlushAll();
    void FlushAll(const NetPacket_MissionDaily_FlushAll& message);
    void FlushSingle(const NetPacket_IntInt& message);
    void FlushAward(const NetPacket_MissionDaily_Award& message);

    // A mission is named by the ID of its MissionDailyAttribute.
    bool CanAward(int mission) const;  // its conditions are met; he may have taken the award already
    bool QueryAward(int mission);
    int GetAwardNum(int mission) const;

    std::array<int32_t, 25> dailyCounters{};
    std::set<int32_t> claimedAwards;
    Tovic::MultDelegate<void(QXMissionDailySubject*, int event)> event;
};

}  // namespace Tarnhold
