// The server's news of the offers to newcomers: the treasure bowl and their own shop.
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

void ProcessPacket_NewbieActivity_ChargeReturn(TcpClient*, NetPacket_IntInt& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    hero->newbieCharge = uint32_t(packet.value);
    screens<NewbieScreens>().chargeReturned(packet.value2);
}

void ProcessPacket_NewbieActivity_BuyGoods(TcpClient*, NetPacket_Int& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    hero->newbieGoods = packet.value;
    screens<NewbieScreens>().goodsBought();
}

void ProcessPacket_NewbieActivity_TimeLastSecs(TcpClient*, NetPacket_Int& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    hero->newbieSecondsLeft = uint32_t(packet.value);
    screens<NewbieScreens>().timeChanged();
}

void ProcessPacket_NewbieActivity_ChargeRecord(TcpClient*, NetPacket_String& packet) {
    screens<NewbieScreens>().records(packet.text);
}

void ProcessPacket_NewbieActivity_ChargeSingleRecord(TcpClient*, NetPacket_IntString& packet) {
    screens<NewbieScreens>().recordAdded(packet.text, packet.value);
}

}  // namespace Tarnhold
