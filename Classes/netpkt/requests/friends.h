// The requests of friends, chat, mail, and a look at another player.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

// ---- Friends, chat and mail

inline constexpr Request<NetPacket_String> kAddFriend{121, kMayRepeat};
inline constexpr Request<NetPacket_String> kBlockPlayer{123, kMayRepeat};
inline constexpr Request<NetPacket_String> kDropAcquaintance{122, kMayRepeat};
inline constexpr Request<NetPacket_Null> kAskForNotices{135};
inline constexpr Request<NetPacket_Int> kAskForMailList{137};
inline constexpr Request<NetPacket_Int64> kAskForMail{138};
inline constexpr Request<NetPacket_Int64> kAcceptNotice{136};  // or take what a mail brings

// ---- Another player's details

inline constexpr Request<NetPacket_String> kViewPlayer{52};
inline constexpr Request<NetPacket_IntString> kViewBuddy{54};
inline constexpr Request<NetPacket_String> kViewPets{307};
inline constexpr Request<NetPacket_StringString> kViewSubject{56};
inline constexpr Request<NetPacket_IntString> kViewEquipment{53};

}  // namespace Tarnhold
