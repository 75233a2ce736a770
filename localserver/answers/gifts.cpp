// The gifts for levels, for logging in and for staying.
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_drop.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/subject/activities/qx_subject_login_reward.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kLongValue = messageId("SynchSingleDataUInt64"), kSignIn = messageId("LandReward"),
                   kPicksLeft = messageId("SynLandRewardNum"),
                   kOnlineAwardTooEarly = messageId("NextOnlineAwardSynchTime");

enum CardKind : uint32_t { kExp, kCopper, kVitality };

// By the level at which the day's cards were dealt.
std::vector<QXLoginReward::Card> cardsOf(Hero& hero) {
    int& level = hero.offers.cardLevel;
    if (level == 0) level = hero.level;
    const auto grown = unsigned(level);
    return {{kExp, expShare(level, 5)}, {kCopper, 10000 + 1000 * grown}, {kVitality, 10 + grown}};
}

void turnCard(Session& session, Offers& offers, uint32_t index) {
    const auto cards = cardsOf(session.hero());
    if (offers.turnedCard || index >= cards.size()) return;
    offers.turnedCard = int32_t(index) + 1;
    session.count(Active_SignIn);
    const auto [kind, amount] = cards[index];
    if (kind == kExp) session.grantExp(amount);
    if (kind == kCopper) session.grant(Money_Copper, int(amount));
    if (kind == kVitality) session.grant(SingleValue_Vitality, amount);
    session.send(NetPacket_Int(kPicksLeft, 0));
}

void dealCards(Session& session);

void giveSeriesReward(Session& session, Offers& offers, uint32_t days) {
    for (const unsigned place : {0, 1}) {
        const LandRewardAtt* row = rowOrNothing(activityTables().LandReward, place);
        if (!row || uint32_t(row->days) != days || offers.seriesDays < days ||
            hasBit(offers.seriesTaken, place))
            continue;
        const Prize& prize = activityTables().LandReward.front().prize;  // both cards of the week show it
        if (!giveGoods(session, prize.item, prize.count)) continue;
        offers.seriesTaken |= 1u << place;
        dealCards(session);
    }
}

QXLoginReward loginRewardOf(Hero& hero) {
    const Offers& offers = hero.offers;
    QXLoginReward reward;
    reward.cards = cardsOf(hero);
    reward.picksLeft = offers.turnedCard ? 0 : 1;
    reward.chosenCard = offers.turnedCard ? uint32_t(offers.turnedCard - 1) : reward.kNone;
    reward.seriesDays = offers.seriesDays;
    for (const unsigned type : {reward.FirstSeries, reward.SecondSeries}) {
        if (offers.seriesTaken & type) reward.SetRewardFlg(type);
    }
    return reward;
}

QXLoginSevenDay sevenDaysOf(const Hero& hero) {
    QXLoginSevenDay week;
    week.today = std::max(hero.GetSingleValue(SingleValue_LoginDays), 1u) - 1;
    week.takenDays = hero.offers.weekGifts;
    return week;
}

void dealCards(Session& session) {
    sendSubject(session, QXLoginReward::kName, writeLoginReward);
    session.send(NetPacket_Int(kPicksLeft, session.hero().offers.turnedCard ? 0 : 1));
}

// The wait runs on while he is away.
int secondsToOnlineAward(Offers& offers) {
    const OnlineAwardAttribute* award = rowOrNothing(activityTables().onlineAwards, offers.onlineAwards);
    if (offers.onlineWaitBegan == 0 || offers.onlineWaitBegan > secondsNow())
        offers.onlineWaitBegan = secondsNow();
    return award ? int(std::max<int64_t>(secondsUntil(offers.onlineWaitBegan + award->seconds), 0)) : 0;
}

}  // namespace

// The gift is opened at once.
void answerLevelGift(Session& session, const NetPacket_Int& request) {
    const unsigned taken = session.hero().GetSingleValue(SingleValue_LevelAward);
    const LevelGiftAtt* gift = rowOrNothing(activityTables().levelGifts, request.value);
    const ItemAttribute* item = gift ? ItemRef(gift->item).record : nullptr;
    if (!item || request.value >= 32 || hasBit(taken, request.value)) return;
    if (session.hero().level < gift->heroLevel) return session.refuse(Topic::other, "级别不够");
    if (applyEffect(session, item->effector.get(), 1))
        session.set(SingleValue_LevelAward, taken | 1u << request.value);
}

// A client that is up at midnight throws the old cards away, and says that it shows the reward again.
void answerLoginReward(Session& session, const NetPacket_LandRewardServer& request) {
    Offers& offers = session.hero().offers;
    if (request.kind == request.showAward && request.value && !offers.turnedCard) dealCards(session);
    if (request.kind == request.daily) turnCard(session, offers, request.value);
    if (request.kind == request.series) giveSeriesReward(session, offers, request.value);
}

void askToSignIn(Session& session) {
    Hero& hero = session.hero();
    if (std::exchange(session.world.hasSignedIn, true) || hero.GetSingleValue(SingleValue_LoginDays) < 2)
        return;
    if (loginRewardOf(hero).IsOpenLandLayer()) session.send(NetPacket_Int(kSignIn, 0));
}

// ---- For all days together, and for the first seven

void answerTotalLoginGift(Session& session, const NetPacket_Int& request) {
    constexpr int kMostGifts = 64;
    Hero& hero = session.hero();
    const TotalLoginGiftAtt* gift = rowOrNothing(activityTables().totalLoginGifts, request.value);
    uint64_t& taken = hero.stored(SingleValueUint64_TotalLoginAward);
    if (!gift || request.value >= kMostGifts || hasBit(taken, request.value)) return;
    if (hero.GetSingleValue(SingleValue_LoginDays) < unsigned(gift->days)) return;
    if (!giveGoods(session, gift->prize.item, gift->prize.count)) return;
    taken |= uint64_t(1) << request.value;
    session.count(Active_SignIn);
    session.send(NetPacket_IntInt64(kLongValue, SingleValueUint64_TotalLoginAward, int64_t(taken)));
}

void answerSevenDayGift(Session& session, const NetPacket_LoginSevenDay& request) {
    Hero& hero = session.hero();
    const uint32_t today = sevenDaysOf(hero).today;
    const SevenDay* gift = rowOrNothing(activityTables().sevenDayGifts, today);
    if (request.operation != request.takeGift || request.value != today || !gift) return;
    if (hasBit(hero.offers.weekGifts, today) || !giveGoods(session, unsigned(gift->itemID))) return;
    hero.offers.weekGifts |= uint8_t(1u << today);
    tellOfSevenDays(session);
}

void tellOfSevenDays(Session& session) {
    const QXLoginSevenDay week = sevenDaysOf(session.hero());
    NetPacket_LoginSevenDay news;
    news.operation = news.currentDay;
    news.value = week.today;
    session.send(news);
    news.operation = news.giftsTaken;
    news.value = week.takenDays;
    session.send(news);
}

void writeSevenDays(Hero& hero, XmlFields& x) {
    sevenDaysOf(hero).SerializeXml(x.node, 0, 0);
}

// ---- For staying

void answerOnlineAwardInfo(Session& session, const NetPacket_Null& request) {
    Offers& offers = session.hero().offers;
    session.send(NetPacket_IntInt(request.id, secondsToOnlineAward(offers), int(offers.onlineAwards)));
}

void answerOnlineAward(Session& session, const NetPacket_Null& request) {
    Offers& offers = session.hero().offers;
    const OnlineAwardAttribute* award = rowOrNothing(activityTables().onlineAwards, offers.onlineAwards);
    if (!award) return;
    if (const int wait = secondsToOnlineAward(offers))
        return session.send(NetPacket_Int(kOnlineAwardTooEarly, wait));

    ItemCounts goods;
    if (const auto* list = theAtt.table<ItemDropSumListAttribute>().find(award->dropList))
        list->drop.DropItem(goods);
    if (!giveGoods(session, goods)) return;
    session.grant(Money_Copper, award->copper * (10 + session.hero().level) / 10);
    session.grant(Money_Gold, award->gold);
    ++offers.onlineAwards;
    offers.onlineWaitBegan = 0;
    session.send(NetPacket_IntIntInt64(request.id, secondsToOnlineAward(offers), offers.onlineAwards));
}

void writeLoginReward(Hero& hero, XmlFields& x) {
    loginRewardOf(hero).SerializeXml(x.node, 0, 0);
}

// ---- For a code, once

void answerRedeemCode(Session& session, const NetPacket_String& request) {
    constexpr char kCode[] = "QINGSHI666";
    constexpr unsigned kGift = 702;
    if (request.text != kCode) return session.refuse(Topic::other, "兑换码不正确");
    bool& redeemed = session.hero().offers.codeRedeemed;
    if (redeemed) return session.refuse(Topic::other, "你已经用过这个兑换码了");
    if (!giveGoods(session, kGift)) return;
    redeemed = true;
    session.confirm(Topic::other, "兑换成功，礼包已放入背包");
}

}  // namespace localserver
