// The requests of contests with other players.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

// ---- Arena and rankings

inline constexpr Request<NetPacket_Null> kAskForArenaRecord{139};
inline constexpr Request<NetPacket_Null> kAskForArenaRivals{140};
inline constexpr Request<NetPacket_Int> kChallengeArenaRival{141, kStartsFight};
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

inline constexpr Request<NetPacket_IntString> kChallengeToDuel{395, {.needs = kNextFight}};
inline constexpr Request<NetPacket_Int> kAnswerChallenge{400};
inline constexpr Request<NetPacket_Int> kAcceptChallenge{kAnswerChallenge.id, kStartsFight};
inline constexpr Request<NetPacket_Null> kAskForDuelState{401};
inline constexpr Request<NetPacket_Null> kTakeDuelReward{402};
inline constexpr Request<NetPacket_Int> kExchangeDuelPoints{403};
inline constexpr Request<NetPacket_Null> kEnterMatch{245};
inline constexpr Request<NetPacket_Null> kAskForMatchUnits{247};
inline constexpr Request<NetPacket_Int> kAskForMatchRecord{248};
inline constexpr Request<NetPacket_Int> kBetOnMatch{249};
inline constexpr Request<NetPacket_Guid> kReplayMatch{244, kMayRepeat};

// ---- Soul robbery

inline constexpr Request<NetPacket_Null> kAskForRobSoulState{209};
inline constexpr Request<NetPacket_Null> kAskForRobSoulTargets{204};
inline constexpr Request<NetPacket_Int> kRobSoul{205, kStartsFight};
inline constexpr Request<NetPacket_Int> kInspireRobber{207};
inline constexpr Request<NetPacket_Int> kChangeRobSoulTarget{211};
inline constexpr Request<NetPacket_Null> kBuyRobSoulFight{212};

// ---- World boss and dynasty war

inline constexpr Request<NetPacket_Null> kAskForBossState{214};
inline constexpr Request<NetPacket_Null> kAskForBossInfo{216};
inline constexpr Request<NetPacket_Null> kEnterBossFight{215, kStartsFight};
inline constexpr Request<NetPacket_Int> kBossFightEntered{268, kMayRepeat};
inline constexpr Request<NetPacket_Null> kOpenDynastyWar{412};
inline constexpr Request<NetPacket_Null> kJoinDynastyWar{413};
inline constexpr Request<NetPacket_Null> kLeaveDynastyWar{408};

}  // namespace Tarnhold
