// The server hires and dismisses the hero's buddies, and tells how they and he grow. Unit 0 is the hero.
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/common/screen_events.h"
#include "Classes/common/sounds.h"
#include "Classes/handlers/handlers.h"
#include "Classes/handlers/save_data.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

constexpr uint8_t kDismissed = NetPacket_SynchBuddy::kDismissed;
enum Arrival { kMoreFollow = 0, kAdded = 1 };  // any other takes the place of a buddy

void takeNewBuddy(const stl::shared_ptr<QXHeroUnit>& hero, const NetPacket_SynchBuddy& packet) {
    auto buddy = QXBuddyUnit::make();
    buddy->Initialize(hero, packet);
    const int arrival = packet.flags & ~kDismissed;
    if (arrival <= kAdded) {
        hero->buddies->Buddy_Add__(buddy, packet.flags & kDismissed, false);
    } else {
        hero->buddies->Buddy_Modify(packet.slot, buddy);
    }
    if (arrival == kMoreFollow) game().netSend(kAskForBuddy(packet.slot & 0x7F));
}

}  // namespace

void ProcessPacket_SynchBuddy(TcpClient*, NetPacket_SynchBuddy& packet) {
    auto hero = leadUnit();
    auto record = theAtt.table<BuddyAttribute>().find(packet.buddyId);
    if (!hero || packet.buddyId == 0 || !record) return;
    const bool dismissed = packet.flags & kDismissed;
    if (auto hired = hero->buddies->get_EquipableUnit(record->Guid);
        hired && hired->unitType == UnitType::Buddy) {
        if (dismissed) hero->buddies->Buddy_Fire(hired->teamIndex, false);
    } else if (hero->buddies->Buddy_FindFiredBuddy(record->Guid)) {
        if (!dismissed) hero->buddies->Buddy_Hire(record, false);
    } else {
        takeNewBuddy(hero, packet);
    }
}

void ProcessPacket_FireBuddy(TcpClient*, NetPacket_Int& packet) {
    if (auto hero = leadUnit()) hero->buddies->Buddy_Fire(packet.value, false);
}

void ProcessPacket_SynchBuddyLevel(TcpClient*, NetPacket_IntInt& packet) {
    auto hero = leadUnit();
    auto unit = hero ? hero->buddies->get_EquipableUnit(unsigned(packet.value)) : nullptr;
    if (!unit || !unit->role) return;
    const bool wasSilent = packet.value == 0 && std::exchange(SaveData::silentLevel, 0) == packet.value2;
    if (unit->role->level == packet.value2 && !wasSilent) return;
    screens<LevelScreens>().levelComes(packet.value2);
    unit->role->level = packet.value2;
    hero->OnLevelChanged(unsigned(packet.value), packet.value2);
    playConfiguredSound("Sound/LevUp");
    game().SendRoleData(1);
}

void ProcessPacket_SynchBuddyExp(TcpClient*, NetPacket_IntInt& packet) {
    auto hero = leadUnit();
    auto unit = hero ? hero->buddies->get_EquipableUnit(unsigned(packet.value)) : nullptr;
    if (unit) unit->AddExp(unsigned(packet.value2), false);
}

}  // namespace Tarnhold
