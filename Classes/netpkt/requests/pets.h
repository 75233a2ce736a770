// The requests of pets.
#pragma once

#include "Classes/netpkt/request.h"

namespace Tarnhold {

inline constexpr Waits kCallsPet{.needs = kPetNumbers, .mayRepeat = true};
// One after the other: else nobody could tell of which one the server has taken some.
inline constexpr Waits kUsesPetItem{.needs = kPetNumbers | kPetItems, .changes = kPetItems};

inline constexpr Request<NetPacket_Int> kHatchPet{305, {.needs = kBagSlots}};
inline constexpr Request<NetPacket_Int> kCarryPet{309, kCallsPet};
inline constexpr Request<NetPacket_Int> kWithdrawPet{310, kCallsPet};
inline constexpr Request<NetPacket_IntInt> kLetPetFollow{320, kCallsPet};
inline constexpr Request<NetPacket_Int> kRollAptitudes{
    312, {.needs = kPetNumbers, .forItsLike = true}};  // its answer names no pet
inline constexpr Request<NetPacket_IntInt> kOpenAcupoint{315, kUsesPetItem};
inline constexpr Request<NetPacket_Int> kGatherDan{316, {.needs = kPetNumbers}};
inline constexpr Request<NetPacket_IntIntInt> kInlayDan{317, kUsesPetItem};
inline constexpr Request<NetPacket_IntInt> kPickDan{318, {.needs = kPetNumbers}};
inline constexpr Request<NetPacket_IntInt> kRaisePetStar{319, {.needs = kPetNumbers, .changes = kPetNumbers}};

}  // namespace Tarnhold
