// Midnight: what the server counts by the day begins anew, and a player who is up hears of it.
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr uint16_t kPetHouse = messageId("HomeFuncEvent"), kThefts = messageId("StealPlant"),
                   kPrayers = messageId("GuildQiFuNum"), kCoinExchanges = messageId("ExchangeCoin"),
                   kGuildHelps = messageId("GuildHelp"), kGuildCleared = messageId("SynchGuildClearTime"),
                   kGuildExp = messageId("SynchGuildExp"),
                   kOnlineAward = messageId("NextOnlineAwardSynchInfo");
constexpr int kNewcomersEnd = 3;

}  // namespace

bool beginDay(Hero& hero) {
    const int32_t before = std::exchange(hero.day, dayNow());
    if (before == hero.day) return false;
    unsigned& days = hero.stored(SingleValue_LoginDays);
    if (before == 0) {
        days = std::max(days, 1u);
        ++hero.offers.seriesDays;
        // Whoever begins grown up has had the first of the gifts for newcomers.
        if (hero.level >= kNewcomersEnd) hero.offers.weekGifts |= 1;
        return false;
    }
    mailArenaAward(hero);
    mailTowerAward(hero);
    mailRankingAwards(hero);
    ++days;  // the others grow with them
    hero.famous.visits = hero.famous.boughtVisits = 0;
    hero.arena.challengesUsed = hero.arena.challengesBought = 0;
    hero.spirit.trainings = 0;
    hero.tower.beginAnew(true);
    hero.duels = {};
    hero.society.prayers = hero.society.helps = 0;
    hero.progress.today = {};
    hero.offers.beginDay();
    hero.stored(SingleValue_BuyStaNum) = 0;
    beginGuildDay(hero);
    hero.stored(SingleValue_Guild) = 0;  // the guild's gift
    hero.home.beginDay();
    hero.lotteries.beginDay();
    grantTalismans(hero);
    for (Acquaintance& acquaintance : hero.society.acquaintances) {
        acquaintance.stolenFields = 0;
        acquaintance.hasCleaned = false;
    }
    return true;
}

// The client clears its other counts by itself. On his way into the town he would miss some of the news.
void passMidnight(Session& session) {
    Hero& hero = session.hero();
    if (!session.hasArrived || !beginDay(hero)) return;
    session.world.hasSignedIn = false;
    NetPacket_Active activeness;
    activeness.operation = activeness.clear;
    session.send(activeness);
    session.send(NetPacket_Int(kPrayers, hero.society.prayers));
    session.send(NetPacket_Int(kGuildHelps, hero.society.helps));
    if (hero.society.guild) {
        session.send(NetPacket_Int64(kGuildCleared, nextMidnight()));
        session.send(NetPacket_Int(kGuildExp, int32_t(hero.society.guild.exp)));
        answerGuildMembers(session, {});
        tellMasterWhoApplies(session);
    }
    session.set(SingleValue_BuyStaNum, 0);
    session.set(SingleValue_Guild, hero.GetSingleValue(SingleValue_Guild));
    session.set(SingleValue_LoginDays, hero.GetSingleValue(SingleValue_LoginDays));
    tellOfSevenDays(session);
    session.send(NetPacket_Int(kCoinExchanges, hero.offers.coinExchanges));
    session.send(NetPacket_OriginalSpiritSyn());
    tellOfTraining(session);
    answerCardInfo(session, {});
    answerOnlineAwardInfo(session, NetPacket_Null(kOnlineAward));
    answerDailyCounters(session, {});
    answerMailList(session, NetPacket_Int());
    answerDuelState(session, {});
    session.set(SingleValue_MoJin, hero.GetSingleValue(SingleValue_MoJin));
    answerWheelInfo(session, {});
    answerLuxuryInfo(session, {});
    session.send(NetPacket_IntIntString(kThefts));
    session.send(NetPacket_IntInt(kPetHouse, HomeFunc_ChickenState, hero.home.petHouse));
    for (const Acquaintance& acquaintance : hero.society.acquaintances)
        tellOfFriend(session, acquaintance.name);
    if (hero.level >= Arena::kOpeningLevel) sendArenaRecord(session);
}

}  // namespace localserver
