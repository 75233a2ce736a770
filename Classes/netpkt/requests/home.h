// The requests of the home.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Request<NetPacket_IntInt> kHarvest{93};
inline constexpr Request<NetPacket_Null> kExpandFarm{94};
inline constexpr Request<NetPacket_Int> kRaiseField{95};
inline constexpr Request<NetPacket_String> kCleanPetHouse{90};
inline constexpr Request<NetPacket_IntString> kUseThrone{105};
inline constexpr Request<NetPacket_Null> kFindGoddess{102};
inline constexpr Request<NetPacket_String> kAskForFriendHome{98};
inline constexpr Request<NetPacket_IntString> kStealCrop{96};
inline constexpr Request<NetPacket_Null> kYearnHometown{134};

}  // namespace Tarnhold
