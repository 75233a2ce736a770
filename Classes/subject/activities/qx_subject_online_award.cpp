// The next award for being in the game.
#include "Classes/subject/activities/qx_subject_online_award.h"

#include <climits>

#include "Classes/att/activity_tables.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

int QXOnlineAwardSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("LT", onlineMark)("NA", nextAward)("CD", countdown);
    return 1;
}

const OnlineAwardAttribute* QXOnlineAwardSubject::get_NextAward() const {
    return owner_ ? rowOrNothing(activityTables().onlineAwards, nextAward) : nullptr;
}

int QXOnlineAwardSubject::get_NextAwardCountdown() const {
    const OnlineAwardAttribute* award = get_NextAward();
    if (!award) return INT_MAX;
    const uint32_t online =
        uint32_t(owner_->totalOnline) + uint32_t(secondsNow()) - uint32_t(owner_->lastOnline);
    return int(uint32_t(onlineMark) + uint32_t(award->seconds) - online);
}

bool QXOnlineAwardSubject::NextOnlineAward() {
    return sendRequest(kTakeOnlineAward());
}

void QXOnlineAwardSubject::SynchInfo() {
    sendUntilAnswered(kAskForOnlineAward());
}

}  // namespace Tarnhold
