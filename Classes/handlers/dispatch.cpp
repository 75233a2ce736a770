// Every frame of the two connections comes here, and goes on to the handler that messages.h names.
#include "Classes/handlers/dispatch.h"

#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/batch.h"
#include "Classes/netpkt/message_table.h"
#include "Classes/netpkt/packets.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

void ProcessPacket_MergedPacket(TcpClient* client, NetReadStream& batch) {
    unpackBatch(batch, [client](void* frame, int length) { dispatchGameMessage(client, frame, length); });
}

#define HANDLED(id, name, Class) {id, handle<Class, ProcessPacket_##name>},
constexpr MessageTable kGameMessages = {{kBatchId, ProcessPacket_MergedPacket}, GAME_MESSAGES(HANDLED)};
constexpr MessageTable kServerListMessages = {SERVER_LIST_MESSAGES(HANDLED)};
#undef HANDLED

}  // namespace

void dispatchGameMessage(TcpClient* client, void* frame, int length) {
    game().OnServerMsgReturn();
    unansweredRequests().heard(Iocp::NetHeader::of(frame).id);
    kGameMessages.dispatch(client, frame, length);
    unansweredRequests().handled();
}

void dispatchServerListMessage(TcpClient* client, void* frame, int length) {
    kServerListMessages.dispatch(client, frame, length);
}

}  // namespace Tarnhold
