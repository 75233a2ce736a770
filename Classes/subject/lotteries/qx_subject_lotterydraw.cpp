// Spinning the lucky wheel.
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"

#include "Classes/att/activity_tables.h"
#include "Classes/common/screen_events.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/cooldown.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/world/game.h"

namespace Tarnhold {

bool testDrawPrice(const HeroParts& hero, int price, bool checkGold) {
    if (price <= 0) return hero.testPay(Money_Copper, -int64_t(price));
    return !checkGold || hero.testPay(Money_Gold, price);
}

int QXLotteryDrawSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    cooldownField(x("Free", freeSpins)("Times", spinsToday), cooldown);
    return 1;
}

void QXLotteryDrawSubject::OnNextDayUpdateSubject() {
    freeSpins = kFreeEachDay;
    spinsToday = 0;
    cooldown = 0;
}

bool QXLotteryDrawSubject::TestShoot(unsigned kind, bool checkGold) const {
    const int* price = rowOrNothing(activityTables().NormalLotteryDrawCost, kind);
    if (!owner_ || !isOpen || !price) return false;
    const bool isFree = kind == 0 && freeSpins > 0 && cooldownLeft(cooldown) == 0;
    return isFree || testDrawPrice(*owner_, *price, checkGold);
}

bool QXLotteryDrawSubject::Shoot(unsigned kind) {
    return TestShoot(kind, true) && sendAndLog(kSpinWheel(int(kind)), Log_Lotteries, kind == 0 ? 0 : 1);
}

void QXLotteryDrawSubject::SynchInfo() {
    sendUntilAnswered(kAskForWheel());
}

void QXLotteryDrawSubject::OnSynchInfo(const NetPacket_LotteryDrawInfo& info) {
    freeSpins = info.freeDraws;
    cooldown = cooldownEnd(info.cooldownSeconds);
    spinsToday = info.drawsToday;
}

// At a login it comes before the town, whose button tells it.
void QXLotteryDrawSubject::SetActivityOpen(int open) {
    isOpen = open != 0;
    if (isOpen && game().getHudNode()) toast("大转盘活动开启");
    screens<MainButtonScreens>().glow(OpenMainBtn_Lottery, isOpen);
}

}  // namespace Tarnhold
