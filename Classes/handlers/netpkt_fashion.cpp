// Somebody has changed his outfit.
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/handlers/handlers.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/vip_ring.h"

namespace Tarnhold {
namespace {

void dress(QXUnit& unit, int fashion) {
    if (!unit.role) return;
    const FashionAttribute* outfit = FashionAttribute::findOrFirst(unit.role->profession, fashion);
    if (!outfit) return;
    unit.role->action = outfit->actFile;
    if (ActionShape* figure = unit.GetActionShape()) figure->set_SpriteFile(outfit->actFile, true);
}

}  // namespace

void ProcessPacket_ChangeFashion(TcpClient*, NetPacket_IntInt& packet) {
    const auto hero = leadUnit();
    if (!hero) return;
    hero->fashionClassify = FashionClassify(packet.value);
    if (const auto fashion = hero->QuerySubject<QXFashionSubject>()) {
        fashion->fashionTypeByItem = packet.value2;
        fashion->UpdateBDByFashion();
    }
    dress(*hero, packet.value);
    showVipRing(*hero, unsigned(hero->get_VipLevel()));
}

void ProcessPacket_SynchPlayerFashion(TcpClient*, NetPacket_SynchPlayerFashion& packet) {
    const auto hero = leadUnit();
    const auto unit = hero && hero->scene ? hero->scene->FindUnit(packet.unit) : nullptr;
    if (!unit) return;
    if (unit->role) unit->role->vipLevel = int(packet.vipLevel);
    dress(*unit, int(packet.fashion));
    unit->ShowNameLabel();
    showVipRing(*unit, packet.vipLevel);
}

}  // namespace Tarnhold
