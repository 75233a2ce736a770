// The requests of the town: who stands there, and ways through it.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Request<NetPacket_String> kMapLoaded{112};
inline constexpr Request<NetPacket_Int> kAskForUnits{46};
inline constexpr Request<NetPacket_Int> kAskForUnit{45};
inline constexpr Request<NetPacket_IntInt> kMoveTo{107};
inline constexpr Request<NetPacket_IntInt> kTalkTo{82, kMayRepeat};
inline constexpr Request<NetPacket_IntString> kPassGate{119};
inline constexpr Request<NetPacket_IntString> kTravel{120};

}  // namespace Tarnhold
