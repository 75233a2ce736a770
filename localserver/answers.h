// The steps with which one feature of the server leads into the next. answer_table.h lists the requests
// that it answers; the functions that do so stand in one file a feature, answers/town.cpp and the like:
//
//     void answerPing(Session& session, const NetPacket_Ping& request) { session.send(request); }
//
// What an honest game may ask, since it can't know better or has heard too late, is refused with a word; what
// only a wrong one would ask, or one that asks twice, gets no answer.
#pragma once

#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "localserver/session.h"

namespace Tarnhold {
struct NetPacket_FriendFarmData;
class BattleStageDLevelAttribute;
class HeroAttribute;
}  // namespace Tarnhold

namespace localserver {

// The frames that answer a request. None for one that is unknown, runs short or comes too early.
std::vector<Bytes> answer(Session& session, Bytes request);

// These the server also tells unasked: when a hero comes, or his day begins.
void answerCardInfo(Session& session, const NetPacket_Null& request);
void answerDailyCounters(Session& session, const NetPacket_Null& request);
void answerDuelState(Session& session, const NetPacket_Null& request);
void answerGuildMembers(Session& session, const NetPacket_Null& request);
void answerLuxuryInfo(Session& session, const NetPacket_Null& request);
void answerMailList(Session& session, const NetPacket_Int& request);
void answerOnlineAwardInfo(Session& session, const NetPacket_Null& request);
void answerVisitTimes(Session& session, const NetPacket_Null& request);
void answerWheelInfo(Session& session, const NetPacket_Null& request);
// And into these fights an ambush leads as well.
void answerArenaChallenge(Session& session, const NetPacket_Int& request);
void answerEnterBoss(Session& session, const NetPacket_Null& request);
void answerNextFloor(Session& session, const NetPacket_Null& request);

Hero newHero(const XString& name, const HeroAttribute& record, int level = 1);
// All currencies in plenty, and goods of every kind, as far as his bags have room.
void enrich(Hero& hero);

unsigned combatValueOf(const Hero& hero);
CombatValues combatValuesOf(const Hero& hero);  // what makes it up; the last is a part of the one before
unsigned petValueOf(const Hero& hero);
BattleData battleFiguresOf(const Hero& hero);
Hero heroCalled(Session& session, const XString& name);  // another player
void updateCombatValue(Session& session);  // after each of his requests, so that no answer has to think of it

// Whenever something has happened, or one of his countdowns has ended: crops ripen, gifts and gatherings are
// over, and friends return what he has done for them.
void ripenCrops(Session& session);
void tendHome(Session& session);
void leaveThroneOf(Session& session, const XString& host);  // who can't be visited any more

// The pings are the server's clock.
void recoverStamina(Session& session);
bool beginDay(Hero& hero);               // false when it has begun before, or is his first
void passMidnight(Session& session);     // before he is answered; nothing happens while his day lasts
void tellOfSevenDays(Session& session);  // of the gifts for newcomers
void askToSignIn(Session& session);      // in the town, when anything waits; a hero's first day has nothing

void sendHeroOrAskForOne(Session& session);
void sendCompanions(Session& session);
void sendGoodsAgain(Session& session);  // to a client that may have missed what came and went
void tellOfNumbers(Session& session);   // likewise: his level, money and points
void tellOfOffers(Session& session);    // likewise: which of those that each player has once he has had
// What he has paid for, and may still take: the latest roll for a pet, and for his spirit.
void offerAptitudes(Session& session);
void offerTraining(Session& session);
void welcome(Session& session);  // whose subjects have come: into the town
void tellOfVipLevel(Session& session);
void sendIntoTown(Session& session, const XString& command = {});  // for the client to run there
void travel(Session& session, const XString& path, int x, int y, const XString& command);  // to that map
void sendOffersForMoney(Session& session);
void openLotteries(Session& session);
void welcomeNewcomer(Hero& hero);          // he gets a present, and the days of his offers begin
void sendNewcomersTime(Session& session);  // to a hero who has been welcomed
bool grantTalismans(Hero& hero);           // for the tombs; false when he has the day's already
void mailFirstPayGifts(Session& session);
void mailBossAward(Session& session, int rank);
void mailWarAward(Session& session, int rank);
void beginGuildDay(Hero& hero);
void tellMasterWhoApplies(Session& session);
void tellOfWar(Session& session);      // to a hero who comes into a town, or back from his fight in it
void runWar(Session& session);         // as runBattle()
void callToWar(Session& session, int64_t begin);  // a moment that may have passed
void remindOfCrops(Session& session);  // by a notice, until he has been at home
int throneLevelAt(int heroLevel);      // it rises by itself
unsigned expShare(int heroLevel, unsigned percent);  // of what that level asks for
void tellOfHome(Session& session);     // whose throne has risen
NetPacket_FriendFarmData homeOf(const Hero& hero, const XString& player);  // as the hero may see it
void grantCrop(Session& session, int kind, int quality, int percent);
void tellOfFriend(Session& session, const XString& name);  // whose entry in the list has changed
void reviewMissions(Session& session);                     // after each request: some ask for what he has
void countTalk(Session& session, const _GUID& npc);
void enterStage(Session& session, uint32_t level);
void bringHelper(Session& session);  // into the battle that has just begun
void challengeHero(Session& session, const XString& challenger);
// A friendly one has a stake, if only of 0 points, and counts for the day.
void enterDuel(Session& session, const XString& opponent, std::optional<int> stake = {});
void endFriendlyDuel(Session& session, bool won, int stake);
void adviseLoser(Session& session);  // of a duel: how he grows stronger, for him to read in the town
void runBattle(Session& session);    // between requests, several times a second
void ambushByAnybody(Session& session);
void countKill(Session& session, const _GUID& monster);
void tellOfTraining(Session& session);        // which of its battles are open to him today
void serveTea(Session& session, int period);  // 0: no longer
void tellOfTea(Session& session);             // while it is served
void huntThief(Session& session, int turn);   // 0: no longer
void tellOfThief(Session& session);           // while he is hunted
void callBoss(Session& session, int status);  // or send him away
bool isThiefHunt(const BattleStageDLevelAttribute& level);
void passStageLevel(Session& session, uint32_t level, int grade);
void countSweep(Session& session, const BattleStageDLevelAttribute& level);

enum class LostItem { ofBattle = 0, firstPass = 1, treasureBox = 4 };  // as the client's mailbox names them
// The latter when the bag is full: then it tells him so, and answers false. Else its caller tells of it.
bool giveOrMail(Session& session, const _GUID& item, LostItem occasion, int count = 1);

}  // namespace localserver
