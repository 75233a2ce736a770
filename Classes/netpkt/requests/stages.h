// The requests of stages, the tower and tombs.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

// ---- Stages

inline constexpr Request<NetPacket_IntInt> kEnterStage{260, kStartsFight};
inline constexpr Request<NetPacket_Int> kOpenTreasureBox{270};
inline constexpr Request<NetPacket_Int> kSweepOnce{405};
inline constexpr Request<NetPacket_Int> kSweepTenTimes{404};
inline constexpr Request<NetPacket_IntString> kAttackDungeon{109, kStartsFight};
inline constexpr Request<NetPacket_IntString> kSweepDungeon{110};
inline constexpr Request<NetPacket_Null> kAskForBattleFriends{130};

// ---- Tower and tombs

inline constexpr Request<NetPacket_Null> kAttackNextFloor{357, kStartsFight};
inline constexpr Request<NetPacket_Int> kAttackTenFloors{358};
inline constexpr Request<NetPacket_Null> kResetTower{359};
inline constexpr Request<NetPacket_Null> kAskForTowerTopList{363};
inline constexpr Request<NetPacket_Null> kAskForTombs{424};
inline constexpr Request<NetPacket_Int> kRaidTomb{423};

}  // namespace Tarnhold
