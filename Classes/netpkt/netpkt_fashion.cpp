// Somebody has changed his outfit.
#include "Classes/UI/Controller/UIMgr.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/att/row_lookup.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/subject/qx_subject_fashion.h"
#include "Classes/unit/qx_herounit.h"

namespace Tarnhold {
namespace {

void dress(QXUnit& unit, int fashion) {
    if (!unit.role) return;
    const FashionAttribute* outfit = FashionAttribute::findOrFirst(unit.role->profession, fashion);
    if (!outfit) return;
    unit.role->action = outfit->actFile;
    if (ActionShape* figure = unit.GetActionShape()) {
        figure->set_SpriteFile(outfit->actFile, true);
        unit.SetActionShape(figure);  // which takes the name down
        unit.ShowNameLabel();
    }
}

void addVipRing(QXUnit& unit, unsigned vipLevel) {
    const XString* file = rowOrNothing(UIXMLMgr::sharedUIXMLMgr()->VipRingImgPath, vipLevel - 1);
    unit.AddEffect("vip_effect", file ? *file : XString(), EffectPlace::Foot, 1000);
}

}  // namespace

void ProcessPacket_ChangeFashion(TcpClient*, NetPacket_IntInt& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    hero->fashionClassify = FashionClassify(packet.value);
    if (const auto fashion = hero->QuerySubject<QXFashionSubject>()) {
        fashion->fashionTypeByItem = packet.value2;
        fashion->UpdateBDByFashion();
    }
    dress(*hero, packet.value);
    addVipRing(*hero, unsigned(hero->get_VipLevel()));
    screens<FashionScreens>().outfitChanged();
}

void ProcessPacket_SynchPlayerFashion(TcpClient*, NetPacket_SynchPlayerFashion& packet) {
    const auto hero = leadHero();
    const auto unit = hero && hero->scene ? hero->scene->FindUnit(packet.unit) : nullptr;
    if (!unit) return;
    dress(*unit, int(packet.fashion));
    addVipRing(*unit, packet.vipLevel);
}

}  // namespace Tarnhold
