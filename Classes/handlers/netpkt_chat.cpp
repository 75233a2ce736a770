// Lines of chat, written and spoken, and the server's own notices.
#include "Classes/common/hud_screens.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"

namespace Tarnhold {

void ProcessPacket_SynchMsg(TcpClient*, NetPacket_Msg& packet) {
    if (auto hero = leadHero())
        hero->chat->Chat_receivedNewMsg(packet.channel, packet.text, packet.sender, packet.receiver,
                                        packet.vipLevel);
}

void ProcessPacket_Notice(TcpClient*, NetPacket_String& packet) {
    if (auto hero = leadHero()) hero->chat->Chat_receivedBroadcast(packet.text);
}

void ProcessPacket_ModuleNotice(TcpClient*, NetPacket_String& packet) {
    if (auto hero = leadHero()) hero->chat->Chat_receivedMoudleNewMsg(Chat_System, packet.text, {}, {}, 0);
}

void ProcessPacket_VoiceChat(TcpClient*, NetPacket_VoiceChat& packet) {
    if (auto hero = leadHero())
        hero->chat->Chat_receiveVoiceChatMsg(packet.channel, packet.sender, packet.clipId, packet.seconds);
}

void ProcessPacket_VoiceChat_RequestData(TcpClient*, NetPacket_VoiceChat_RequestData& packet) {
    if (auto hero = leadHero(); hero && !packet.clip.empty())
        hero->chat->Chat_receiveRequestVoiceChatDataMsg(packet.channel, packet.clipId, packet.clip,
                                                        packet.seconds);
}

void ProcessPacket_OpenPrivateDlg(TcpClient*, NetPacket_String& packet) {
    if (isHeroToTheLetter(packet.text)) return toast("不能与自己私聊");
    screens<HudScreens>().openPrivateChatDialog(packet.text);
}

}  // namespace Tarnhold
