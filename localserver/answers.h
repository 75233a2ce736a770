// Every request that the server answers, who may ask, and the function that answers. The functions stand in
// one file a feature, answers/town.cpp and the like:
//
//     void answerPing(Session& session, const NetPacket_Ping& request) { session.send(request); }
#pragma once

#include "Classes/netpkt/requests.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "localserver/session.h"

// clang-format off
#define LOCAL_SERVER_ANSWERS(ANSWER) \
    /* connection */ \
    ANSWER(kAskForServers, listClient, answerServerList) \
    ANSWER(kVerifyVersion, anybody, answerVersionCheck) \
    ANSWER(kPing, anybody, answerPing) \
    ANSWER(kAskForAwards, anybody, answerAwardQuery) \
    /* files */ \
    ANSWER(kDownloadFile, anybody, answerDownload) \
    /* account */ \
    ANSWER(kLogIn, anybody, answerLogin) \
    ANSWER(kCreateAccount, anybody, answerNewAccount) \
    ANSWER(kBindAccount, account, answerBindAccount) \
    ANSWER(kChangePassword, account, answerNewPassword) \
    ANSWER(kQueryAuth, anybody, answerAuthQuery) \
    ANSWER(kResumeSession, anybody, answerReconnect) \
    /* hero */ \
    ANSWER(kCreateHero, account, answerNewHero) \
    ANSWER(kAskForSubject, hero, answerSubject) \
    ANSWER(kAskForStaminaTime, hero, answerStaminaTime) \
    ANSWER(kBuyStamina, hero, answerBuyStamina) \
    /* town */ \
    ANSWER(kAskForUnits, hero, answerUnits) \
    ANSWER(kAskForUnit, hero, answerUnit) \
    ANSWER(kMoveTo, hero, answerMove) \
    ANSWER(kTalkTo, hero, answerTalk) \
    ANSWER(kBuyFromShop, hero, answerBuy) \
    ANSWER(kPassGate, hero, answerGate) \
    ANSWER(kTravel, hero, answerWorldMap) \
    ANSWER(kAskForArenaTopThree, hero, answerArenaTopThree) \
    ANSWER(kAskForFirstGuilds, hero, answerFirstGuild) \
    ANSWER(kAskForRobSoulState, hero, answerRobSoulState) \
    /* goods */ \
    ANSWER(kAskForWallet, hero, answerWallet) \
    ANSWER(kUseGoods, hero, answerUseGoods) \
    ANSWER(kSortWallet, hero, answerSortWallet) \
    ANSWER(kBuySlots, hero, answerBuySlots) \
    ANSWER(kComposeFragments, hero, answerComposeFragments) \
    ANSWER(kAdvanceEquipment, hero, answerAdvance) \
    ANSWER(kForgeMagicEquip, hero, answerForgeMagicEquip) \
    ANSWER(kDigHole, hero, answerDigHole) \
    ANSWER(kInlayGem, hero, answerInlayGem) \
    ANSWER(kComposeGems, hero, answerComposeGems) \
    ANSWER(kComposeInHole, hero, answerComposeInHole) \
    /* skills and fashion */ \
    ANSWER(kSetSkillKey, hero, answerSkillKey) \
    ANSWER(kLearnSkill, hero, answerLearnSkill) \
    ANSWER(kRaiseSkill, hero, answerLearnSkill) \
    ANSWER(kSetPassiveSkill, hero, answerPassiveSkill) \
    ANSWER(kSetXPSkill, hero, answerXPSkill) \
    ANSWER(kSetFamousSkill, hero, answerFamousSkill) \
    ANSWER(kChangeFashion, hero, answerFashion) \
    /* missions */ \
    ANSWER(kAcceptMission, hero, answerAcceptMission) \
    ANSWER(kAbandonMission, hero, answerAbandonMission) \
    ANSWER(kHandInMission, hero, answerHandInMission) \
    ANSWER(kTakeBuddysMission, hero, answerBuddysMission) \
    ANSWER(kRecruitBuddy, hero, answerRecruit) \
    ANSWER(kDismissBuddy, hero, answerDismiss) \
    ANSWER(kOpenTreasureBox, hero, answerTreasureBox) \
    ANSWER(kAskForDailyCounters, hero, answerDailyCounters) \
    ANSWER(kTakeDailyAward, hero, answerDailyAward) \
    ANSWER(kTakeAchievementGift, hero, answerAchievementGift) \
    ANSWER(kOpenActiveChest, hero, answerActiveChest) \
    /* activities */ \
    ANSWER(kGameActivity, hero, answerActivityState) \
    ANSWER(kEnterBattleActivity, hero, answerBattleActivity) \
    ANSWER(kHuntThief, hero, answerThiefHunt) \
    ANSWER(kCarryMeToThief, hero, answerWayToThief) \
    ANSWER(kDrinkTea, hero, answerTea) \
    ANSWER(kWorship, hero, answerWorship) \
    ANSWER(kAskForWorship, hero, answerWorshipInfo) \
    /* pets and home */ \
    ANSWER(kHatchPet, hero, answerHatch) \
    ANSWER(kFeedPet, hero, answerFeedPet) \
    ANSWER(kCarryPet, hero, answerCarry) \
    ANSWER(kWithdrawPet, hero, answerCarry) \
    ANSWER(kRollAptitudes, hero, answerRollAptitudes) \
    ANSWER(kTakeAptitudes, hero, answerTakeAptitudes) \
    ANSWER(kOpenAcupoint, hero, answerOpenAcupoint) \
    ANSWER(kGatherDan, hero, answerGatherDan) \
    ANSWER(kInlayDan, hero, answerInlayDan) \
    ANSWER(kPickDan, hero, answerPickDan) \
    ANSWER(kRaisePetStar, hero, answerRaiseStar) \
    ANSWER(kLetPetFollow, hero, answerFollow) \
    ANSWER(kPlant, hero, answerPlant) \
    ANSWER(kHarvest, hero, answerHarvest) \
    ANSWER(kExpandFarm, hero, answerExpandFarm) \
    ANSWER(kRaiseField, hero, answerRaiseField) \
    ANSWER(kCleanPetHouse, hero, answerCleaning) \
    ANSWER(kFindGoddess, hero, answerFindGoddess) \
    ANSWER(kUseThrone, hero, answerThrone) \
    ANSWER(kStealCrop, hero, answerTheft) \
    ANSWER(kAskForFriendHome, hero, answerFriendHome) \
    /* society */ \
    ANSWER(kSay, hero, answerChat) \
    ANSWER(kSendVoice, hero, answerVoice) \
    ANSWER(kAskForVoice, hero, answerVoiceClip) \
    ANSWER(kAddFriend, hero, answerAddAcquaintance) \
    ANSWER(kBlockPlayer, hero, answerAddAcquaintance) \
    ANSWER(kDropAcquaintance, hero, answerDropAcquaintance) \
    ANSWER(kAskForMailList, hero, answerMailList) \
    ANSWER(kAskForMail, hero, answerOpenMail) \
    ANSWER(kAcceptNotice, hero, answerTakeMail) \
    ANSWER(kChangeName, hero, answerRename) \
    ANSWER(kAskForGuilds, hero, answerGuildList) \
    ANSWER(kFoundGuild, hero, answerFoundGuild) \
    ANSWER(kApplyToGuild, hero, answerApplyToGuild) \
    ANSWER(kWithdrawApplication, hero, answerWithdrawApplication) \
    ANSWER(kLeaveGuild, hero, answerLeaveGuild) \
    ANSWER(kDismissGuild, hero, answerDismissGuild) \
    ANSWER(kAskForGuildMembers, hero, answerGuildMembers) \
    ANSWER(kAskForApplicants, hero, answerGuildApplicants) \
    ANSWER(kAgreeApplicant, hero, answerAgreeApplicant) \
    ANSWER(kDenyApplicant, hero, answerDenyApplicant) \
    ANSWER(kExpelMember, hero, answerExpelMember) \
    ANSWER(kSetGuildPosition, hero, answerGuildPosition) \
    ANSWER(kAbdicate, hero, answerAbdicate) \
    ANSWER(kAnnounceToGuild, hero, answerAnnouncement) \
    ANSWER(kForbidApplications, hero, answerCloseGuild) \
    ANSWER(kGuildLevelSeen, hero, answerGuildLevelSeen) \
    ANSWER(kAskForWorshipTime, hero, answerWorshipTime) \
    ANSWER(kPrayInGuild, hero, answerPrayer) \
    ANSWER(kRaiseGuild, hero, answerRaiseGuild) \
    ANSWER(kTakeGuildStamina, hero, answerGuildGift) \
    ANSWER(kDonateToGuild, hero, answerDonation) \
    ANSWER(kAskForHelpersFigures, hero, answerHelpersFigures) \
    ANSWER(kCallHelper, hero, answerCallHelper) \
    /* contests */ \
    ANSWER(kGiveToFamous, hero, answerFamousPresent) \
    ANSWER(kVisitFamous, hero, answerFamousVisit) \
    ANSWER(kRaiseFormation, hero, answerFormation) \
    ANSWER(kAskForVisitTimes, hero, answerVisitTimes) \
    ANSWER(kTrainSpirit, hero, answerTraining) \
    ANSWER(kAskForArenaRecord, hero, answerArenaRecord) \
    ANSWER(kAskForArenaRivals, hero, answerArenaRivals) \
    ANSWER(kChallengeArenaRival, hero, answerArenaChallenge) \
    ANSWER(kClearArenaCooldown, hero, answerArenaCooldown) \
    ANSWER(kBuyArenaChallenge, hero, answerArenaPurchase) \
    ANSWER(kAskForArenaHistory, hero, answerArenaHistory) \
    ANSWER(kAskForArenaTopList, hero, answerArenaTopList) \
    ANSWER(kTakeArenaAward, hero, answerArenaAward) \
    ANSWER(kAskForBossState, hero, answerWorldBossState) \
    ANSWER(kEnterBossFight, hero, answerEnterBoss) \
    ANSWER(kAskForBossInfo, hero, answerBossInfo) \
    ANSWER(kBossFightEntered, hero, answerBossJoined) \
    ANSWER(kOpenDynastyWar, hero, answerOpenWar) \
    ANSWER(kJoinDynastyWar, hero, answerJoinWar) \
    ANSWER(kLeaveDynastyWar, hero, answerLeaveWar) \
    ANSWER(kChallengeToDuel, hero, answerChallenge) \
    ANSWER(kAnswerChallenge, hero, answerConsent) \
    ANSWER(kAskForDuelState, hero, answerDuelState) \
    ANSWER(kTakeDuelReward, hero, answerDuelReward) \
    ANSWER(kExchangeDuelPoints, hero, answerDuelExchange) \
    ANSWER(kReportPosition, hero, answerHeroMoves) \
    ANSWER(kAttackNextFloor, hero, answerNextFloor) \
    ANSWER(kAttackTenFloors, hero, answerTenFloors) \
    ANSWER(kResetTower, hero, answerResetTower) \
    ANSWER(kAskForTowerTopList, hero, answerTowerList) \
    ANSWER(kAskForPetRanking, hero, answerPetBoard) \
    ANSWER(kAskForRanking, hero, answerRankingBoard) \
    /* offers */ \
    ANSWER(kAskForTreasureTime, hero, answerTreasureTime) \
    ANSWER(kRenewTreasures, hero, answerRenewTreasures) \
    ANSWER(kPaymentDone, hero, answerPayment) \
    ANSWER(kAskForMonthlyCard, hero, answerCardInfo) \
    ANSWER(kTakeMonthlyGold, hero, answerCardGold) \
    ANSWER(kRedeemCode, hero, answerRedeemCode) \
    ANSWER(kReturnCharge, hero, answerTreasureBowl) \
    ANSWER(kBuyNewbieGoods, hero, answerNewcomersOffer) \
    ANSWER(kAskForNewbieTime, hero, answerNewcomersTime) \
    ANSWER(kAskForChargeRecords, hero, answerBowlRecords) \
    ANSWER(kAskForStoreVersion, hero, answerStoreVersion) \
    ANSWER(kAskForStore, hero, answerWholeStore) \
    ANSWER(kBuyFromStore, hero, answerStoreBuy) \
    ANSWER(kBuyVIPBag, hero, answerVipBag) \
    ANSWER(kExchangeCoin, hero, answerExchangeCoin) \
    ANSWER(kTakeLevelGift, hero, answerLevelGift) \
    ANSWER(kTakeTotalLoginGift, hero, answerTotalLoginGift) \
    ANSWER(kTakeLandReward, hero, answerLoginReward) \
    ANSWER(kTakeSevenDayGift, hero, answerSevenDayGift) \
    ANSWER(kAskForOnlineAward, hero, answerOnlineAwardInfo) \
    ANSWER(kTakeOnlineAward, hero, answerOnlineAward) \
    ANSWER(kAskForWheel, hero, answerWheelInfo) \
    ANSWER(kSpinWheel, hero, answerWheel) \
    ANSWER(kAskForShootSun, hero, answerLuxuryInfo) \
    ANSWER(kShootSun, hero, answerLuxury) \
    ANSWER(kRedeemPoints, hero, answerRedeemPoints) \
    ANSWER(kTakePointsGift, hero, answerPointsGift) \
    ANSWER(kAskForBestArchers, hero, answerBestArchers) \
    ANSWER(kAskForTombs, hero, answerTombs) \
    ANSWER(kRaidTomb, hero, answerRaid) \
    /* another player's details */ \
    ANSWER(kViewPlayer, hero, answerViewPlayer) \
    ANSWER(kViewBuddy, hero, answerViewBuddy) \
    ANSWER(kViewPets, hero, answerViewPets) \
    ANSWER(kViewSubject, hero, answerViewSubject) \
    ANSWER(kViewEquipment, hero, answerViewEquipment) \
    /* battle */ \
    ANSWER(kEnterStage, hero, answerEnterBattle) \
    ANSWER(kLeaveBattle, hero, answerLeaveBattle) \
    ANSWER(kSurrender, hero, answerSurrender) \
    ANSWER(kReadyToFight, hero, answerReadyToFight) \
    ANSWER(kAskForWave, hero, answerArea) \
    ANSWER(kCastSkill, hero, answerCast) \
    ANSWER(kReportHits, hero, answerStrike) \
    ANSWER(kStartBurst, hero, answerBurst) \
    ANSWER(kBurstBlow, hero, answerBurstBlow) \
    ANSWER(kRevive, hero, answerRevive) \
    ANSWER(kDrinkPotion, hero, answerPotion) \
    ANSWER(kOpenChest, hero, answerOpenChest) \
    ANSWER(kSweepOnce, hero, answerSweep) \
    ANSWER(kSweepTenTimes, hero, answerSweepTen)
// clang-format on

namespace Tarnhold {
struct NetPacket_FriendFarmData;
class BattleStageDLevelAttribute;
class HeroAttribute;
enum OpenMainBtnClassify : int;
}  // namespace Tarnhold

namespace localserver {

#define ANSWER(request, who, function) void function(Session&, const decltype(request)::Packet&);
LOCAL_SERVER_ANSWERS(ANSWER)
#undef ANSWER

// The frames that answer a request. None for one that is unknown, runs short or comes too early.
std::vector<Bytes> answer(Session& session, Bytes request);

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

// The pings are the server's clock; at midnight the client says more.
void recoverStamina(Session& session);
bool beginDay(Hero& hero);               // false when his day has begun before
void passMidnight(Session& session);     // nothing happens while his day lasts
void tellOfSevenDays(Session& session);  // of the gifts for newcomers
void askToSignIn(Session& session);      // in the town, when anything waits; a hero's first day has nothing

// Steps with which one feature leads into the next.
void sendHeroOrAskForOne(Session& session);
void sendCompanions(Session& session);
void sendGoodsAgain(Session& session);  // to a client that may have missed what came and went
void tellOfNumbers(Session& session);   // likewise: his level, money and points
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
void countInDialog(Session& session, Tarnhold::OpenMainBtnClassify function);  // for missions that ask for it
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
void countToday(Session& session, DailyCounter counter);  // for the daily missions
void beActive(Session& session, ActiveKind task);         // for activeness
void tellOfTraining(Session& session);                    // which of its battles are open to him today
void serveTea(Session& session, int period);              // 0: no longer
void tellOfTea(Session& session);                         // while it is served
void huntThief(Session& session, int turn);               // likewise
void tellOfThief(Session& session);                       // while he is hunted
void callBoss(Session& session, int status);              // or send him away
bool isThiefHunt(const BattleStageDLevelAttribute& level);
void passStageLevel(Session& session, uint32_t level, int grade);
void countPass(Session& session, const BattleStageDLevelAttribute& level);  // with what it brings each time

enum class LostItem { ofBattle = 0, firstPass = 1, treasureBox = 4 };  // as the client's mailbox names them
// The latter when the bag is full, and false. Who gives it tells of it.
bool giveOrMail(Session& session, const _GUID& item, LostItem occasion, int count = 1);

}  // namespace localserver
