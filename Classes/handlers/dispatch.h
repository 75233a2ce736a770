// The way from a connection's frame to the handler that messages.h names.
#pragma once

#include "Classes/netpkt/tcp_client.h"

namespace Tarnhold {

void dispatchGameMessage(TcpClient* client, void* frame, int length);
void dispatchServerListMessage(TcpClient* client, void* frame, int length);

}  // namespace Tarnhold
