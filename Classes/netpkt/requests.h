// Every request that the game sends: its name, the packet class that writes its body, and its id. An answer
// often has the id of its request: what the server sends stands in messages.h.
//
//     sendRequest(kHarvest(field, useGold));
//
// What carries more than a few plain values has a packet class of its own, which knows its id.
#pragma once

#include "Classes/netpkt/packets_generic.h"

namespace Tarnhold {

template <class Message>
struct Request {
    using Packet = Message;

    uint16_t id;

    Message operator()(const auto&... values) const { return Message(id, values...); }
};

// The base of a packet class that only one request has: `struct NetPacket_Plant : RequestPacket<kPlant> {`.
template <auto request>
using RequestPacket = Packet<typename decltype(request)::Packet, request.id>;

struct NetPacket_AchievementAwardGift;
struct NetPacket_Active;
struct NetPacket_Advanced;
struct NetPacket_BattleActivityServer;
struct NetPacket_CastSkill;
struct NetPacket_FamousConnect;
struct NetPacket_FamousVisit;
struct NetPacket_ForgeMagicEquip;
struct NetPacket_FriendBattle_StartBattle;
struct NetPacket_GobbleUpArray;
struct NetPacket_InalyGem;
struct NetPacket_LandRewardServer;
struct NetPacket_LoginSevenDay;
struct NetPacket_Msg;
struct NetPacket_NewHero;
struct NetPacket_OriginalSpirit;
struct NetPacket_PetSureReset;
struct NetPacket_Ping;
struct NetPacket_Plant;
struct NetPacket_SkillAttack;
struct NetPacket_StoreAll;
struct NetPacket_StoreBuy;
struct NetPacket_StoreGoods;
struct NetPacket_StorePage;
struct NetPacket_Store_Version;
struct NetPacket_VIPStore_Buy;
struct NetPacket_VoiceChat;
struct NetPacket_VoiceChat_RequestData;
struct NetPacket_WalletSynchClient;
struct NetPacket_WalletUseGoods;

// ---- Connection

inline constexpr Request<NetPacket_IntIntString> kVerifyVersion{6};
inline constexpr Request<NetPacket_Ping> kPing{10};
inline constexpr Request<NetPacket_StringString> kResumeSession{156};  // after a lost line
inline constexpr Request<NetPacket_IntIntString> kDownloadFile{2};
inline constexpr Request<NetPacket_IntIntInt> kLogAction{240};        // for the server's log
inline constexpr Request<NetPacket_IntIntString> kAskForServers{17};  // the server that lists the others
inline constexpr Request<NetPacket_StringString> kAskForAwards{18};   // the award server

// ---- Account

inline constexpr Request<NetPacket_5String> kLogIn{34};
inline constexpr Request<NetPacket_5String> kCreateAccount{37};
inline constexpr Request<NetPacket_5String> kBindAccount{35};
inline constexpr Request<NetPacket_4String> kChangePassword{36};
inline constexpr Request<NetPacket_5String> kChangePasswordOutGame{kChangePassword.id};
inline constexpr Request<NetPacket_StringString> kQueryAuth{5};

// ---- Hero

inline constexpr Request<NetPacket_NewHero> kCreateHero{39};
inline constexpr Request<NetPacket_Int> kAskForSubject{41};
inline constexpr Request<NetPacket_Int> kAskForBuddy{58};
inline constexpr Request<NetPacket_IntString> kChangeName{392};
inline constexpr Request<NetPacket_Int> kChangeFashion{369};
inline constexpr Request<NetPacket_Null> kAskForStaminaTime{429};
inline constexpr Request<NetPacket_Null> kBuyStamina{149};
inline constexpr Request<NetPacket_Int> kSpeedUpTimer{104};

// ---- Town

inline constexpr Request<NetPacket_String> kMapLoaded{112};
inline constexpr Request<NetPacket_Int> kAskForUnits{46};
inline constexpr Request<NetPacket_Int> kAskForUnit{45};
inline constexpr Request<NetPacket_IntInt> kMoveTo{107};
inline constexpr Request<NetPacket_IntInt> kTalkTo{82};
inline constexpr Request<NetPacket_IntString> kPassGate{119};
inline constexpr Request<NetPacket_IntString> kTravel{120};

// ---- Goods

inline constexpr Request<NetPacket_WalletSynchClient> kAskForWallet{67};
inline constexpr Request<NetPacket_WalletUseGoods> kUseGoods{69};
inline constexpr Request<NetPacket_Int> kSortWallet{65};
inline constexpr Request<NetPacket_Int> kBuySlots{81};
inline constexpr Request<NetPacket_Guid> kComposeFragments{385};
inline constexpr Request<NetPacket_IntInt> kBuyFromShop{83};
inline constexpr Request<NetPacket_Int> kAskForTreasureTime{70};
inline constexpr Request<NetPacket_Null> kRenewTreasures{71};

// ---- Forge

inline constexpr Request<NetPacket_Advanced> kAdvanceEquipment{77};
inline constexpr Request<NetPacket_ForgeMagicEquip> kForgeMagicEquip{75};
inline constexpr Request<NetPacket_IntInt> kDigHole{76};
inline constexpr Request<NetPacket_InalyGem> kInlayGem{73};
inline constexpr Request<NetPacket_IntInt> kComposeGems{72};
inline constexpr Request<NetPacket_IntInt> kComposeInHole{74};

// ---- Skills

inline constexpr Request<NetPacket_Int> kLearnSkill{299};
inline constexpr Request<NetPacket_Int> kRaiseSkill{300};
inline constexpr Request<NetPacket_IntInt> kSetSkillKey{298};
inline constexpr Request<NetPacket_IntInt> kSetPassiveSkill{302};
inline constexpr Request<NetPacket_Int> kSetXPSkill{303};
inline constexpr Request<NetPacket_IntInt> kSetFamousSkill{304};

// ---- Missions

inline constexpr Request<NetPacket_IntInt> kAcceptMission{84};
inline constexpr Request<NetPacket_Int> kAbandonMission{85};
inline constexpr Request<NetPacket_IntInt> kHandInMission{86};
inline constexpr Request<NetPacket_Int> kTakeBuddysMission{88};
inline constexpr Request<NetPacket_Guid> kRecruitBuddy{59};
inline constexpr Request<NetPacket_Guid> kDismissBuddy{60};
inline constexpr Request<NetPacket_Null> kAskForDailyCounters{241};
inline constexpr Request<NetPacket_Int> kTakeDailyAward{243};
inline constexpr Request<NetPacket_AchievementAwardGift> kTakeAchievementGift{343};
inline constexpr Request<NetPacket_Active> kOpenActiveChest{388};

// ---- Pets

inline constexpr Request<NetPacket_Int> kHatchPet{305};
inline constexpr Request<NetPacket_GobbleUpArray> kFeedPet{308};
inline constexpr Request<NetPacket_Int> kCarryPet{309};
inline constexpr Request<NetPacket_Int> kWithdrawPet{310};
inline constexpr Request<NetPacket_IntInt> kLetPetFollow{320};
inline constexpr Request<NetPacket_Int> kRollAptitudes{312};
inline constexpr Request<NetPacket_PetSureReset> kTakeAptitudes{314};
inline constexpr Request<NetPacket_IntInt> kOpenAcupoint{315};
inline constexpr Request<NetPacket_Int> kGatherDan{316};
inline constexpr Request<NetPacket_IntIntInt> kInlayDan{317};
inline constexpr Request<NetPacket_IntInt> kPickDan{318};
inline constexpr Request<NetPacket_IntInt> kRaisePetStar{319};

// ---- Home

inline constexpr Request<NetPacket_Plant> kPlant{91};
inline constexpr Request<NetPacket_IntInt> kHarvest{93};
inline constexpr Request<NetPacket_Null> kExpandFarm{94};
inline constexpr Request<NetPacket_Int> kRaiseField{95};
inline constexpr Request<NetPacket_String> kCleanPetHouse{90};
inline constexpr Request<NetPacket_IntString> kUseThrone{105};
inline constexpr Request<NetPacket_Null> kFindGoddess{102};
inline constexpr Request<NetPacket_String> kAskForFriendHome{98};
inline constexpr Request<NetPacket_IntString> kStealCrop{96};
inline constexpr Request<NetPacket_Null> kYearnHometown{134};

// ---- Friends, chat and mail

inline constexpr Request<NetPacket_String> kAddFriend{121};
inline constexpr Request<NetPacket_String> kBlockPlayer{123};
inline constexpr Request<NetPacket_String> kDropAcquaintance{122};
inline constexpr Request<NetPacket_Msg> kSay{57};
inline constexpr Request<NetPacket_VoiceChat> kSendVoice{374};
inline constexpr Request<NetPacket_VoiceChat_RequestData> kAskForVoice{375};
inline constexpr Request<NetPacket_Null> kAskForNotices{135};
inline constexpr Request<NetPacket_Int> kAskForMailList{137};
inline constexpr Request<NetPacket_Int64> kAskForMail{138};
inline constexpr Request<NetPacket_Int64> kAcceptNotice{136};  // or take what a mail brings

// ---- Another player's details

inline constexpr Request<NetPacket_String> kViewPlayer{52};
inline constexpr Request<NetPacket_IntString> kViewBuddy{54};
inline constexpr Request<NetPacket_String> kViewPets{307};
inline constexpr Request<NetPacket_StringString> kViewSubject{56};
inline constexpr Request<NetPacket_IntString> kViewEquipment{53};

// ---- Guild

inline constexpr Request<NetPacket_IntInt> kAskForGuilds{160};
inline constexpr Request<NetPacket_Null> kAskForFirstGuilds{203};
inline constexpr Request<NetPacket_String> kFoundGuild{158};
inline constexpr Request<NetPacket_String> kApplyToGuild{167};
inline constexpr Request<NetPacket_String> kWithdrawApplication{169};
inline constexpr Request<NetPacket_Null> kLeaveGuild{163};
inline constexpr Request<NetPacket_Null> kDismissGuild{166};
inline constexpr Request<NetPacket_Null> kAskForGuildMembers{162};
inline constexpr Request<NetPacket_Null> kAskForApplicants{161};
inline constexpr Request<NetPacket_String> kAgreeApplicant{171};
inline constexpr Request<NetPacket_String> kDenyApplicant{172};
inline constexpr Request<NetPacket_String> kExpelMember{164};
inline constexpr Request<NetPacket_IntString> kSetGuildPosition{186};
inline constexpr Request<NetPacket_String> kAbdicate{187};
inline constexpr Request<NetPacket_String> kAnnounceToGuild{189};
inline constexpr Request<NetPacket_Int> kForbidApplications{190};
inline constexpr Request<NetPacket_Int> kGuildLevelSeen{427};
inline constexpr Request<NetPacket_Int> kPrayInGuild{195};
inline constexpr Request<NetPacket_IntInt> kDonateToGuild{198};
inline constexpr Request<NetPacket_Null> kRaiseGuild{201};
inline constexpr Request<NetPacket_Null> kTakeGuildStamina{202};
inline constexpr Request<NetPacket_String> kAskForHelpersFigures{421};
inline constexpr Request<NetPacket_String> kCallHelper{422};

// ---- Famous people and the spirit

inline constexpr Request<NetPacket_FamousConnect> kGiveToFamous{251};
inline constexpr Request<NetPacket_FamousVisit> kVisitFamous{255};
inline constexpr Request<NetPacket_Null> kAskForVisitTimes{256};
inline constexpr Request<NetPacket_Int> kRaiseFormation{258};
inline constexpr Request<NetPacket_OriginalSpirit> kTrainSpirit{327};

// ---- Stages

inline constexpr Request<NetPacket_IntInt> kEnterStage{260};
inline constexpr Request<NetPacket_Int> kOpenTreasureBox{270};
inline constexpr Request<NetPacket_Int> kSweepOnce{405};
inline constexpr Request<NetPacket_Int> kSweepTenTimes{404};
inline constexpr Request<NetPacket_IntString> kAttackDungeon{109};
inline constexpr Request<NetPacket_IntString> kSweepDungeon{110};
inline constexpr Request<NetPacket_Null> kAskForBattleFriends{130};
inline constexpr Request<NetPacket_FriendBattle_StartBattle> kStartFriendBattle{131};

// ---- Battle

inline constexpr Request<NetPacket_Null> kReadyToFight{295};
inline constexpr Request<NetPacket_Int> kAskForWave{296};
inline constexpr Request<NetPacket_CastSkill> kCastSkill{272};
inline constexpr Request<NetPacket_SkillAttack> kReportHits{276};
inline constexpr Request<NetPacket_Null> kStartBurst{275};
inline constexpr Request<NetPacket_Null> kBurstBlow{277};
inline constexpr Request<NetPacket_Null> kDrinkPotion{280};
inline constexpr Request<NetPacket_Null> kRevive{279};
inline constexpr Request<NetPacket_IntInt> kReportPosition{396};
inline constexpr Request<NetPacket_IntInt> kOpenChest{287};
inline constexpr Request<NetPacket_Null> kSurrender{271};
inline constexpr Request<NetPacket_Null> kLeaveBattle{262};

// ---- Arena and rankings

inline constexpr Request<NetPacket_Null> kAskForArenaRecord{139};
inline constexpr Request<NetPacket_Null> kAskForArenaRivals{140};
inline constexpr Request<NetPacket_Int> kChallengeArenaRival{141};
inline constexpr Request<NetPacket_Null> kClearArenaCooldown{142};
inline constexpr Request<NetPacket_Null> kBuyArenaChallenge{143};
inline constexpr Request<NetPacket_Null> kAskForArenaHistory{144};
inline constexpr Request<NetPacket_Null> kAskForArenaTopList{146};
inline constexpr Request<NetPacket_Int> kTakeArenaAward{147};
inline constexpr Request<NetPacket_3String> kAskForArenaTopThree{148};
inline constexpr Request<NetPacket_Int> kAskForTopList{157};
inline constexpr Request<NetPacket_Null> kAskForPetRanking{389};
inline constexpr Request<NetPacket_Int> kAskForRanking{390};

// ---- Duels and matches

inline constexpr Request<NetPacket_IntString> kChallengeToDuel{395};
inline constexpr Request<NetPacket_Int> kAnswerChallenge{400};
inline constexpr Request<NetPacket_Null> kAskForDuelState{401};
inline constexpr Request<NetPacket_Null> kTakeDuelReward{402};
inline constexpr Request<NetPacket_Int> kExchangeDuelPoints{403};
inline constexpr Request<NetPacket_Null> kEnterMatch{245};
inline constexpr Request<NetPacket_Null> kAskForMatchUnits{247};
inline constexpr Request<NetPacket_Int> kAskForMatchRecord{248};
inline constexpr Request<NetPacket_Int> kBetOnMatch{249};
inline constexpr Request<NetPacket_Guid> kReplayMatch{244};

// ---- Soul robbery

inline constexpr Request<NetPacket_Null> kAskForRobSoulState{209};
inline constexpr Request<NetPacket_Null> kAskForRobSoulTargets{204};
inline constexpr Request<NetPacket_Int> kRobSoul{205};
inline constexpr Request<NetPacket_Int> kInspireRobber{207};
inline constexpr Request<NetPacket_Int> kChangeRobSoulTarget{211};
inline constexpr Request<NetPacket_Null> kBuyRobSoulFight{212};

// ---- World boss and dynasty war

inline constexpr Request<NetPacket_Null> kAskForBossState{214};
inline constexpr Request<NetPacket_Null> kAskForBossInfo{216};
inline constexpr Request<NetPacket_Null> kEnterBossFight{215};
inline constexpr Request<NetPacket_Int> kBossFightEntered{268};
inline constexpr Request<NetPacket_Null> kOpenDynastyWar{412};
inline constexpr Request<NetPacket_Null> kJoinDynastyWar{413};
inline constexpr Request<NetPacket_Null> kLeaveDynastyWar{408};

// ---- Tower and tombs

inline constexpr Request<NetPacket_Null> kAttackNextFloor{357};
inline constexpr Request<NetPacket_Int> kAttackTenFloors{358};
inline constexpr Request<NetPacket_Null> kResetTower{359};
inline constexpr Request<NetPacket_Null> kAskForTowerTopList{363};
inline constexpr Request<NetPacket_Null> kAskForTombs{424};
inline constexpr Request<NetPacket_Int> kRaidTomb{423};

// ---- Activities

inline constexpr Request<NetPacket_IntInt> kGameActivity{330};
inline constexpr Request<NetPacket_BattleActivityServer> kEnterBattleActivity{366};
inline constexpr Request<NetPacket_Int> kHuntThief{367};
inline constexpr Request<NetPacket_IntInt> kCarryMeToThief{368};
inline constexpr Request<NetPacket_Int> kDrinkTea{323};
inline constexpr Request<NetPacket_Null> kAskForWorship{426};
inline constexpr Request<NetPacket_Null> kWorship{425};
inline constexpr Request<NetPacket_Null> kAskForWorshipTime{428};

// ---- Gifts

inline constexpr Request<NetPacket_Int> kTakeLevelGift{237};
inline constexpr Request<NetPacket_Int> kTakeTotalLoginGift{238};
inline constexpr Request<NetPacket_LandRewardServer> kTakeLandReward{239};
inline constexpr Request<NetPacket_LoginSevenDay> kTakeSevenDayGift{386};
inline constexpr Request<NetPacket_Null> kAskForOnlineAward{372};
inline constexpr Request<NetPacket_Null> kTakeOnlineAward{371};
inline constexpr Request<NetPacket_String> kRedeemCode{213};

// ---- Lotteries

inline constexpr Request<NetPacket_Null> kAskForWheel{353};
inline constexpr Request<NetPacket_Int> kSpinWheel{352};
inline constexpr Request<NetPacket_Null> kAskForShootSun{347};
inline constexpr Request<NetPacket_Int> kShootSun{345};
inline constexpr Request<NetPacket_Int> kRedeemPoints{351};
inline constexpr Request<NetPacket_Int> kTakePointsGift{346};
inline constexpr Request<NetPacket_Null> kAskForBestArchers{350};

// ---- Shops and offers for money

inline constexpr Request<NetPacket_IntString> kPaymentDone{11};
inline constexpr Request<NetPacket_Int> kExchangeCoin{419};
inline constexpr Request<NetPacket_Store_Version> kAskForStoreVersion{376};
inline constexpr Request<NetPacket_StoreAll> kAskForStore{379};
inline constexpr Request<NetPacket_StorePage> kAskForStorePages{377};
inline constexpr Request<NetPacket_StoreGoods> kAskForStoreGoods{378};
inline constexpr Request<NetPacket_StoreBuy> kBuyFromStore{380};
inline constexpr Request<NetPacket_VIPStore_Buy> kBuyVIPBag{381};
inline constexpr Request<NetPacket_Null> kAskForMonthlyCard{337};
inline constexpr Request<NetPacket_Null> kTakeMonthlyGold{336};
inline constexpr Request<NetPacket_Null> kAskForNewbieTime{333};
inline constexpr Request<NetPacket_Int> kBuyNewbieGoods{332};
inline constexpr Request<NetPacket_Int> kReturnCharge{331};
inline constexpr Request<NetPacket_Null> kAskForChargeRecords{334};

}  // namespace Tarnhold
