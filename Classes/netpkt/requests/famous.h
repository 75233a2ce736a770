// The requests of famous persons and of the spirit.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

struct NetPacket_FamousConnect;
struct NetPacket_FamousVisit;
struct NetPacket_OriginalSpirit;

inline constexpr Request<NetPacket_FamousConnect> kGiveToFamous{251};
inline constexpr Request<NetPacket_FamousVisit> kVisitFamous{255};
inline constexpr Request<NetPacket_Null> kAskForVisitTimes{256};
inline constexpr Request<NetPacket_Int> kRaiseFormation{258};
inline constexpr Request<NetPacket_OriginalSpirit> kTrainSpirit{327};

}  // namespace Tarnhold
