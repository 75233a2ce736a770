// How a model's action ends.
#include "Classes/netpkt/send_request.h"

#include "Classes/GameApp.h"

namespace Tarnhold {

bool sendRequest(const NetPacket& packet) {
    gameApp().netSend(packet);
    return true;
}

}  // namespace Tarnhold
