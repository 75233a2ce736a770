// The requests of the hero and his skills.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

// ---- Hero

inline constexpr Request<NetPacket_Int> kAskForSubject{41};
inline constexpr Request<NetPacket_Int> kAskForBuddy{58};
inline constexpr Request<NetPacket_IntString> kChangeName{392, {.needs = kBagSlots}};
inline constexpr Request<NetPacket_Int> kChangeFashion{369, kMayRepeat};
inline constexpr Request<NetPacket_Null> kAskForStaminaTime{429};
inline constexpr Request<NetPacket_Null> kBuyStamina{149};
inline constexpr Request<NetPacket_Int> kSpeedUpTimer{104};

// ---- Skills

inline constexpr Request<NetPacket_Int> kLearnSkill{299};
inline constexpr Request<NetPacket_Int> kRaiseSkill{300};
inline constexpr Request<NetPacket_IntInt> kSetSkillKey{298, kMayRepeat};
inline constexpr Request<NetPacket_IntInt> kSetPassiveSkill{302, kMayRepeat};
inline constexpr Request<NetPacket_Int> kSetXPSkill{303, kMayRepeat};
inline constexpr Request<NetPacket_IntInt> kSetFamousSkill{304, kMayRepeat};

}  // namespace Tarnhold
