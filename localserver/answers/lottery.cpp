// The lucky wheel and the luxury lottery: draws by the odds of their tables, and rewards for points.
#include <numeric>

#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/bits.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/people.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kLuxuryNews = messageId("ShootSun_AllRecord"),
                   kLuxuryWinner = messageId("ShootSun_SingleRecord"),
                   kWheelNews = messageId("LotteryDraw_AllRecord"),
                   kWheelWinner = messageId("LotteryDraw_SingleRecord"),
                   kOpen = messageId("LotteryDraw_Open");
constexpr int kFreeSpinWait = 600, kLuckForOneMore = 10;
constexpr unsigned kNews = 6;

int oddsOf(const PrizeAttribute& prize, const Lottery& lottery) {
    if (prize.maxProduction == 0) return prize.dropRate;
    return lottery.treasuresToday < prize.maxProduction ? prize.dropRate + lottery.luck / kLuckForOneMore : 0;
}

template <class Prize>
const ItemCountDroprate* drawOne(Lottery& lottery) {
    const auto& prizes = theAtt.table<Prize>();
    const int all = std::accumulate(prizes.begin(), prizes.end(), 0, [&](int sum, const Prize& prize) {
        return sum + oddsOf(prize, lottery);
    });
    int64_t place = all > 0 ? lrand48() % all : 0;
    for (const Prize& prize : prizes) {
        if ((place -= oddsOf(prize, lottery)) >= 0) continue;
        const bool treasure = prize.maxProduction != 0;
        lottery.treasuresToday += treasure;
        lottery.luck = treasure ? 0 : lottery.luck + prize.luck;
        const auto* set = theAtt.table<ItemSetAttribute>().find(prize.item);
        return set ? set->GetRandomItem() : nullptr;
    }
    return nullptr;
}

// What he doesn't pay for, or has no room for, he has not drawn.
template <class Prize>
ItemCounts draw(Session& session, Lottery& lottery, int times, int price, const _GUID& gift = {}) {
    Lottery after = lottery;
    ItemCounts won;
    if (gift) won.emplace_back(gift, 1);
    while (std::ssize(won) < times) {
        const ItemCountDroprate* item = drawOne<Prize>(after);
        if (!item) return {};
        won.emplace_back(item->item, int(item->count));
    }
    if (!testRoomFor(session, won) || !session.payEither(price) || !giveGoods(session, won, Telling::later))
        return {};
    lottery = after;
    session.count(Active_Lottery);
    return won;
}

// Others draw, too.
template <class Prize>
NetPacket_ShootSunRecords::Record somebodyWins() {
    Lottery his;
    const ItemCountDroprate* item = drawOne<Prize>(his);
    const ItemAttribute* record = item ? ItemRef(item->item).record : nullptr;
    return {nameOfStroller(unsigned(lrand48() % kStrollers)), record ? record->ID : 0};
}

template <class Prize>
void sendNews(Session& session, uint16_t id) {
    NetPacket_ShootSunRecords news(id);
    std::generate_n(std::back_inserter(news.records), kNews, somebodyWins<Prize>);
    session.send(news);
}

template <class Prize>
void sendWinner(Session& session, uint16_t id) {
    const auto winner = somebodyWins<Prize>();
    session.send(NetPacket_IntString(id, int32_t(winner.itemOrProfession), winner.name));
}

int secondsToFreeSpin(Lotteries& lotteries) {
    return secondsTo(lotteries.nextFreeSpin, kFreeSpinWait);
}

// Ten at once may use up the day's spins, and the free ones are among them.
uint32_t freeSpinsLeft(const Hero& hero) {
    const auto* vip = hero.vip();
    const int left = vip ? vip->luckyWheelDraws - hero.lotteries.spinsToday : 0;
    return uint32_t(std::clamp(left, 0, hero.lotteries.freeSpins));
}

}  // namespace

void Lottery::fields(XmlFields& x) {
    x("Luck", luck)("Treasures", treasuresToday);
}

void Lotteries::fields(XmlFields& x) {
    x("Free", freeSpins)("Spins", spinsToday)("NextFree", nextFreeSpin);
    x("Points", points)("Redeemed", redeemed)("Gifts", giftsTaken)("HasDrawn", hasDrawn);
    x.child("wheel", wheel).child("luxury", luxury);
}

void Lotteries::beginDay() {
    wheel.treasuresToday = luxury.treasuresToday = 0;
    freeSpins = kFreeEachDay;
    spinsToday = 0;
    nextFreeSpin = 0;
}

void openLotteries(Session& session) {
    session.send(NetPacket_Int(kOpen, 1));
}

// ---- The lucky wheel

void answerWheelInfo(Session& session, const NetPacket_Null&) {
    Lotteries& lotteries = session.hero().lotteries;
    NetPacket_LotteryDrawInfo info;
    info.freeDraws = freeSpinsLeft(session.hero());
    info.cooldownSeconds = uint32_t(secondsToFreeSpin(lotteries));
    info.drawsToday = uint32_t(lotteries.spinsToday);
    session.send(info);
    sendNews<LotteryDrawItemAttribute>(session, kWheelNews);
}

void answerWheel(Session& session, const NetPacket_Int& request) {
    Lotteries& lotteries = session.hero().lotteries;
    const int* price = rowOrNothing(activityTables().NormalLotteryDrawCost, request.value);
    if (!price) return;
    const int times = request.value == 0 ? 1 : 10;
    const auto* vip = session.hero().vip();
    if (!vip || lotteries.spinsToday + times > vip->luckyWheelDraws)
        return session.refuse(Topic::other, "今日抽奖次数不足");

    const bool isFree = times == 1 && lotteries.freeSpins > 0 && secondsToFreeSpin(lotteries) == 0;
    const ItemCounts won =
        draw<LotteryDrawItemAttribute>(session, lotteries.wheel, times, isFree ? 0 : *price);
    if (won.empty()) return;
    lotteries.spinsToday += times;
    if (isFree) {
        --lotteries.freeSpins;
        lotteries.nextFreeSpin = secondsFromNow(kFreeSpinWait);
    }
    session.send(NetPacket_IntIntInt(request.id, freeSpinsLeft(session.hero()), lotteries.spinsToday,
                                     secondsToFreeSpin(lotteries)));
    tellOfGifts(session, won, Telling::wheel);
    sendWinner<LotteryDrawItemAttribute>(session, kWheelWinner);
}

void writeWheel(Hero& hero, XmlFields& x) {
    QXLotteryDrawSubject wheel;
    wheel.freeSpins = freeSpinsLeft(hero);
    wheel.spinsToday = uint32_t(hero.lotteries.spinsToday);
    wheel.cooldown = cooldownEnd(secondsToFreeSpin(hero.lotteries));
    wheel.SerializeXml(x.node, 0, 0);
}

// ---- The luxury lottery: it runs all day

void answerLuxuryInfo(Session& session, const NetPacket_Null&) {
    NetPacket_ShootSunInfo info;
    info.secondsLeft = uint32_t(secondsToNextDay());
    info.points = uint32_t(session.hero().lotteries.points);
    info.giftsTaken = session.hero().lotteries.giftsTaken;
    session.send(info);
    sendNews<ShootDayItemAttribute>(session, kLuxuryNews);
}

void answerLuxury(Session& session, const NetPacket_Int& request) {
    Lotteries& lotteries = session.hero().lotteries;
    const int* price = rowOrNothing(activityTables().LuxuryLotteryDrawCost, request.value);
    if (!price) return;
    const int times = request.value == 0 ? 1 : 10;
    const auto* gift = rowOrNothing(activityTables().firstDrawAwards, 0);
    const ItemCounts won = draw<ShootDayItemAttribute>(session, lotteries.luxury, times, *price,
                                                       gift && !lotteries.hasDrawn ? gift->item : _GUID{});
    if (won.empty()) return;
    lotteries.hasDrawn = true;
    lotteries.points += times;
    session.send(NetPacket_IntInt(request.id, 0, lotteries.points));
    tellOfGifts(session, won, Telling::luxuryWheel);
    sendWinner<ShootDayItemAttribute>(session, kLuxuryWinner);
}

void answerRedeemPoints(Session& session, const NetPacket_Int& request) {
    Lotteries& lotteries = session.hero().lotteries;
    const auto* reward = theAtt.table<RedeemItemAttribute>().find(uint32_t(request.value));
    if (!reward || request.value >= 32 || hasBit(uint32_t(lotteries.redeemed), unsigned(request.value)) ||
        lotteries.points < reward->points || !giveGoods(session, reward->prize()))
        return;
    lotteries.points -= reward->points;
    lotteries.redeemed |= 1 << request.value;
    session.send(NetPacket_IntInt(request.id, lotteries.redeemed, lotteries.points));
}

void answerPointsGift(Session& session, const NetPacket_Int& request) {
    constexpr size_t kFirstGift = 3;  // the rows before are for the best archers
    Lotteries& lotteries = session.hero().lotteries;
    const int gift = request.value;
    const auto* row =
        gift < 0 ? nullptr : rowOrNothing(activityTables().shootSunAwards, kFirstGift + size_t(gift));
    if (!row || hasBit(uint32_t(lotteries.giftsTaken), unsigned(gift)) || lotteries.points < row->points ||
        !giveGoods(session, row->prize.item, row->prize.count))
        return;
    lotteries.giftsTaken |= 1 << gift;
    session.send(NetPacket_Int(request.id, lotteries.giftsTaken));
}

void answerBestArchers(Session& session, const NetPacket_Null& request) {
    NetPacket_ShootSunRecords best(request.id);
    for (unsigned number = 0; number < 3; ++number) {
        const Person archer = personAt(placeOfStroller(number), worldsDay(session.hero()));
        best.records.push_back({archer.name, archer.profession});
    }
    session.send(best);
}

void writeLuxuryLottery(Hero& hero, XmlFields& x) {
    QXShootSunSubject lottery;
    lottery.freeShots = 0;
    lottery.points = uint32_t(hero.lotteries.points);
    lottery.itemsRedeemed = hero.lotteries.redeemed;
    lottery.giftsTaken = hero.lotteries.giftsTaken;
    lottery.firstDrawLottery = hero.lotteries.hasDrawn;
    lottery.SerializeXml(x.node, 0, 0);
}

}  // namespace localserver
