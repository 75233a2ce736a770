// Taking the monthly card's gold.
#include "Classes/subject/shops/qx_subject_monthly_card.h"

#include "Classes/att/vip_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/offer_screens.h"

namespace Tarnhold {

int QXMonthlyCardSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields(node, load)("Geted", takenToday)("CanGetNum", daysLeft);
    return 1;
}

bool QXMonthlyCardSubject::CanAddCard() const {
    const MonthlyCardAttribute* card = rowOrNothing(vipTables().monthlyCards, 0);
    return card && daysLeft <= card->renewalDays;
}

bool QXMonthlyCardSubject::TestGetDayGold(bool showTips) const {
    if (!owner_) return false;
    if (daysLeft < 1) return showTips && refuse("你还没有购买月卡", 2);
    if (takenToday) return showTips && refuse("今天已经领取过了，明天再来吧", 2);
    return true;
}

bool QXMonthlyCardSubject::GetDayGold() {
    return TestGetDayGold(false) && sendRequest(kTakeMonthlyGold());
}

void QXMonthlyCardSubject::GetAll() {
    sendUntilAnswered(kAskForMonthlyCard());
}

void QXMonthlyCardSubject::RefreshGetDayGold(const NetPacket_IntInt& packet) {
    store(packet.value, packet.value2, GoldTaken);
}

void QXMonthlyCardSubject::RefreshAddCard(const NetPacket_Int& packet) {
    store(packet.value, takenToday, CardAdded);
}

void QXMonthlyCardSubject::RefreshAll(const NetPacket_IntInt& packet) {
    store(packet.value, packet.value2, Refreshed);
}

void QXMonthlyCardSubject::store(int days, int taken, Change change) {
    daysLeft = days;
    takenToday = taken;
    event(this, change);
    screens<GameActivityScreens>().everyDayChanged();
}

}  // namespace Tarnhold
