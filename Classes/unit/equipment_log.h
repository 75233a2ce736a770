// The requests for better equipment that are also written into the server's log of what players do.
#pragma once

#include "Classes/GameApp.h"

namespace Tarnhold {

enum class EquipmentLog : unsigned { Advance = 0, InlayGem = 1, DigHole = 2, DismountGem = 4 };

inline void sendAndLog(const NetPacket& request, EquipmentLog action) {
    constexpr unsigned kEquipment = 10;
    gameApp().netSend(request);
    gameApp().WriteOperateLog(kEquipment, unsigned(action), 0);
}

}  // namespace Tarnhold
