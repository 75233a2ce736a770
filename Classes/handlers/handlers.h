// The handlers of received messages, one for each line of messages.h:
//
//     void ProcessPacket_EnterScene(TcpClient*, NetPacket_EnterScene& packet);
//
// They run on the main thread. The packet lives only as long as the call.
#pragma once

#include "Classes/netpkt/messages.h"
#include "Classes/netpkt/tcp_client.h"

// A handler that has no line there, or names another class, would never be called.
#pragma GCC diagnostic error "-Wmissing-declarations"

namespace Tarnhold {

#define HANDLED(id, name, Class) void ProcessPacket_##name(TcpClient*, struct Class&);
GAME_MESSAGES(HANDLED)
SERVER_LIST_MESSAGES(HANDLED)
#undef HANDLED

}  // namespace Tarnhold
