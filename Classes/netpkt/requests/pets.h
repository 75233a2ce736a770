// The requests of pets.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Request<NetPacket_Int> kHatchPet{305, Waits::forGoods};
inline constexpr Request<NetPacket_Int> kCarryPet{309, Waits::never};
inline constexpr Request<NetPacket_Int> kWithdrawPet{310, Waits::never};
inline constexpr Request<NetPacket_IntInt> kLetPetFollow{320, Waits::never};
inline constexpr Request<NetPacket_Int> kRollAptitudes{312, Waits::forItsLike};  // its answer names no pet
inline constexpr Request<NetPacket_IntInt> kOpenAcupoint{315};
inline constexpr Request<NetPacket_Int> kGatherDan{316};
inline constexpr Request<NetPacket_IntIntInt> kInlayDan{317};
inline constexpr Request<NetPacket_IntInt> kPickDan{318};
inline constexpr Request<NetPacket_IntInt> kRaisePetStar{319};

}  // namespace Tarnhold
