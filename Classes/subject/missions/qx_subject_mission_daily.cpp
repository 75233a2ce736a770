// The daily counters follow the server; a daily mission's award depends on them and on the hero's level.
#include "Classes/subject/missions/qx_subject_mission_daily.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_daily_attribute.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

// A hero who has outgrown the table gets its last row; a gap in it gives nothing.
const MissionDailyAwardAttribute* awardsForLevel(int level) {
    const auto& rows = theAtt.table<MissionDailyAwardAttribute>();
    const uint32_t band = level / 10;
    if (const auto* row = rows.find(band)) return row;
    return band > rows.size() ? rows.at(rows.size() - 1) : nullptr;
}

}  // namespace

void QXMissionDailySubject::QueryFlushAll() {
    sendUntilAnswered(kAskForDailyCounters());
}

void QXMissionDailySubject::FlushAll(const NetPacket_MissionDaily_FlushAll& message) {
    std::copy_n(message.counters.begin(), std::min(message.counters.size(), dailyCounters.size()),
                dailyCounters.begin());
    event(this, CountersChanged);
}

void QXMissionDailySubject::FlushSingle(const NetPacket_IntInt& message) {
    if (size_t(message.value) >= dailyCounters.size()) return;
    dailyCounters[message.value] = message.value2;
    event(this, CountersChanged);
}

void QXMissionDailySubject::FlushAward(const NetPacket_MissionDaily_Award& message) {
    claimedAwards = message.taken;
    event(this, ClaimsChanged);
}

bool QXMissionDailySubject::CanAward(int mission) const {
    const auto* record = theAtt.table<MissionDailyAttribute>().find(mission);
    return record && record->isDone(dailyCounters);
}

bool QXMissionDailySubject::QueryAward(int mission) {
    return CanAward(mission) && sendRequest(kTakeDailyAward(mission));
}

int QXMissionDailySubject::GetAwardNum(int mission) const {
    const auto* record = theAtt.table<MissionDailyAttribute>().find(mission);
    if (!record || !owner_ || owner_->get_Level() == 0) return 0;
    const auto* awards = awardsForLevel(owner_->get_Level());
    return awards ? awards->amountFor(*record) : 0;
}

}  // namespace Tarnhold
