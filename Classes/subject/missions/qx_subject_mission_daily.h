// What the hero has done today, as the server counts it, and the daily missions' awards that he has taken.
#pragma once

#include <set>

#include "Classes/subject/qx_subject.h"
#include "foundation/delegate.h"

namespace Tarnhold {

struct NetPacket_IntInt;
struct NetPacket_MissionDaily_Award;
struct NetPacket_MissionDaily_FlushAll;

// What the server counts of the hero's day. Missions may name more of them, up to 24. Some are of places that
// have not opened yet.
enum DailyCounter : int {
    DailyCounter_Farm1 = 1,
    DailyCounter_Farm2 = 2,
    DailyCounter_Farm3 = 3,
    DailyCounter_Farm4 = 4,
    DailyCounter_Kitchen1 = 5,
    DailyCounter_Graveyard = 6,
    DailyCounter_Arena = 7,
    DailyCounter_Stamina = 12,  // purchases of it
    DailyCounter_Hometown = 13,
    DailyCounter_Mine = 15,
    DailyCounter_TreasureShop = 16,  // purchases there
    DailyCounter_Guild = 17,
    DailyCounter_Prayers = 18,    // for the guild
    DailyCounter_Donations = 19,  // to its skills
    DailyCounter_WorldBoss = 20,
    DailyCounter_Forge = 21,
    DailyCounter_Kitchen2 = 22,
    DailyCounter_EarthSoul = 23,
    DailyCounter_LifeSoul = 24,
};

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
