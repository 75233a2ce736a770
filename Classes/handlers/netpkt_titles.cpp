// Who holds the game's distinctions now.
#include "Classes/app/GameApp.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_guild.h"

namespace Tarnhold {

void ProcessPacket_AthleticsTopThreeName(TcpClient*, NetPacket_3String& packet) {
    gameApp().updataToplistName(packet.text, packet.text2, packet.text3);
}

void ProcessPacket_UpdataSortTitleName(TcpClient*, NetPacket_IntString& packet) {
    gameApp().DealUpdataSortTitleName(packet.value, packet.text);
}

void ProcessPacket_UpdataFirstGuildList(TcpClient*, NetPacket_FirstGuildList& packet) {
    gameApp().DealUpdataFirstGuild(packet);
}

}  // namespace Tarnhold
