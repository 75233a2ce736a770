// Every request that the server answers: its id, who may ask, the function that answers, and the packet class
// of its body. The functions stand in one file a feature, answers_town.cpp and the like:
//
//     void answerPing(Session& session, const NetPacket_Ping& request) { session.send(request); }
#pragma once

#include "Classes/subject/qx_subject_mission_daily.h"
#include "localserver/session.h"

// clang-format off
#define LOCAL_SERVER_ANSWERS(ANSWER) \
    /* connection */ \
    ANSWER(17, listClient, answerServerList, NetPacket_IntIntString) \
    ANSWER(6, anybody, answerVersionCheck, NetPacket_IntIntString) \
    ANSWER(10, anybody, answerPing, NetPacket_Ping) \
    ANSWER(18, anybody, answerAwardQuery, NetPacket_StringString) \
    /* files */ \
    ANSWER(2, anybody, answerDownload, NetPacket_IntIntString) \
    /* account */ \
    ANSWER(34, anybody, answerLogin, NetPacket_5String) \
    ANSWER(37, anybody, answerNewAccount, NetPacket_5String) \
    ANSWER(35, account, answerBindAccount, NetPacket_5String) \
    ANSWER(36, account, answerNewPassword, NetPacket_4String) \
    ANSWER(5, anybody, answerAuthQuery, NetPacket_StringString) \
    ANSWER(156, anybody, answerReconnect, NetPacket_StringString) \
    /* hero */ \
    ANSWER(39, account, answerNewHero, NetPacket_NewHero) \
    ANSWER(41, hero, answerSubject, NetPacket_Int) \
    ANSWER(429, hero, answerStaminaTime, NetPacket_Null) \
    ANSWER(149, hero, answerBuyStamina, NetPacket_Null) \
    /* town */ \
    ANSWER(46, hero, answerUnits, NetPacket_Int) \
    ANSWER(45, hero, answerUnit, NetPacket_Int) \
    ANSWER(107, hero, answerMove, NetPacket_IntInt) \
    ANSWER(82, hero, answerTalk, NetPacket_IntInt) \
    ANSWER(83, hero, answerBuy, NetPacket_IntInt) \
    ANSWER(119, hero, answerGate, NetPacket_IntString) \
    ANSWER(120, hero, answerWorldMap, NetPacket_IntString) \
    ANSWER(148, hero, answerArenaTopThree, NetPacket_3String) \
    ANSWER(203, hero, answerFirstGuild, NetPacket_Null) \
    ANSWER(209, hero, answerRobSoulState, NetPacket_Null) \
    /* goods */ \
    ANSWER(67, hero, answerWallet, NetPacket_WalletSynchClient) \
    ANSWER(69, hero, answerUseGoods, NetPacket_WalletUseGoods) \
    ANSWER(65, hero, answerSortWallet, NetPacket_Int) \
    ANSWER(81, hero, answerBuySlots, NetPacket_Int) \
    ANSWER(385, hero, answerComposeFragments, NetPacket_Guid) \
    ANSWER(77, hero, answerAdvance, NetPacket_Advanced) \
    ANSWER(75, hero, answerForgeMagicEquip, NetPacket_ForgeMagicEquip) \
    ANSWER(76, hero, answerDigHole, NetPacket_IntInt) \
    ANSWER(73, hero, answerInlayGem, NetPacket_InalyGem) \
    ANSWER(72, hero, answerComposeGems, NetPacket_IntInt) \
    ANSWER(74, hero, answerComposeInHole, NetPacket_IntInt) \
    /* skills and fashion */ \
    ANSWER(298, hero, answerSkillKey, NetPacket_IntInt) \
    ANSWER(299, hero, answerLearnSkill, NetPacket_Int) \
    ANSWER(300, hero, answerLearnSkill, NetPacket_Int) \
    ANSWER(302, hero, answerPassiveSkill, NetPacket_IntInt) \
    ANSWER(303, hero, answerXPSkill, NetPacket_Int) \
    ANSWER(304, hero, answerFamousSkill, NetPacket_IntInt) \
    ANSWER(369, hero, answerFashion, NetPacket_Int) \
    /* missions */ \
    ANSWER(84, hero, answerAcceptMission, NetPacket_IntInt) \
    ANSWER(85, hero, answerAbandonMission, NetPacket_Int) \
    ANSWER(86, hero, answerHandInMission, NetPacket_IntInt) \
    ANSWER(88, hero, answerBuddysMission, NetPacket_Int) \
    ANSWER(59, hero, answerRecruit, NetPacket_Guid) \
    ANSWER(270, hero, answerTreasureBox, NetPacket_Int) \
    ANSWER(241, hero, answerDailyCounters, NetPacket_Null) \
    ANSWER(243, hero, answerDailyAward, NetPacket_Int) \
    ANSWER(343, hero, answerAchievementGift, NetPacket_AchievementAwardGift) \
    ANSWER(388, hero, answerActiveChest, NetPacket_Active) \
    /* activities */ \
    ANSWER(330, hero, answerActivityState, NetPacket_IntInt) \
    ANSWER(366, hero, answerBattleActivity, NetPacket_BattleActivityServer) \
    ANSWER(367, hero, answerThiefHunt, NetPacket_Int) \
    ANSWER(368, hero, answerWayToThief, NetPacket_IntInt) \
    ANSWER(323, hero, answerTea, NetPacket_Int) \
    ANSWER(425, hero, answerWorship, NetPacket_Null) \
    ANSWER(426, hero, answerWorshipInfo, NetPacket_Null) \
    /* pets and home */ \
    ANSWER(305, hero, answerHatch, NetPacket_Int) \
    ANSWER(308, hero, answerFeedPet, NetPacket_GobbleUpArray) \
    ANSWER(309, hero, answerCarry, NetPacket_Int) \
    ANSWER(310, hero, answerCarry, NetPacket_Int) \
    ANSWER(312, hero, answerRollAptitudes, NetPacket_Int) \
    ANSWER(314, hero, answerTakeAptitudes, NetPacket_PetSureReset) \
    ANSWER(315, hero, answerOpenAcupoint, NetPacket_IntInt) \
    ANSWER(316, hero, answerGatherDan, NetPacket_Int) \
    ANSWER(317, hero, answerInlayDan, NetPacket_IntIntInt) \
    ANSWER(318, hero, answerPickDan, NetPacket_IntInt) \
    ANSWER(319, hero, answerRaiseStar, NetPacket_IntInt) \
    ANSWER(320, hero, answerFollow, NetPacket_IntInt) \
    ANSWER(91, hero, answerPlant, NetPacket_Plant) \
    ANSWER(93, hero, answerHarvest, NetPacket_IntInt) \
    ANSWER(94, hero, answerExpandFarm, NetPacket_Null) \
    ANSWER(95, hero, answerRaiseField, NetPacket_Int) \
    ANSWER(90, hero, answerCleaning, NetPacket_String) \
    ANSWER(102, hero, answerFindGoddess, NetPacket_Null) \
    ANSWER(105, hero, answerThrone, NetPacket_IntString) \
    ANSWER(96, hero, answerTheft, NetPacket_IntString) \
    ANSWER(98, hero, answerFriendHome, NetPacket_String) \
    /* society */ \
    ANSWER(57, hero, answerChat, NetPacket_Msg) \
    ANSWER(374, hero, answerVoice, NetPacket_VoiceChat) \
    ANSWER(375, hero, answerVoiceClip, NetPacket_VoiceChat_RequestData) \
    ANSWER(121, hero, answerAddAcquaintance, NetPacket_String) \
    ANSWER(123, hero, answerAddAcquaintance, NetPacket_String) \
    ANSWER(122, hero, answerDropAcquaintance, NetPacket_String) \
    ANSWER(137, hero, answerMailList, NetPacket_Int) \
    ANSWER(138, hero, answerOpenMail, NetPacket_Int64) \
    ANSWER(136, hero, answerTakeMail, NetPacket_Int64) \
    ANSWER(392, hero, answerRename, NetPacket_IntString) \
    ANSWER(160, hero, answerGuildList, NetPacket_IntInt) \
    ANSWER(158, hero, answerFoundGuild, NetPacket_String) \
    ANSWER(167, hero, answerApplyToGuild, NetPacket_String) \
    ANSWER(169, hero, answerWithdrawApplication, NetPacket_String) \
    ANSWER(163, hero, answerLeaveGuild, NetPacket_Null) \
    ANSWER(166, hero, answerDismissGuild, NetPacket_Null) \
    ANSWER(162, hero, answerGuildMembers, NetPacket_Null) \
    ANSWER(161, hero, answerGuildApplicants, NetPacket_Null) \
    ANSWER(171, hero, answerAgreeApplicant, NetPacket_String) \
    ANSWER(172, hero, answerDenyApplicant, NetPacket_String) \
    ANSWER(164, hero, answerExpelMember, NetPacket_String) \
    ANSWER(186, hero, answerGuildPosition, NetPacket_IntString) \
    ANSWER(187, hero, answerAbdicate, NetPacket_String) \
    ANSWER(189, hero, answerAnnouncement, NetPacket_String) \
    ANSWER(190, hero, answerCloseGuild, NetPacket_Int) \
    ANSWER(427, hero, answerGuildLevelSeen, NetPacket_Int) \
    ANSWER(428, hero, answerWorshipTime, NetPacket_Null) \
    ANSWER(195, hero, answerPrayer, NetPacket_Int) \
    ANSWER(201, hero, answerRaiseGuild, NetPacket_Null) \
    ANSWER(202, hero, answerGuildGift, NetPacket_Null) \
    ANSWER(198, hero, answerDonation, NetPacket_IntInt) \
    ANSWER(421, hero, answerHelpersFigures, NetPacket_String) \
    ANSWER(422, hero, answerCallHelper, NetPacket_String) \
    /* contests */ \
    ANSWER(251, hero, answerFamousPresent, NetPacket_FamousConnect) \
    ANSWER(255, hero, answerFamousVisit, NetPacket_FamousVisit) \
    ANSWER(258, hero, answerFormation, NetPacket_Int) \
    ANSWER(256, hero, answerVisitTimes, NetPacket_Null) \
    ANSWER(327, hero, answerTraining, NetPacket_OriginalSpirit) \
    ANSWER(139, hero, answerArenaRecord, NetPacket_Null) \
    ANSWER(140, hero, answerArenaRivals, NetPacket_Null) \
    ANSWER(141, hero, answerArenaChallenge, NetPacket_Int) \
    ANSWER(142, hero, answerArenaCooldown, NetPacket_Null) \
    ANSWER(143, hero, answerArenaPurchase, NetPacket_Null) \
    ANSWER(144, hero, answerArenaHistory, NetPacket_Null) \
    ANSWER(146, hero, answerArenaTopList, NetPacket_Null) \
    ANSWER(147, hero, answerArenaAward, NetPacket_Int) \
    ANSWER(214, hero, answerWorldBossState, NetPacket_Null) \
    ANSWER(215, hero, answerEnterBoss, NetPacket_Null) \
    ANSWER(216, hero, answerBossInfo, NetPacket_Null) \
    ANSWER(268, hero, answerBossJoined, NetPacket_Int) \
    ANSWER(412, hero, answerOpenWar, NetPacket_Null) \
    ANSWER(413, hero, answerJoinWar, NetPacket_Null) \
    ANSWER(408, hero, answerLeaveWar, NetPacket_Null) \
    ANSWER(395, hero, answerChallenge, NetPacket_IntString) \
    ANSWER(400, hero, answerConsent, NetPacket_Int) \
    ANSWER(401, hero, answerDuelState, NetPacket_Null) \
    ANSWER(402, hero, answerDuelReward, NetPacket_Null) \
    ANSWER(403, hero, answerDuelExchange, NetPacket_Int) \
    ANSWER(396, hero, answerHeroMoves, NetPacket_IntInt) \
    ANSWER(357, hero, answerNextFloor, NetPacket_Null) \
    ANSWER(358, hero, answerTenFloors, NetPacket_Int) \
    ANSWER(359, hero, answerResetTower, NetPacket_Null) \
    ANSWER(363, hero, answerTowerList, NetPacket_Null) \
    ANSWER(389, hero, answerPetBoard, NetPacket_Null) \
    ANSWER(390, hero, answerRankingBoard, NetPacket_Int) \
    /* offers */ \
    ANSWER(70, hero, answerTreasureTime, NetPacket_Int) \
    ANSWER(71, hero, answerRenewTreasures, NetPacket_Null) \
    ANSWER(11, hero, answerPayment, NetPacket_IntString) \
    ANSWER(337, hero, answerCardInfo, NetPacket_Null) \
    ANSWER(336, hero, answerCardGold, NetPacket_Null) \
    ANSWER(213, hero, answerRedeemCode, NetPacket_String) \
    ANSWER(331, hero, answerTreasureBowl, NetPacket_Int) \
    ANSWER(332, hero, answerNewcomersOffer, NetPacket_Int) \
    ANSWER(333, hero, answerNewcomersTime, NetPacket_Null) \
    ANSWER(334, hero, answerBowlRecords, NetPacket_Null) \
    ANSWER(376, hero, answerStoreVersion, NetPacket_Store_Version) \
    ANSWER(379, hero, answerWholeStore, NetPacket_StoreAll) \
    ANSWER(380, hero, answerStoreBuy, NetPacket_StoreBuy) \
    ANSWER(381, hero, answerVipBag, NetPacket_VIPStore_Buy) \
    ANSWER(419, hero, answerExchangeCoin, NetPacket_Int) \
    ANSWER(237, hero, answerLevelGift, NetPacket_Int) \
    ANSWER(238, hero, answerTotalLoginGift, NetPacket_Int) \
    ANSWER(239, hero, answerLoginReward, NetPacket_LandRewardServer) \
    ANSWER(386, hero, answerSevenDayGift, NetPacket_LoginSevenDay) \
    ANSWER(372, hero, answerOnlineAwardInfo, NetPacket_Null) \
    ANSWER(371, hero, answerOnlineAward, NetPacket_Null) \
    ANSWER(353, hero, answerWheelInfo, NetPacket_Null) \
    ANSWER(352, hero, answerWheel, NetPacket_Int) \
    ANSWER(347, hero, answerLuxuryInfo, NetPacket_Null) \
    ANSWER(345, hero, answerLuxury, NetPacket_Int) \
    ANSWER(351, hero, answerRedeemPoints, NetPacket_Int) \
    ANSWER(346, hero, answerPointsGift, NetPacket_Int) \
    ANSWER(350, hero, answerBestArchers, NetPacket_Null) \
    ANSWER(424, hero, answerTombs, NetPacket_Null) \
    ANSWER(423, hero, answerRaid, NetPacket_Int) \
    /* another player's details */ \
    ANSWER(52, hero, answerViewPlayer, NetPacket_String) \
    ANSWER(54, hero, answerViewBuddy, NetPacket_IntString) \
    ANSWER(307, hero, answerViewPets, NetPacket_String) \
    ANSWER(56, hero, answerViewSubject, NetPacket_StringString) \
    ANSWER(53, hero, answerViewEquipment, NetPacket_IntString) \
    /* battle */ \
    ANSWER(260, hero, answerEnterBattle, NetPacket_IntInt) \
    ANSWER(262, hero, answerLeaveBattle, NetPacket_Null) \
    ANSWER(271, hero, answerSurrender, NetPacket_Null) \
    ANSWER(295, hero, answerReadyToFight, NetPacket_Null) \
    ANSWER(296, hero, answerArea, NetPacket_Int) \
    ANSWER(272, hero, answerCast, NetPacket_CastSkill) \
    ANSWER(276, hero, answerStrike, NetPacket_SkillAttack) \
    ANSWER(275, hero, answerBurst, NetPacket_Null) \
    ANSWER(277, hero, answerBurstBlow, NetPacket_Null) \
    ANSWER(279, hero, answerRevive, NetPacket_Null) \
    ANSWER(280, hero, answerPotion, NetPacket_Null) \
    ANSWER(287, hero, answerOpenChest, NetPacket_IntInt) \
    ANSWER(405, hero, answerSweep, NetPacket_Int) \
    ANSWER(404, hero, answerSweepTen, NetPacket_Int)
// clang-format on

namespace Tarnhold {
#define ANSWER(id, who, function, Request) struct Request;
LOCAL_SERVER_ANSWERS(ANSWER)
#undef ANSWER
struct NetPacket_FriendFarmData;
class BattleStageDLevelAttribute;
class HeroAttribute;
enum OpenMainBtnClassify : int;
}  // namespace Tarnhold

namespace localserver {

#define ANSWER(id, who, function, Request) void function(Session&, const Request&);
LOCAL_SERVER_ANSWERS(ANSWER)
#undef ANSWER

// The frames that answer a request. None for one that is unknown, runs short or comes too early.
std::vector<Bytes> answer(Session& session, Bytes request);

Hero newHero(const XString& name, const HeroAttribute& record, int level = 1);
// All currencies in plenty, and goods of every kind, as far as his bags have room.
void enrich(Hero& hero);

unsigned combatValueOf(const Hero& hero);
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
void tellMasterWhoApplies(Session& session);
void tellOfWar(Session& session);      // to a hero who comes into a town, or back from his fight in it
void runWar(Session& session);         // as runBattle()
void remindOfCrops(Session& session);  // by a notice, until he has been at home
int throneLevelAt(int heroLevel);      // it rises by itself
void tellOfHome(Session& session);     // whose throne has risen
NetPacket_FriendFarmData homeOf(const Hero& hero, const XString& player);  // as the hero may see it
void grantCrop(Session& session, int kind, int quality, int percent);
void tellOfFriend(Session& session, const XString& name);  // whose entry in the list has changed
void countTalk(Session& session, const _GUID& npc);
void countInDialog(Session& session, Tarnhold::OpenMainBtnClassify function);  // for missions that ask for it
void enterStage(Session& session, uint32_t level);
void bringHelper(Session& session);  // into the battle that has just begun
void challengeHero(Session& session, const XString& challenger);
// A friendly one has a stake, if only of 0 points, and counts for the day.
void enterDuel(Session& session, const XString& opponent, std::optional<int> stake = {});
void endFriendlyDuel(Session& session, bool won, int stake);
void runBattle(Session& session);  // between requests, several times a second
void ambushByAnybody(Session& session);
void countKill(Session& session, const _GUID& monster);
void countToday(Session& session, DailyCounter counter);  // for the daily missions
void beActive(Session& session, ActiveKind task);         // for activeness
void tellOfTraining(Session& session);                    // which of its battles are open to him today
void tellOfTea(Session& session);                         // while it is served
void tellOfThief(Session& session);                       // while he is hunted
bool isThiefHunt(const BattleStageDLevelAttribute& level);
void passStageLevel(Session& session, uint32_t level, int grade);
void countPass(Session& session, const BattleStageDLevelAttribute& level);  // with what it brings each time

enum class LostItem { ofBattle = 0, firstPass = 1, treasureBox = 4 };  // as the client's mailbox names them
// The latter when the bag is full, and false. Who gives it tells of it.
bool giveOrMail(Session& session, const _GUID& item, LostItem occasion, int count = 1);

}  // namespace localserver
