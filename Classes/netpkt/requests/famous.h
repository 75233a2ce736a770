// The requests of famous persons and of the spirit.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Request<NetPacket_Null> kAskForVisitTimes{256};
inline constexpr Request<NetPacket_Int> kRaiseFormation{258};

}  // namespace Tarnhold
