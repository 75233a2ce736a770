// Friendly duels around the fight itself: challenges, stakes, and what the day's duels earn.
#include "Classes/att/contest_attribute.h"
#include "Classes/att/row_lookup.h"
#include "Classes/netpkt/packets_battle.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/subjects.h"

namespace localserver {

void Duels::fields(XmlFields& x) {
    x("PKNum", today)("m_nGetReward", rewardTaken);
}

void writeDuels(Hero& hero, XmlFields& x) {
    hero.duels.fields(x);
}

// ---- Challenges

namespace {

// The day's first duels are; the others are for fun.
bool isForPoints(const Duels& duels) {
    const auto* activity = PKActivityAttribute::ofEachDay();
    return !activity || duels.today < activity->duels;
}

}  // namespace

// For no more than he has.
void challengeHero(Session& session, const XString& challenger) {
    constexpr uint16_t kChallenge = messageId("Challenge_PK");
    constexpr int kStake = 10;
    const int stake =
        isForPoints(session.hero().duels) ? std::min(kStake, session.hero().GetCurrency(Money_Skill)) : 0;
    session.world.challenge = {challenger, stake};
    session.send(NetPacket_IntString(kChallenge, stake, challenger));
}

void answerConsent(Session& session, const NetPacket_Int& request) {
    const auto challenge = std::exchange(session.world.challenge, {});
    if (challenge && request.value != 0) enterDuel(session, challenge->opponent, challenge->stake);
}

// Whoever is challenged accepts at once, but doesn't stake more than this: else who beats the weakest would
// soon have points without end.
void answerChallenge(Session& session, const NetPacket_IntString& request) {
    constexpr int kMostStake = 100;
    if (request.value > 0 && !isForPoints(session.hero().duels))
        return session.refuse(Topic::other, "今日的斗神点已争完，再切磋只论高下，不下赌注。");
    if (request.value > kMostStake)
        return session.refuse(Topic::other, translateFormat("对方最多押%d点斗神点。", kMostStake).c_str());
    enterDuel(session, request.text, request.value);
}

// ---- What they earn

void adviseLoser(Session& session) {
    NetPacket_BattleAward result;
    result.kind = result.battle;
    result.money = -1;
    session.send(result);
}

// A victory is worth some points even without a stake.
void endFriendlyDuel(Session& session, bool won, int stake) {
    constexpr int kVictory = 5;
    const int reward = isForPoints(session.hero().duels) ? kVictory : 0;
    won ? session.grant(Money_Skill, 2 * stake + reward) : adviseLoser(session);
    ++session.hero().duels.today;
    session.count(Active_Duel);
    answerDuelState(session, {});
}

void answerDuelState(Session& session, const NetPacket_Null&) {
    constexpr uint16_t kState = messageId("PK_SynInfo");
    const Duels& duels = session.hero().duels;
    session.send(NetPacket_IntInt(kState, duels.today, duels.rewardTaken));
}

void answerDuelReward(Session& session, const NetPacket_Null&) {
    Duels& duels = session.hero().duels;
    const auto* activity = PKActivityAttribute::ofEachDay();
    if (!activity || duels.rewardTaken || duels.today < activity->duels) return;
    if (!giveGoods(session, activity->award)) return;
    duels.rewardTaken = 1;
    answerDuelState(session, {});
}

void answerDuelExchange(Session& session, const NetPacket_Int& request) {
    const auto* activity = PKActivityAttribute::ofEachDay();
    const ItemSaleAttribute* sale = activity ? rowOrNothing(activity->exchange, request.value) : nullptr;
    if (sale) sellGoods(session, *sale);
}

}  // namespace localserver
