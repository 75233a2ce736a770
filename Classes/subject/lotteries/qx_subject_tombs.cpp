// Raiding a tomb, and the talismans that each day brings.
#include "Classes/subject/lotteries/qx_subject_tombs.h"

#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/cooldown.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

constexpr uint32_t kActivityId = 13, kDailyTalismans = 30;
constexpr int64_t kClocksMayDiffer = 600;  // seconds

}  // namespace

int QXMoJinSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    cooldownField(x("MoJinTimes", raids), cooldown);
    return 1;
}

void QXMoJinSubject::OnTalismansChanged(unsigned before, unsigned now) {
    if (now >= before + kDailyTalismans) grantTime_ = secondsNow();
}

// Where the server's clock is ahead, its own word on the new day's talismans has come already.
void QXMoJinSubject::OnNextDayUpdateSubject() {
    if (!owner_) return;
    cooldown = 0;
    const bool granted = secondsNow() - grantTime_ < kClocksMayDiffer;
    const auto* activity = theAtt.table<CounterpartData>().find(kActivityId);
    if (!granted && (!activity || unsigned(owner_->get_Level()) >= activity->openingLevel))
        owner_->ModifySingleValue(SingleValue_MoJin,
                                  owner_->GetSingleValue(SingleValue_MoJin) + kDailyTalismans);
    grantTime_ = 0;  // that was no word of the server's
}

void QXMoJinSubject::SynchInfo() {
    sendUntilAnswered(kAskForTombs());
}

bool QXMoJinSubject::TestActivity_MoJin(unsigned tombId) const {
    if (!owner_) return false;
    if (!theAtt.table<MoJinAttribute>().find(tombId)) return refuse("错误！");
    return int(owner_->GetSingleValue(SingleValue_MoJin)) > 0 || refuse("摸金符不足！");
}

bool QXMoJinSubject::Activity_MoJin(unsigned tombId, bool send) {
    return TestActivity_MoJin(tombId) && (!send || sendRequest(kRaidTomb(int32_t(tombId))));
}

}  // namespace Tarnhold
