// The duels are counted by the server, which also begins a new day.
#include "Classes/subject/contests/qx_subject_duels.h"

#include "Classes/att/contest_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

int QXPKActivitySubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("PKNum", duelsToday)("m_nGetReward", rewardTaken);
    return 1;
}

void QXPKActivitySubject::GetInfo() {
    sendUntilAnswered(kAskForDuelState());
}

void QXPKActivitySubject::GetReward() {
    const auto* reward = PKActivityAttribute::ofEachDay();
    if (!owner_ || !reward) return;
    if (rewardTaken != 0) return toast("今日奖励已领取", 5);
    if (duelsToday < reward->duels) return toast("切磋次数不够", 5);
    sendRequest(kTakeDuelReward());
}

void QXPKActivitySubject::FlushRecord(const NetPacket_IntInt& message) {
    duelsToday = message.value;
    rewardTaken = message.value2;
    event(this, 0);
}

}  // namespace Tarnhold
