// Every frame of the two connections comes here, and goes on to the handler that messages.h names.
#include "Classes/app/GameApp.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/batch.h"
#include "Classes/netpkt/message_table.h"
#include "Classes/netpkt/packets.h"

namespace Tarnhold {

namespace {

void ProcessPacket_MergedPacket(TcpClient* client, NetReadStream& batch) {
    unpackBatch(batch,
                [client](void* frame, int length) { gameApp().onReceiveClientData(client, frame, length); });
}

#define HANDLED(id, name, Class) {id, handle<Class, ProcessPacket_##name>},
constexpr MessageTable kGameMessages = {{kBatchId, ProcessPacket_MergedPacket}, GAME_MESSAGES(HANDLED)};
constexpr MessageTable kServerListMessages = {SERVER_LIST_MESSAGES(HANDLED)};
#undef HANDLED

}  // namespace

void GameApp::onReceiveClientData(TcpClient* client, void* frame, int length) {
    OnServerMsgReturn();
    kGameMessages.dispatch(client, frame, length);
}

void GameApp::onReceiveSvrlistData(TcpClient* client, void* frame, int length) {
    kServerListMessages.dispatch(client, frame, length);
}

}  // namespace Tarnhold
