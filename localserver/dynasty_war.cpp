#include "localserver/dynasty_war.h"

#include <numeric>

#include "Classes/att/contest_tables.h"
#include "Classes/netpkt/packets_boss.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "localserver/calendar.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/people.h"

namespace localserver {

namespace {

using namespace std::chrono_literals;

constexpr uint16_t kStage = messageId("DynastyFightStart"), kTotals = messageId("DynastyFightTotalPoint"),
                   kReport = messageId("DynastyStrMessage"), kUntilFight = messageId("DynastyReadyTime"),
                   kUntilEnd = messageId("DynastyEndTime"), kUntilStart = messageId("DynastyTotalReadyTime");
constexpr int kPreparation = 20;
constexpr auto kBreath = 15s, kBetweenReports = 4s;
constexpr uint32_t kRival = 1;
constexpr const char* kSideNames[] = {"青旗", "赤旗"};
enum class About { others, player };

DynastyWar& warOf(Session& session) {
    return session.world.war;
}

DynastyWar::Fighter& ownOf(DynastyWar& war) {
    return war.sides[size_t(war.ownSide)].back();
}

int lengthOfWar() {
    const std::vector<int>& time = contestTables().DynastyTime;  // hour, minute, minutes
    return 60 * (time.size() == 3 ? time[2] : 20);
}

unsigned pointsOf(const DynastyWar::Side& side) {
    return std::accumulate(side.begin(), side.end(), 0u,
                           [](unsigned sum, const auto& fighter) { return sum + fighter.points; });
}

// Those who are about as strong as the hero.
void gatherOthers(DynastyWar& war, const Hero& hero) {
    constexpr unsigned kOthers = 22;
    const unsigned first =
        std::clamp(placeOfEqual(hero), kOthers / 2 + 1, kPeople - kOthers / 2 + 1) - kOthers / 2;
    for (unsigned i = 0; i < kOthers; ++i)
        war.sides[i % 2].push_back({nameOfRival(first + i)});
}

// ---- What the player is told

void report(Session& session, About about, const XString& text) {
    session.send(NetPacket_IntString(kReport, int(about), text));
}

void sendSides(Session& session) {
    const DynastyWar& war = warOf(session);
    session.send(NetPacket_IntInt(kTotals, int(pointsOf(war.sides[0])), int(pointsOf(war.sides[1]))));
    for (uint32_t side = 0; side < 2; ++side) {
        constexpr size_t kPlaces = 10;
        // Backwards: the player stands before those who have as many points, as his own place says.
        DynastyWar::Side best(war.sides[side].rbegin(), war.sides[side].rend());
        std::ranges::stable_sort(best, std::greater(), &DynastyWar::Fighter::points);
        best.resize(std::min(best.size(), kPlaces));
        NetPacket_Dynasty_RankList list;
        list.side = side;
        for (const auto& fighter : best)
            list.ranks.push_back({.score = fighter.points, .name = fighter.name});
        session.send(list);
    }
}

int ownRank(DynastyWar& war) {
    const unsigned points = ownOf(war).points;
    return 1 + int(std::ranges::count_if(war.sides[size_t(war.ownSide)],
                                         [&](const auto& fighter) { return fighter.points > points; }));
}

void sendOwnRecord(Session& session) {
    DynastyWar& war = warOf(session);
    NetPacket_SelfInfo own;
    own.side = war.ownSide;
    own.mayJoin = war.isOn() && !war.takesPart;
    if (war.ownSide >= 0) {
        own.wins = war.wins;
        own.fights = war.fights;
        own.points = ownOf(war).points;
        own.shownValues = {ownOf(war).streak, war.bestStreak, unsigned(ownRank(war))};
    }
    session.send(own);
}

void sendTime(Session& session) {
    DynastyWar& war = warOf(session);
    session.send(NetPacket_Int(war.stage == war.prepared ? kUntilStart : kUntilEnd,
                               secondsTo(war.stageEnds, lengthOfWar())));
}

// ---- Points

unsigned pointsFor(const std::vector<DynastyJoin>& awards) {
    return awards.empty() ? 0 : unsigned(awards[0].points);
}

void countFight(DynastyWar::Fighter& winner, DynastyWar::Fighter& loser) {
    const ContestTables& data = contestTables();
    ++winner.streak;
    winner.points += pointsFor(data.dynastyWinAwards);
    for (const DynastyPoint& bonus : data.DynastyWinPoint) {
        if (unsigned(bonus.wins) == winner.streak) winner.points += unsigned(bonus.points);
    }
    loser.streak = 0;
    loser.points += pointsFor(data.dynastyLoseAwards);
}

void givePrize(Session& session, const std::vector<DynastyJoin>& awards) {
    if (awards.empty() || !awards[0].prize.item) return;
    const Prize& prize = awards[0].prize;
    if (giveOrMail(session, prize.item, LostItem::ofBattle, prize.count))
        tellOfGifts(session, {{prize.item, prize.count}});
}

// ---- Fights

size_t anyOther(const DynastyWar& war, size_t side) {
    const size_t others = war.sides[side].size() - (war.ownSide == int(side));
    return size_t(lrand48()) % others;
}

void othersFight(Session& session, bool isSeen) {
    DynastyWar& war = warOf(session);
    war.nextReport = Clock::now() + kBetweenReports;
    const size_t side = size_t(lrand48()) % 2;
    auto &winner = war.sides[side][anyOther(war, side)],
         &loser = war.sides[1 - side][anyOther(war, 1 - side)];
    countFight(winner, loser);
    if (!isSeen) return;
    report(session, About::others, translateFormat("%s战胜了%s。", winner.name.c_str(), loser.name.c_str()));
    sendSides(session);
    sendOwnRecord(session);  // his place may have changed
}

void prepareFight(Session& session) {
    DynastyWar& war = warOf(session);
    if (war.stage != war.running || !war.takesPart || secondsUntil(war.stageEnds) <= 0) return;
    war.nextFight = Clock::now() + kBreath;
    session.send(NetPacket_Int(kUntilFight, int(kBreath.count())));
}

void beginFight(Session& session) {
    DynastyWar& war = warOf(session);
    war.nextFight = {};
    const auto enemies = size_t(1 - war.ownSide);
    war.rival = anyOther(war, enemies);
    enterDuel(session, war.sides[enemies][war.rival].name);
    war.fight = session.world.battle;
}

// Whoever has left early has lost.
void countOwnFight(Session& session) {
    DynastyWar& war = warOf(session);
    const auto fight = std::exchange(war.fight, nullptr);
    const bool won = fight->isOver && fight->hero().isAlive() && !fight->findAlive(kRival);
    auto &own = ownOf(war), &rival = war.sides[size_t(1 - war.ownSide)][war.rival];
    const unsigned before = own.points;
    won ? countFight(own, rival) : countFight(rival, own);
    ++war.fights;
    war.wins += won;
    war.bestStreak = std::max(war.bestStreak, own.streak);
    givePrize(session, won ? contestTables().dynastyWinAwards : contestTables().dynastyLoseAwards);
    report(session, About::player,
           translateFormat(won ? "你赢得一战，积分+%u。" : "你输了一战，积分+%u。", own.points - before));
    sendSides(session);
    sendOwnRecord(session);
}

// ---- The war's course

void tellStage(Session& session) {
    const int stage = warOf(session).stage;
    if (std::exchange(session.toldWar, stage) != stage) session.send(NetPacket_Int(kStage, stage));
}

void begin(Session& session) {
    DynastyWar& war = warOf(session);
    war.stage = war.running;
    war.stageEnds += lengthOfWar();
    tellStage(session);
    if (!war.isWatched) return;
    sendTime(session);
    report(session, About::player, translate("朝代大战活动开始了！"));
    prepareFight(session);
}

void end(Session& session) {
    DynastyWar& war = warOf(session);
    war.stage = war.over;
    war.takesPart = false;
    const bool second = pointsOf(war.sides[1]) > pointsOf(war.sides[0]);
    tellStage(session);
    if (war.fights != 0) mailWarAward(session, ownRank(war));
    if (!war.isWatched) return;
    session.send(NetPacket_Int(kUntilFight, 0));
    report(session, About::player, translateFormat("大战结束，%s获胜！", translate(kSideNames[second])));
    sendOwnRecord(session);
}

}  // namespace

void runWar(Session& session) {
    DynastyWar& war = warOf(session);
    const auto now = Clock::now();
    if (!war.isOn() || war.stageEnds == 0) return;
    const auto& battle = session.world.battle;
    const bool isAway = battle && !battle->isOver;
    if (isAway) war.nextFight = {};  // he gets his breath when he is back
    // The fight in which the end finds him still counts.
    if (const int64_t late = -secondsUntil(war.stageEnds); late >= 0 && !war.fight)
        return war.stage == war.prepared && late < lengthOfWar() ? begin(session) : end(session);
    if (war.stage == war.running && now >= war.nextReport && !war.sides[0].empty())
        othersFight(session, war.isWatched && !isAway);
    if (war.nextFight != Clock::time_point() && now >= war.nextFight) beginFight(session);
}

void callToWar(Session& session, int64_t begin) {
    DynastyWar& war = warOf(session);
    if (war.isOn()) return;
    war = {};
    war.stage = war.prepared;
    war.stageEnds = begin;
    if (secondsUntil(begin) > 0) tellStage(session);
}

void tellOfWar(Session& session) {
    DynastyWar& war = warOf(session);
    if (war.isOn()) tellStage(session);
    if (war.fight) countOwnFight(session);
    prepareFight(session);
}

void answerOpenWar(Session& session, const NetPacket_Null&) {
    constexpr uint16_t kOpen = messageId("DynastyOpenDialog");
    DynastyWar& war = warOf(session);
    if (!war.isOn()) return session.refuse(Topic::other, "当前不是活动时间");
    if (war.sides[0].empty()) gatherOthers(war, session.hero());
    if (war.stageEnds == 0) war.stageEnds = secondsFromNow(kPreparation);
    war.isWatched = true;
    session.send(NetPacket_Null(kOpen));
    sendTime(session);
    sendSides(session);
    sendOwnRecord(session);
    report(session, About::player,
           translate(war.stage == war.prepared ? "朝代大战已经准备完毕，请大家踊跃报名！"
                                               : "朝代大战活动开始了！"));
}

void answerJoinWar(Session& session, const NetPacket_Null&) {
    DynastyWar& war = warOf(session);
    if (!war.isOn() || !war.isWatched || war.takesPart) return;
    war.takesPart = true;
    if (war.ownSide < 0) {
        war.ownSide = pointsOf(war.sides[1]) < pointsOf(war.sides[0]);  // the weaker one
        war.sides[size_t(war.ownSide)].push_back(
            {session.hero().name, pointsFor(contestTables().dynastyJoinAwards)});
        if (!session.world.hours.war || !std::exchange(session.hero().progress.today.joinedWar, true))
            givePrize(session, contestTables().dynastyJoinAwards);
    }
    report(session, About::player,
           translateFormat("你加入了%s。", translate(kSideNames[size_t(war.ownSide)])));
    sendSides(session);
    sendOwnRecord(session);
    prepareFight(session);
}

void answerLeaveWar(Session& session, const NetPacket_Null& request) {
    warOf(session).withdraw();
    session.send(request);
}

}  // namespace localserver
