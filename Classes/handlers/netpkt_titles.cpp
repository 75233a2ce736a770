// Who holds the game's distinctions now.
#include "Classes/handlers/handlers.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_unit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

void refreshNameLabels() {
    const auto hero = leadHero();
    if (!hero || !hero->unit().scene) return;
    for (const auto& [id, unit] : hero->unit().scene->get_Units()) {
        if (unit->unitType == UnitType::Hero || unit->unitType == UnitType::Player) unit->ShowNameLabel();
    }
}

}  // namespace

void ProcessPacket_AthleticsTopThreeName(TcpClient*, NetPacket_3String& packet) {
    game().updataToplistName(packet.text, packet.text2, packet.text3);
    refreshNameLabels();
}

void ProcessPacket_UpdataSortTitleName(TcpClient*, NetPacket_IntString& packet) {
    game().DealUpdataSortTitleName(packet.value, packet.text);
    refreshNameLabels();
}

void ProcessPacket_UpdataFirstGuildList(TcpClient*, NetPacket_FirstGuildList& packet) {
    game().DealUpdataFirstGuild(packet);
    refreshNameLabels();
}

}  // namespace Tarnhold
