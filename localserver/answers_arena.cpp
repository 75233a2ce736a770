// The arena: the hero's place in it, and the six rivals ahead of him.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/subject/qx_subject_athletics.h"
#include "localserver/answers.h"
#include "localserver/arena.h"
#include "localserver/goods.h"

namespace localserver {

namespace {

constexpr unsigned kLastRank = 501;

// A newcomer begins at the end.
unsigned rankOf(Session& session) {
    if (session.hero().GetSingleValue(SingleValue_Rank) == 0) session.set(SingleValue_Rank, kLastRank);
    return session.hero().GetSingleValue(SingleValue_Rank);
}

}  // namespace

void sendArenaRecord(Session& session) {
    Arena& arena = session.hero().arena;
    NetPacket_AthleticsRecord record;
    record.rank = rankOf(session);
    record.challengesUsed = arena.challengesUsed;
    record.challengesBought = arena.challengesBought;
    if (arena.bestRank == 0 || record.rank < arena.bestRank) arena.bestRank = record.rank;
    session.send(record);
}

void Arena::fields(XmlFields& x) {
    x("MaxR", bestRank)("CC", challengesUsed)("AC", challengesBought)("RTA", awardsTaken);
}

void writeArena(Hero& hero, XmlFields& x) {
    hero.arena.fields(x);
}

void answerArenaRivals(Session& session, const NetPacket_Null&) {
    sendArenaRecord(session);
    NetPacket_AthleticsForward ahead;
    for (unsigned rank = rankOf(session) - 1; rank > 0 && ahead.rivals.size() < ahead.kMostRivals; --rank) {
        const Rival rival = rivalAt(session.hero(), rank);
        auto& line = ahead.rivals.emplace_back();
        line.rank = uint16_t(rank);
        line.name = rival.hero.name;
        line.profession = rival.monster ? 0 : uint8_t(rival.hero.profession);
        line.levelOrNpc = rival.monster ? rival.monster->ID : unsigned(rival.hero.level);
        line.combat = combatValueOf(rival.hero);
    }
    session.send(ahead);
}

void answerArenaChallenge(Session& session, const NetPacket_Int& request) {
    Arena& arena = session.hero().arena;
    const unsigned places = unsigned(request.value), rank = rankOf(session);
    if (places < 1 || places > NetPacket_AthleticsForward::kMostRivals || places >= rank) return;
    if (arena.challengesUsed >= QXAthleticsSubject::kDailyChallenges) return;
    ++arena.challengesUsed;
    session.world.battle = enterArena(session, rank - places);
}

void endChallenge(Session& session, unsigned newRank) {
    if (newRank != 0) session.set(SingleValue_Rank, newRank);
    answerArenaRivals(session, NetPacket_Null());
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
    const TopListAwardAtt* award = rowOrNothing(theAtt.global().arenaRankAwards, request.value);
    if (!award || arena.bestRank == 0 || int(arena.bestRank) > award->rank) return;
    const int32_t bit = 1 << std::min(request.value, 31);
    if ((arena.awardsTaken & bit) || (award->gift && !giveGoods(session, award->gift))) return;
    arena.awardsTaken |= bit;
    session.grant(Money_Gold, award->amount);
    session.send(NetPacket_IntInt(request.id, request.value, arena.awardsTaken));
}

}  // namespace localserver
