// Messages that no model keeps: they are for the HUD's clocks and for the choice of a guild's helper.
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

// The red dots follow from the models.
void ProcessPacket_Notify_RedPoint(TcpClient*, NetPacket_NotifyPointMainScenne&) {}

void ProcessPacket_SynServerTime(TcpClient*, NetPacket_Int& packet) {
    screens<ClockScreens>().serverTime(packet.value);
}

void ProcessPacket_SynStaminaCDTime(TcpClient*, NetPacket_Int& packet) {
    screens<ClockScreens>().nextStamina(packet.value);
}

void ProcessPacket_GuildHelpInfo(TcpClient*, NetPacket_GuildHelpInfo& packet) {
    screens<GuildHelpScreens>().helperCame(packet);
}

void ProcessPacket_GuildHelSure(TcpClient*, NetPacket_Null&) {
    if (auto hero = leadUnit()) screens<GuildHelpScreens>().confirmed(*hero);
}

}  // namespace Tarnhold
