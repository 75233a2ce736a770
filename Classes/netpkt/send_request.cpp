// How a model's action ends.
#include "Classes/netpkt/send_request.h"

#include "Classes/app/GameApp.h"

namespace Tarnhold {

bool sendRequest(const NetPacket& packet) {
    gameApp().netSend(packet);
    return true;
}

bool sendAndLog(const NetPacket& packet, unsigned logKind, unsigned logAction, unsigned logDetail) {
    gameApp().netSend(packet);
    gameApp().WriteOperateLog(logKind, logAction, logDetail);
    return true;
}

}  // namespace Tarnhold
