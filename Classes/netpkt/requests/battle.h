// The requests of a battle.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Request<NetPacket_Null> kReadyToFight{295, kMayRepeat};
inline constexpr Request<NetPacket_Int> kAskForWave{296, kMayRepeat};
inline constexpr Request<NetPacket_Null> kStartBurst{275};
inline constexpr Request<NetPacket_Null> kBurstBlow{277};
inline constexpr Request<NetPacket_Null> kDrinkPotion{280};
inline constexpr Request<NetPacket_Null> kRevive{279};
inline constexpr Request<NetPacket_IntInt> kReportPosition{396};
inline constexpr Request<NetPacket_IntInt> kOpenChest{287, {.forItsLike = true}};  // the next one costs more
inline constexpr Request<NetPacket_Null> kSurrender{271};
inline constexpr Request<NetPacket_Null> kLeaveBattle{262};

}  // namespace Tarnhold
