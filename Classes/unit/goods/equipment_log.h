// The requests for better equipment that are also written into the server's log of what players do.
#pragma once

#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

enum class EquipmentLog : unsigned { Advance = 0, InlayGem = 1, DigHole = 2, DismountGem = 4 };

inline bool sendAndLog(const NetPacket& request, EquipmentLog action) {
    constexpr unsigned kEquipment = 10;
    return sendAndLog(request, kEquipment, unsigned(action));
}

}  // namespace Tarnhold
