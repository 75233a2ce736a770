// Gold for real money: what is offered, and what a payment brings. The platform that reports it is believed.
#include <algorithm>

#include "Classes/att/recharge.h"
#include "Classes/att/vip_level.h"
#include "Classes/att/vip_tables.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/shops.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/message_ids.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kValue = messageId("SynchSingleData"), kTakeCardGold = messageId("MonthlyCard_GetDayGold"),
                   kCardInfo = messageId("MonthlyCard_RefreshAll"),
                   kCardAdded = messageId("MonthlyCard_AddCard"), kRecord = messageId("SynchChargeRecord");
constexpr char kMonthlyCard[] = "month";

const MonthlyCardAttribute* cardRule() {
    return rowOrNothing(vipTables().monthlyCards, 0);
}

IAPSaleAttribute priced(int yuan) {
    IAPSaleAttribute offer;
    offer.icon = "ui/icon/ingot.png";
    offer.price.Format("¥%d", yuan);
    offer.amount = yuan;
    return offer;
}

std::vector<IAPSaleAttribute> offers() {
    std::vector<IAPSaleAttribute> all;
    if (const MonthlyCardAttribute* card = cardRule()) {
        IAPSaleAttribute& offer = all.emplace_back(priced(card->amount));
        offer.icon = "ui/icon/gift.png";
        offer.title = "月卡";
        offer.description = translateFormat("%d天里每天可领%d元宝", card->days, card->goldEachDay);
        offer.productId = kMonthlyCard;
        offer.hot = 1;
    }
    for (const int yuan : {6, 30, 98, 328, 648}) {
        IAPSaleAttribute& offer = all.emplace_back(priced(yuan));
        const int gold = yuan * kGoldForOneYuan;
        offer.title = translateFormat("%d元宝", gold);
        offer.description = "立即到账";
        offer.productId.Format("gold%d", gold);
        offer.order = yuan;
        offer.hasBonus = 1;
        offer.bonusRecordId = yuan;
        offer.bonusText = translateFormat("首次购买再送%d元宝", gold);
    }
    return all;
}

void countRecharge(Session& session, int gold) {
    Hero& hero = session.hero();
    session.grant(SingleValue_TotalGold, unsigned(gold));
    const unsigned level = unsigned(vipLevelFor(hero.GetSingleValue(SingleValue_TotalGold)));
    if (level <= hero.GetSingleValue(SingleValue_VipLevel)) return;
    hero.stored(SingleValue_VipLevel) = level;
    tellOfVipLevel(session);
    // That can't carry much gold, and would pass for all that he has.
    session.set(Money_Gold, hero.GetCurrency(Money_Gold));
    answerWheelInfo(session, {});  // with more draws a day, more of them may be free
}

int cardDaysLeft(const Hero& hero) {
    return std::max(hero.offers.cardEnd - dayNow(), 0);
}

// The client tells of an order again when it has heard no answer.
bool isKnown(std::vector<int32_t>& orders, int32_t order) {
    constexpr size_t kMostKept = 100;
    if (std::ranges::count(orders, order)) return true;
    if (orders.size() >= kMostKept) orders.erase(orders.begin(), orders.end() - (kMostKept - 1));
    orders.push_back(order);
    return false;
}

// Tells the gold that an offer brings, with the bonus that each has once.
int bookPurchase(Session& session, const IAPSaleAttribute& offer) {
    auto& records = session.hero().chargeRecords["vq"];
    const bool isFirst = records.insert(offer.bonusRecordId).second;
    session.send(NetPacket_IntString(kRecord, offer.bonusRecordId, "vq"));
    return offer.amount * kGoldForOneYuan * (isFirst ? 2 : 1);
}

}  // namespace

// The client reads it and his gold from one number.
void tellOfVipLevel(Session& session) {
    constexpr int kVipStep = 100'000'000, kAnnounce = 1 << 16;
    const int purse = std::min(session.hero().GetCurrency(Money_Gold), kVipStep - 1);
    const int level = int(session.hero().GetSingleValue(SingleValue_VipLevel));
    session.send(NetPacket_IntInt(kValue, SingleValue_VipLevel | kAnnounce, level * kVipStep + purse));
}

void tellOfOffers(Session& session) {
    for (const auto& [channel, bought] : session.hero().chargeRecords) {
        for (const int offer : bought)
            session.send(NetPacket_IntString(kRecord, offer, channel));
    }
    session.send(NetPacket_Int(kBuyNewbieGoods.id, session.hero().newbieGoods));
}

void sendOffersForMoney(Session& session) {
    NetPacket_AuthGoodsInfo message;
    message.goods = offers();
    session.send(message);
}

// An order is the product and a number, "gold60#1234"; without a product the player has chosen the amount
// himself.
void answerPayment(Session& session, const NetPacket_IntString& payment) {
    const auto all = offers();
    const int end = payment.text.Find('#');
    const XString product = end < 0 ? payment.text : payment.text.Left(end);
    const auto offer = std::ranges::find(all, product, &IAPSaleAttribute::productId);
    const bool isOwnAmount = product.IsEmpty() && payment.value >= 100;
    if (!isOwnAmount && (offer == all.end() || payment.value != offer->amount * 100)) return;
    Hero& hero = session.hero();
    if (end >= 0 && isKnown(hero.offers.orders, atoi(payment.text.Mid(end + 1)))) return;
    const int gold = payment.value / 100 * kGoldForOneYuan;
    const bool isFirst = hero.GetSingleValue(SingleValue_TotalGold) == 0;
    if (isFirst) mailFirstPayGifts(session);
    if (isOwnAmount) {
        session.grant(Money_Gold, gold + (isFirst ? firstRechargeBonus(gold) : 0));
    } else if (offer->hasBonus) {
        session.grant(Money_Gold, bookPurchase(session, *offer));
    } else {
        hero.offers.cardEnd = dayNow() + cardDaysLeft(hero) + cardRule()->days;
        session.send(NetPacket_Int(kCardAdded, cardDaysLeft(hero)));
    }
    countRecharge(session, gold);
}

// ---- The monthly card

void answerCardInfo(Session& session, const NetPacket_Null&) {
    const Hero& hero = session.hero();
    session.send(NetPacket_IntInt(kCardInfo, cardDaysLeft(hero), hero.offers.cardGoldDay == dayNow()));
}

void answerCardGold(Session& session, const NetPacket_Null&) {
    Hero& hero = session.hero();
    const MonthlyCardAttribute* card = cardRule();
    if (!card || cardDaysLeft(hero) == 0 || std::exchange(hero.offers.cardGoldDay, dayNow()) == dayNow())
        return;
    session.grant(Money_Gold, card->goldEachDay);
    session.send(NetPacket_IntInt(kTakeCardGold, cardDaysLeft(hero), 1));
}

void writeMonthlyCard(Hero& hero, XmlFields& x) {
    int taken = hero.offers.cardGoldDay == dayNow(), left = cardDaysLeft(hero);
    x("Geted", taken)("CanGetNum", left);
}

}  // namespace localserver
