// The requests for better equipment that are also written into the server's log of what players do.
#pragma once

#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

enum class EquipmentLog : unsigned { Advance = 0, InlayGem = 1, DigHole = 2, DismountGem = 4 };

inline bool sendAndLog(const NetPacket& request, EquipmentLog action) {
    return sendAndLog(request, Log_Equipment, unsigned(action));
}

}  // namespace Tarnhold
