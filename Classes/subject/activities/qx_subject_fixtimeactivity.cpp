// Claiming the stamina of a handout.
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"

#include "Classes/att/activity_tables.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

namespace {

constexpr int kAmountRow = 1;

}  // namespace

bool QXFixTimeActivitySubject::Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) {
    if (const GameActivityAtt* row = rowOrLast(activityTables().GameActivity, kAmountRow))
        stamina = row->amount;
    return QXSubject::Initialize(owner, dirtyBit, parent);
}

int QXFixTimeActivitySubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("StartStamina", running)("bGetRewardFlg", takenPeriods);
    return 1;
}

bool QXFixTimeActivitySubject::GetStaminaValue() {
    if (running == 0) return refuse("当前不是活动时间");
    if (GetRewardFlg()) return refuse("你己经领取过体力");
    if (!owner_ || !sendAndLog(kDrinkTea(0), Log_TeaHouse, 0)) return false;
    playConfiguredSound("Sound/LevUp");
    return true;
}

bool QXFixTimeActivitySubject::GetRewardFlg() const {
    return takenPeriods & (period == 1 ? 1 : period == 4 ? 2 : period == 7 ? 4 : 0);
}

void QXFixTimeActivitySubject::StartFixTimeActivity(int runs, int newPeriod) {
    running = runs;
    period = newPeriod;
}

}  // namespace Tarnhold
