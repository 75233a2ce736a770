// Paying and granting: the hero's numbers change, and the client hears of it.
#include "localserver/session.h"

#include "Classes/att/hero_tables.h"
#include "Classes/att/passive_skill_state.h"
#include "Classes/netpkt/packets_activity.h"
#include "localserver/answers.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr uint16_t kTimer = messageId("TimerSecsChg"), kValue = messageId("SynchSingleData"),
                   kLevel = messageId("SynchBuddyLevel");
constexpr int kAnnounce = 1 << 16;  // beside a value's index: the client fires its event

// What a timed state adds.
unsigned extraExp(const Hero& hero, unsigned amount) {
    int64_t perMille = 0;
    for (const State& state : hero.states) {
        if (state.kind == PassiveSkillState_ExtraExp && !state.isOver()) perMille += state.amount.y;
    }
    return unsigned(int64_t(amount) * perMille / 1000);
}

}  // namespace

void Session::set(MoneyClassify kind, int amount) {
    if (!Hero::isKnown(kind)) return;
    hero().stored(kind) = amount;
    send(NetPacket_IntInt(kValue, kind, amount));
}

void Session::set(SingleValueClassify kind, unsigned value) {
    if (!Hero::isKnown(kind)) return;
    hero().stored(kind) = value;
    send(NetPacket_IntInt(kValue, kind | kAnnounce, int(value)));
}

void Session::grant(MoneyClassify kind, int amount) {
    constexpr int64_t kMostMoney = 1'000'000'000;
    if (amount != 0) set(kind, int(std::min(int64_t(hero().GetCurrency(kind)) + amount, kMostMoney)));
}

void Session::grant(SingleValueClassify kind, unsigned amount) {
    if (amount != 0) set(kind, hero().GetSingleValue(kind) + amount);
}

unsigned expShare(int heroLevel, unsigned percent) {
    const auto* row = rowOrLast(heroTables().heroLevels, heroLevel);
    return row ? unsigned(row->exp) * percent / 100 : 0;
}

void Session::grantExp(unsigned amount) {
    amount += extraExp(hero(), amount);
    if (amount == 0) return;
    const auto& rows = heroTables().heroLevels;
    unsigned exp = hero().GetSingleValue(SingleValue_Exp) + amount;
    int level = hero().level;
    for (; level + 1 < std::ssize(rows) && exp >= unsigned(rows[size_t(level)].exp); ++level) {
        exp -= unsigned(rows[size_t(level)].exp);
    }
    if (const int before = std::exchange(hero().level, level); before != level) {
        if (throneLevelAt(before) != throneLevelAt(level)) tellOfHome(*this);  // first: the level redraws it
        send(NetPacket_IntInt(kLevel, 0, level));
        grantSkillsOfLevel(*this);
        set(Feat_Level, level);
    }
    set(SingleValue_Exp, exp);
}

bool Session::testPay(MoneyClassify kind, int price) {
    if (price >= 0 && hero().GetCurrency(kind) >= price) return true;
    refuse(Topic::other, kind == Money_Gold ? "元宝不足" : kind == Money_Copper ? "铜币不足" : "货币不足");
    return false;
}

bool Session::testPay(SingleValueClassify kind, unsigned price) {
    if (hero().GetSingleValue(kind) >= price) return true;
    refuse(Topic::other, kind == SingleValue_Stamina       ? "体力不足"
                         : kind == SingleValue_Proficiency ? "潜能不足"
                                                           : "点数不足");
    return false;
}

bool Session::pay(MoneyClassify kind, int price) {
    if (!testPay(kind, price)) return false;
    grant(kind, -price);
    return true;
}

bool Session::pay(SingleValueClassify kind, unsigned price) {
    if (!testPay(kind, price)) return false;
    if (price != 0) set(kind, hero().GetSingleValue(kind) - price);
    return true;
}

bool Session::payEither(int price) {
    return price < 0 ? pay(Money_Copper, -price) : pay(Money_Gold, price);
}

bool Session::payBoth(int copper, int gold) {
    return testPay(Money_Gold, gold) && pay(Money_Copper, copper) && pay(Money_Gold, gold);
}

void Session::set(Feat feat, int value) {
    hero().progress.achievements[feat] = value;
    NetPacket_AchievementUpdate news;
    news.progress.type = int32_t(feat);
    news.progress.nParameter = value;
    send(news);
}

void Session::count(Feat feat) {
    set(feat, hero().progress.achievements[feat] + 1);
}

void Session::setTimer(int kind, int seconds) {
    hero().timers.set(kind, seconds);
    send(NetPacket_IntInt(kTimer, kind, seconds));
}

}  // namespace localserver
