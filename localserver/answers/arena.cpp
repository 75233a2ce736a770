// The arena: the hero's place in it, and his six rivals.
#include "localserver/arena.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/att/contest_tables.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/goods.h"

namespace localserver {

namespace {

constexpr int kCooldown = 600;
constexpr unsigned kMostRivals = NetPacket_AthleticsForward::kMostRivals;

unsigned rankOf(Session& session) {
    if (session.hero().GetSingleValue(SingleValue_Rank) == 0) session.set(SingleValue_Rank, kLastRank);
    return session.hero().GetSingleValue(SingleValue_Rank);
}

int secondsToCooldownEnd(Arena& arena) {
    return secondsTo(arena.cooldownEnd, kCooldown);
}

// Those ahead of him. The best of all have too few, or none, and defend their place against those behind.
unsigned rankOfRival(unsigned own, unsigned place) {
    const unsigned rank = place + (own > kMostRivals ? own - kMostRivals : 1);
    return rank < own ? rank : rank + 1;
}

}  // namespace

void sendArenaRecord(Session& session) {
    Arena& arena = session.hero().arena;
    NetPacket_AthleticsRecord record;
    record.rank = rankOf(session);
    record.challengesUsed = arena.challengesUsed;
    record.challengesBought = arena.challengesBought;
    record.cooldownSeconds = uint32_t(secondsToCooldownEnd(arena));
    record.refreshSeconds = uint32_t(secondsToNextDay());
    if (arena.bestRank == 0 || record.rank < arena.bestRank) arena.bestRank = record.rank;
    session.send(record);
}

void Arena::fields(XmlFields& x) {
    x("MaxR", bestRank)("CC", challengesUsed)("AC", challengesBought)("RTA", awardsTaken);
    x("CooldownEnd", cooldownEnd)("Stake", stake);
    x.readEach("report", [&](XmlFields& report) { report("Text", history.emplace_back()); });
    if (x.reads) return;
    for (XString& text : history)
        XmlFields(*x.node.AddNode("report"), false)("Text", text);
}

void writeArena(Hero& hero, XmlFields& x) {
    Arena& arena = hero.arena;
    x("MaxR", arena.bestRank)("CC", arena.challengesUsed)("AC", arena.challengesBought);
    int64_t cooldown = secondsToCooldownEnd(arena), refresh = secondsToNextDay();
    x("RTA", arena.awardsTaken)("CD", cooldown)("ST", refresh);
}

void mailArenaAward(Hero& hero) {
    const unsigned rank = hero.GetSingleValue(SingleValue_Rank);
    const auto* award = rank ? AthleticsAwardAttribute::ofRank(rank) : nullptr;
    if (!award) return;
    XString attachments;
    attachments.Format("c=%d&r=%d", award->moneyOf(rank), award->prestige);
    hero.society.keep({.type = "AthleticsAward",
                       .title = translate("竞技场排名奖励"),
                       .text = translateFormat("你在竞技场排在第%d名，请收下铜币和%d点声望。", int(rank),
                                               int(award->prestige)),
                       .attachments = attachments});
}

void answerArenaRecord(Session& session, const NetPacket_Null&) {
    sendArenaRecord(session);
}

// The best of them first.
void answerArenaRivals(Session& session, const NetPacket_Null&) {
    NetPacket_AthleticsForward ahead;
    const unsigned own = rankOf(session);
    for (unsigned place = 0; place < kMostRivals; ++place) {
        const unsigned rank = rankOfRival(own, place);
        const Rival rival = rivalAt(session.hero(), rank);
        auto& line = ahead.rivals.emplace_back();
        line.rank = uint16_t(rank);
        line.name = rival.name;
        line.profession = rival.monster ? 0 : rival.profession;
        line.levelOrNpc = rival.monster ? rival.monster->ID : rival.level;
        line.combat = rival.combat;
        line.vipLevel = rival.fashion;  // the client has a portrait for each outfit
    }
    session.send(ahead);
}

// The request counts the rivals from the last of six places.
void answerArenaChallenge(Session& session, const NetPacket_Int& request) {
    Arena& arena = session.hero().arena;
    if (request.value < 1 || request.value > int(kMostRivals)) return;
    const unsigned rank = rankOfRival(rankOf(session), kMostRivals - unsigned(request.value));
    if (secondsToCooldownEnd(arena) > 0) return;
    if (arena.challengesUsed >= QXAthleticsSubject::kDailyChallenges) return;
    ++arena.challengesUsed;
    session.world.battle = enterArena(session, rank);
    session.count(DailyCounter_Arena);
    session.count(OpenMainBtn_Arena);
    session.count(Active_Arena);
}

void endChallenge(Session& session, bool won) {
    constexpr unsigned kPills = 10;  // for the spirit
    Arena& arena = session.hero().arena;
    const unsigned rank = std::exchange(arena.stake, 0);
    if (rank == 0) return;
    const XString rival = rivalAt(session.hero(), rank).name;
    const bool rises = won && rank < rankOf(session);
    arena.history.insert(arena.history.begin(),
                         rises ? translateFormat("你战胜了%s，升到第%u名。", rival.c_str(), rank)
                         : won ? translateFormat("你战胜了%s，名次不变。", rival.c_str())
                               : translateFormat("你败给了%s，名次不变。", rival.c_str()));
    if (arena.history.size() > NetPacket_AthleticsHistory::kMostLines) arena.history.pop_back();
    if (rises) {
        session.set(SingleValue_Rank, rank);
        session.set(Feat_Arena, int(kLastRank - 1 - rank));
    }
    if (won) {
        session.grant(SingleValue_Drug, kPills);
    } else {
        arena.cooldownEnd = secondsFromNow(kCooldown);
    }
    sendArenaRecord(session);
    answerArenaRivals(session, NetPacket_Null());
}

// Each minute that has begun costs an ingot.
void answerArenaCooldown(Session& session, const NetPacket_Null&) {
    Arena& arena = session.hero().arena;
    const int seconds = secondsToCooldownEnd(arena);
    if (seconds == 0 || !session.pay(Money_Gold, (seconds + 59) / 60)) return;
    arena.cooldownEnd = 0;
    sendArenaRecord(session);
}

void answerArenaHistory(Session& session, const NetPacket_Null&) {
    NetPacket_AthleticsHistory answer;
    answer.lines = session.hero().arena.history;
    session.send(answer);
}

void answerArenaTopList(Session& session, const NetPacket_Null&) {
    NetPacket_AthleticsTopList best;
    const Hero& hero = session.hero();
    for (unsigned i = 0; i < best.entries.size(); ++i) {
        const bool own = hero.GetSingleValue(SingleValue_Rank) == i + 1;
        const Rival holder = own ? Rival{personOf(hero)} : rivalAt(hero, i + 1);
        auto& entry = best.entries[i];
        entry.name = holder.name;
        entry.combat = holder.combat;
        entry.profession = holder.monster ? 0 : holder.profession;
        entry.fashionOrNpc = holder.monster ? holder.monster->ID : holder.fashion;
    }
    session.send(best);
}

// A challenge that is bought takes back one that was used.
void answerArenaPurchase(Session& session, const NetPacket_Null&) {
    Arena& arena = session.hero().arena;
    if (arena.challengesUsed == 0 || !session.pay(Money_Gold, 2 * int(arena.challengesBought + 1))) return;
    ++arena.challengesBought;
    --arena.challengesUsed;
    sendArenaRecord(session);
}

void answerArenaAward(Session& session, const NetPacket_Int& request) {
    Arena& arena = session.hero().arena;
    const TopListAwardAtt* award = rowOrNothing(contestTables().arenaRankAwards, request.value);
    if (!award || arena.bestRank == 0 || int(arena.bestRank) > award->rank) return;
    const int32_t bit = 1 << std::min(request.value, 31);
    if ((arena.awardsTaken & bit) || (award->gift && !giveGoods(session, award->gift))) return;
    arena.awardsTaken |= bit;
    session.grant(Money_Gold, award->amount);
    session.send(NetPacket_IntInt(request.id, request.value, arena.awardsTaken));
}

}  // namespace localserver
