// The messages of pets, famous persons and spirit training.
#pragma once

#include "Classes/netpkt/packet.h"
#include "Classes/netpkt/request.h"

namespace Tarnhold {

struct PetNetDefine {
    int32_t petId = 0;  // of a PetAttribute
    uint32_t experience = 0, level = 0, quality = 0, stars = 0;
    uint32_t strength = 0, intelligence = 0, physique = 0;
    uint32_t carried = 0;
    int32_t followSlot = 0;                 // 1 to 3, or 0
    uint32_t eggId = 0;                     // of a PetEggAttribute
    std::array<int32_t, 4> internalDans{};  // the dan's item; -1: the slot is locked, 0: it is free

    void fields(auto& w) {
        w.uvar(petId).uvar(experience).uvar(level).uvar(quality).uvar(stars);
        w.uvar(strength).uvar(intelligence).uvar(physique);
        w.uvar(carried).svar(followSlot).uvar(eggId).array(internalDans);
    }
};

// The hero has a new pet.
struct NetPacket_AddPet : Packet<NetPacket_AddPet, 306>, PetNetDefine {};

// One of a player's pets. The pet id -1 ends them.
struct NetPacketSynchPet : Packet<NetPacketSynchPet, 307>, PetNetDefine {
    uint32_t owner = 0;  // 0: the lead hero, else the viewed player

    void fields(auto& w) { PetNetDefine::fields(w.uvar(owner)); }
};

// Feeds a pet with other pets and with items; the server confirms with the same message.
struct NetPacket_GobbleUpArray
    : Packet<NetPacket_GobbleUpArray, 308, Waits{.needs = kPetNumbers | kBagSlots, .changes = kPetNumbers}> {
    uint32_t pet = 0;  // pets are named by their place in the hero's list, from 1
    std::vector<uint32_t> eatenPets, bagSlots;

    void fields(auto& w) { w.uvar(pet).list(Count::uvar, eatenPets).list(Count::uvar, bagSlots); }
};
inline constexpr Request<NetPacket_GobbleUpArray> kFeedPet;

// A player in the town carries another pet.
struct NetPacket_SynchPlayerPet : Packet<NetPacket_SynchPlayerPet, 311> {
    uint32_t unit = 0;
    uint32_t petId = 0;  // 0: none
    uint32_t petStars = 0;

    void fields(auto& w) { w.uvar(unit).uvar(petId).uvar(petStars); }
};

struct PetAptitudes {
    uint32_t pet = 0;
    uint32_t strength = 0, intelligence = 0, physique = 0;

    void fields(auto& w) { w.uvar(pet).uvar(strength).uvar(intelligence).uvar(physique); }
};

// A pet has new aptitudes.
struct NetPacket_PetResetAtt : Packet<NetPacket_PetResetAtt, 312>, PetAptitudes {};

// The player takes the aptitudes that the server has offered him.
struct NetPacket_PetSureReset : Packet<NetPacket_PetSureReset, 314, Waits{.needs = kPetNumbers}>,
                                PetAptitudes {};
inline constexpr Request<NetPacket_PetSureReset> kTakeAptitudes;

// A present for a famous person. The last one of a kind can be given only once.
struct NetPacket_FamousConnect : Packet<NetPacket_FamousConnect, 251, Waits{.forItsLike = true}> {
    static constexpr uint32_t kGive = 10;

    uint32_t famousId = 0;
    uint32_t operation = kGive;
    uint32_t slot = 0;  // among the record's presents
    uint32_t unused = 0;
    uint32_t gold = 0;  // the present's price, whether or not it has to be bought

    void fields(auto& w) { w.u32(famousId).u32(operation).u32(slot).u32(unused).u32(gold); }
};
inline constexpr Request<NetPacket_FamousConnect> kGiveToFamous;

// The hero has met a famous person, or their relation has changed.
struct NetPacket_ChangeFamous : Packet<NetPacket_ChangeFamous, 252> {
    enum Operation : uint32_t { met = 15, relationChanged = 16 };

    uint32_t operation = 0;
    uint32_t famousId = 0;
    uint32_t relationLevel = 0;
    uint32_t giftBits = 0;
    uint32_t relation = 0;
    uint32_t acquisitionKind = 0, acquisitionId = 0;  // how he was met
    uint8_t show = 0;

    void fields(auto& w) {
        w.u32(operation).u32(famousId).u32(relationLevel).u32(giftBits).u32(relation);
        w.u32(acquisitionKind).u32(acquisitionId).u8(show);
    }
};

// The time of an exchange with a famous person.
struct NetPacket_FamousUpdate : Packet<NetPacket_FamousUpdate, 253> {
    _GUID famous;
    uint32_t time = 0;

    void fields(auto& w) { w.guid(famous).u32(time); }
};

// Sends a famous person on a visit or ends it. Only the answer tells what came of it.
struct NetPacket_FamousVisit : Packet<NetPacket_FamousVisit, 255> {
    enum Operation : uint32_t { start = 19, end = 20, hurry = 22, buyVisit = 24 };

    uint32_t famousId = 0;
    uint32_t operation = 0;
    uint32_t event = 0, success = 0, money = 0;
    _GUID target;
    uint32_t goodsType = 0;

    void fields(auto& w) {
        w.u32(famousId).u32(operation).u32(event).u32(success).u32(money).guid(target).u32(goodsType);
    }
};
inline constexpr Request<NetPacket_FamousVisit> kVisitFamous;

// Trains the spirit, or takes what the last training has rolled.
struct NetPacket_OriginalSpirit : Packet<NetPacket_OriginalSpirit, 327> {
    int32_t kind = 0;  // a QXCultureGodSubject::Training

    void fields(auto& w) { w.u32(kind); }
};
inline constexpr Request<NetPacket_OriginalSpirit> kTrainSpirit;

// How often the hero has trained his spirit today.
struct NetPacket_OriginalSpiritSyn : Packet<NetPacket_OriginalSpiritSyn, 329> {
    uint32_t timesToday = 0;

    void fields(auto& w) { w.u32(timesToday); }
};

// What a training would change, should the player accept it.
struct NetPacket_OriginalSpiritAttri : Packet<NetPacket_OriginalSpiritAttri, 327> {
    struct Change {
        int32_t stat = 0, amount = 0;

        void fields(auto& w) { w.u32(stat).u32(amount); }
    };

    std::vector<Change> changes;

    void fields(auto& w) { w.list(Count::u32, changes); }
};

}  // namespace Tarnhold
