// The requests of missions and buddies.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Request<NetPacket_IntInt> kAcceptMission{84};
inline constexpr Request<NetPacket_Int> kAbandonMission{85};
inline constexpr Request<NetPacket_IntInt> kHandInMission{86};
inline constexpr Request<NetPacket_Int> kTakeBuddysMission{88};
inline constexpr Request<NetPacket_Guid> kRecruitBuddy{59};
inline constexpr Request<NetPacket_Guid> kDismissBuddy{60};
inline constexpr Request<NetPacket_Null> kAskForDailyCounters{241};
inline constexpr Request<NetPacket_Int> kTakeDailyAward{243};

}  // namespace Tarnhold
