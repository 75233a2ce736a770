// What the others in the town do: they walk, they jump to another place, they change their guild.
#include "Classes/handlers/handlers.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

void _QueryUnit(uint32_t unitId) {
    game().netSend(kAskForUnit(int32_t(unitId)));
}

// Among the units of the hero's map. The server is asked for one that isn't there, unless he would not be let
// in: in a full town that would be a question at each step of every stranger.
stl::shared_ptr<QXUnit> findOrQuery(uint32_t unitId) {
    const auto hero = leadHero();
    if (!hero || !hero->unit().scene) return nullptr;
    auto unit = hero->unit().scene->FindUnit(unitId);
    if (!unit && hero->unit().scene->HasRoomForPlayer()) _QueryUnit(unitId);
    return unit;
}

}  // namespace

void ProcessPacket_MoveTo(TcpClient*, NetPacket_Server_MoveTo& packet) {
    if (game().battleRuns) return;
    // The hero walks by himself. Word of his own steps would take him past whom he wants to talk to.
    if (auto unit = findOrQuery(packet.unit); unit && unit->unitType != UnitType::Hero)
        unit->unitMove.Init({float(packet.x), float(packet.y)}, nullptr, unit.get(), false);
}

void ProcessPacket_TransmitTo(TcpClient*, NetPacket_Server_TransmitTo& packet) {
    const auto unit = findOrQuery(packet.unit);
    ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    if (!figure) return;
    if (unit->unitMove.IsMoving()) figure->set_ActName(Act::Idle, true, true, 0);
    unit->unitMove.Stop();
    figure->set_Location({float(packet.x), float(packet.y)});
    if (Camera* camera = unit->unitType == UnitType::Hero ? unit->scene->get_Camera() : nullptr) {
        camera->point = figure->get_Location() + engine::Point{0, figure->GetHitY()};
        unit->scene->UpdateCamera();
    }
}

void ProcessPacket_SynchPlayerGuildName(TcpClient*, NetPacket_IntString& packet) {
    const auto player = std::dynamic_pointer_cast<QXPlayerUnit>(findOrQuery(uint32_t(packet.value)));
    if (!player) return;
    player->guildName = packet.text;
    player->ShowNameLabel();
}

}  // namespace Tarnhold
