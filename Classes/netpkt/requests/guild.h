// The requests of the guild.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Request<NetPacket_IntInt> kAskForGuilds{160};
inline constexpr Request<NetPacket_Null> kAskForFirstGuilds{203};
inline constexpr Request<NetPacket_String> kFoundGuild{158};
inline constexpr Request<NetPacket_String> kApplyToGuild{167, kMayRepeat};
inline constexpr Request<NetPacket_String> kWithdrawApplication{169, kMayRepeat};
inline constexpr Request<NetPacket_Null> kLeaveGuild{163};
inline constexpr Request<NetPacket_Null> kDismissGuild{166};
inline constexpr Request<NetPacket_Null> kAskForGuildMembers{162};
inline constexpr Request<NetPacket_Null> kAskForApplicants{161};
inline constexpr Request<NetPacket_String> kAgreeApplicant{171};
inline constexpr Request<NetPacket_String> kDenyApplicant{172};
inline constexpr Request<NetPacket_String> kExpelMember{164};
inline constexpr Request<NetPacket_IntString> kSetGuildPosition{186, kMayRepeat};
inline constexpr Request<NetPacket_String> kAbdicate{187};
inline constexpr Request<NetPacket_String> kAnnounceToGuild{189, kMayRepeat};
inline constexpr Request<NetPacket_Int> kForbidApplications{190, kMayRepeat};
inline constexpr Request<NetPacket_Int> kGuildLevelSeen{427, kMayRepeat};
inline constexpr Request<NetPacket_Int> kPrayInGuild{195};
inline constexpr Request<NetPacket_IntInt> kDonateToGuild{198};
inline constexpr Request<NetPacket_Null> kRaiseGuild{201};
inline constexpr Request<NetPacket_Null> kTakeGuildStamina{202};
inline constexpr Request<NetPacket_String> kAskForHelpersFigures{421};
inline constexpr Request<NetPacket_String> kCallHelper{422};

}  // namespace Tarnhold
