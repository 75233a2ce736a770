// The messages about the units of a town: other players, NPCs, buddies, and the player who is being looked
// at.
#pragma once

#include "Classes/netpkt/packets_common.h"

namespace Tarnhold {

// Another player comes into the scene.
struct NetPacket_LoadPlayer : Packet<NetPacket_LoadPlayer, 48> {
    uint32_t unit = 0;
    uint32_t level = 0;
    int32_t x = 0, y = 0;
    XString name;
    XString showName;  // shown in place of the name unless empty
    XString guild;
    uint8_t profession = 0;
    uint32_t petId = 0;  // the pet that he carries, or 0
    uint32_t petStars = 0;
    uint32_t fashion = 0;
    uint32_t vipLevel = 0;

    void fields(auto& w) {
        w.uvar(unit).uvar(level).svar(x).svar(y).text(name).text(showName).text(guild).u8(profession);
        w.uvar(petId).uvar(petStars).uvar(fashion).uvar(vipLevel);
    }
};

// An NPC is placed in the scene.
struct NetPacket_LoadPopulace : Packet<NetPacket_LoadPopulace, 49> {
    uint32_t unit = 0;
    uint32_t populaceId = 0;  // of a PopulaceAttribute
    int32_t x = 0, y = 0;
    float scale = 0;
    uint8_t flags = 0;  // in place of the record's

    void fields(auto& w) { w.uvar(unit).uvar(populaceId).svar(x).svar(y).f32(scale).u8(flags); }
};

// A buddy in the scene. Nothing shows it.
struct NetPacket_LoadBuddy : Packet<NetPacket_LoadBuddy, 50> {
    uint32_t values[4] = {};

    void fields(auto& w) { w.u32(values[0]).u32(values[1]).u32(values[2]).u32(values[3]); }
};

// The details of a player whom the hero looks at. His buddies, pets, subjects and items follow.
struct NetPacket_SynchPlayer : Packet<NetPacket_SynchPlayer, 52> {
    XString name, showName;
    uint8_t profession = 0;
    XString guild;
    uint32_t unit = 0;
    uint32_t level = 0;
    uint32_t roleValue = 0;                   // kept in his role record
    std::array<uint32_t, 2> displayValues{};  // kept in his unit
    CombatValues combat{};
    BattleData stats;

    void fields(auto& w) {
        w.text(name).text(showName).u8(profession).text(guild).uvar(unit).uvar(level).uvar(roleValue);
        w.array(displayValues).array(combat);
        wireStats(w, stats);
    }
};

// What the viewed player, or one of his buddies, wears.
struct NetPacket_SynchPlayersItems : Packet<NetPacket_SynchPlayersItems, 53> {
    static constexpr size_t kMostItems = 12;

    int32_t unitIndex = 0;  // 0: he himself, n: his n-th buddy; below 0: that was all
    std::vector<GoodsNetDefine> items;

    void fields(auto& w) { w.svar(unitIndex).boundedList(Count::uvar, kMostItems, items); }
};

// A buddy of the viewed player.
struct NetPacket_SynchBuddyOfPlayer : Packet<NetPacket_SynchBuddyOfPlayer, 54> {
    uint32_t buddyId = 0;  // of a BuddyAttribute; 0: that was all
    uint8_t index = 0;
    uint8_t state = 0;
    uint32_t level = 0, experience = 0;
    uint32_t unused = 0;
    BattleData stats;  // written with the bonuses worked in

    void fields(auto& w) {
        w.uvar(buddyId);
        if (!buddyId) return;
        w.u8(index).u8(state).uvar(level).uvar(experience).uvar(unused);
        for (auto& stat : stats.values) {
            int32_t value = int32_t(stat.x * (1000 + int64_t(stat.y)) / 1000);
            w.uvar(w.reads ? stat.x : value);
        }
    }
};

// One of the hero's own buddies.
struct NetPacket_SynchBuddy : Packet<NetPacket_SynchBuddy, 58> {
    static constexpr uint8_t kDismissed = 0x80;

    uint32_t buddyId = 0;  // of a BuddyAttribute; 0: none
    uint8_t slot = 0;      // from 1
    uint8_t state = 0;
    // Beside kDismissed: 0 he is added and the next is to be asked for, 1 added, more: he takes the slot.
    uint8_t flags = 0;
    uint32_t level = 0, experience = 0;
    uint32_t unused = 0;

    void fields(auto& w) {
        w.uvar(buddyId);
        if (buddyId) w.u8(slot).u8(state).u8(flags).uvar(level).uvar(experience).uvar(unused);
    }
};

struct UnitAtPoint {
    uint32_t unit = 0;
    int32_t x = 0, y = 0;

    void fields(auto& w) { w.uvar(unit).svar(x).svar(y); }
};

// A unit walks to a point.
struct NetPacket_Server_MoveTo : Packet<NetPacket_Server_MoveTo, 107>, UnitAtPoint {};

// A unit is at a point at once.
struct NetPacket_Server_TransmitTo : Packet<NetPacket_Server_TransmitTo, 108>, UnitAtPoint {};

// A unit's equipment looks different. Nothing shows it.
struct NetPacket_SynchEquipExterior : Packet<NetPacket_SynchEquipExterior, 117> {
    uint32_t value = 0, value2 = 0;

    void fields(auto& w) { w.u32(value).u32(value2); }
};

// A player in the town wears another outfit.
struct NetPacket_SynchPlayerFashion : Packet<NetPacket_SynchPlayerFashion, 370> {
    uint32_t unit = 0;
    uint32_t fashion = 0;
    uint32_t vipLevel = 0;

    void fields(auto& w) { w.uvar(unit).uvar(fashion).uvar(vipLevel); }
};

}  // namespace Tarnhold
