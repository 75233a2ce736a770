// The requests of activities, gifts and lotteries.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

// ---- Activities

inline constexpr Request<NetPacket_IntInt> kGameActivity{330};
inline constexpr Request<NetPacket_Int> kHuntThief{367, kStartsFight};
inline constexpr Request<NetPacket_IntInt> kCarryMeToThief{368};
inline constexpr Request<NetPacket_Int> kDrinkTea{323};
inline constexpr Request<NetPacket_Null> kAskForWorship{426};
inline constexpr Request<NetPacket_Null> kWorship{425};
inline constexpr Request<NetPacket_Null> kAskForWorshipTime{428};

// ---- Gifts

inline constexpr Request<NetPacket_Int> kTakeLevelGift{237};
inline constexpr Request<NetPacket_Int> kTakeTotalLoginGift{238};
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

}  // namespace Tarnhold
