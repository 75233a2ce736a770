// The server's answers about pets. A pet is named by its place in the hero's list, from 1.
#include "Classes/handlers/handlers.h"
#include "Classes/handlers/netpkt_viewed_player.h"
#include "Classes/handlers/save_data.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

namespace {

constexpr int kEndOfPets = -1;

using PetPtr = HeroPets::PetPtr;

PetPtr petFrom(const stl::shared_ptr<HeroParts>& owner, const auto& message) {
    auto pet = stl::shared_ptr<QXPetUnit>::make();
    pet->Initialize(owner, message);
    return pet;
}

// In the town he may have got them before: nobody hears of a newcomer.
void listPet(HeroParts& owner, const PetPtr& pet) {
    const bool mayComeAgain = owner.get_Subjects().size() != 0;
    if (owner.pets->Pet_Add(pet, mayComeAgain)) SaveData::listedPets.push_back(pet);
}

// 0 for two of different kinds.
int likeness(const QXPetUnit& a, const QXPetUnit& b) {
    if (a.record != b.record || a.eggId != b.eggId) return 0;
    return 1 + (a.strength == b.strength) + (a.intelligence == b.intelligence) + (a.physique == b.physique) +
           (a.stars == b.stars) + (a.level == b.level) + (a.experience == b.experience);
}

// A dialog may hold those that he had: they stay, as they are now. But when as many are missing as he has
// given away, these have no successor: another one is often just like them, and would be marked as the next
// to go.
void keepKnown(std::vector<PetPtr>& list, std::vector<PetPtr> known, const std::vector<PetPtr>& givenAway) {
    const auto forget = [&known](const std::vector<PetPtr>& pets) {
        std::erase_if(known, [&pets](const PetPtr& pet) { return std::ranges::count(pets, pet) > 0; });
    };
    forget(list);
    if (known.size() == list.size() + givenAway.size()) forget(givenAway);
    for (PetPtr& pet : list) {
        const auto like = [&](const PetPtr& one) { return likeness(*one, *pet); };
        const auto same = std::ranges::max_element(known, {}, like);
        if (same == known.end() || like(*same) == 0) continue;
        **same = *pet;
        pet = *same;
        known.erase(same);
    }
}

void endList(HeroParts& owner) {
    auto list = std::exchange(SaveData::listedPets, {});
    std::erase_if(list, [&](const PetPtr& pet) { return pet->owner.lock().get() != &owner; });
    if (list.empty() || owner.get_Subjects().size() == 0) return;
    keepKnown(list, owner.pets->all, std::exchange(owner.pets->givenAway, {}));
    owner.pets->all.clear();
    owner.pets->carriedPet.reset();
    owner.pets->followers = {};
    for (const PetPtr& pet : list)
        owner.pets->Pet_Add(pet, true);
    if (!owner.pets->all.empty())
        owner.pets->petEvent(owner.pets->all.front(), PetEvent::Withdrawn, int(owner.pets->all.size()) - 1,
                             0);
}

}  // namespace

void ProcessPacket_AddPet(TcpClient*, NetPacket_AddPet& packet) {
    if (auto hero = leadHero()) hero->pets->Pet_Add(petFrom(hero, packet), false);
}

// A viewed player's pets are followed by his skills.
void ProcessPacket_SynchPet(TcpClient*, NetPacketSynchPet& packet) {
    auto owner = leadHero();
    if (owner && packet.owner != 0) owner = owner->viewedPlayer.hero;
    if (!owner) return;
    if (packet.petId != kEndOfPets) return listPet(*owner, petFrom(owner, packet));
    endList(*owner);
    if (packet.owner == 1) askOnAboutPlayer(kViewSubject(owner->get_Name(), "Skill"));
}

void ProcessPacket_SynchPlayerPet(TcpClient*, NetPacket_SynchPlayerPet& packet) {
    auto hero = leadHero();
    if (!hero || !hero->unit().scene) return;
    hero->unit().shownPetId = packet.petId;
    if (auto unit = hero->unit().scene->FindUnit(packet.unit))
        unit->SetPetActionShape(packet.petId, packet.petStars, unit->scene);
}

void ProcessPacket_PetCarry(TcpClient*, NetPacket_Int& packet) {
    if (auto hero = leadHero()) hero->pets->Pet_Carry(packet.value, false);
}

void ProcessPacket_PetCancelCarry(TcpClient*, NetPacket_Int& packet) {
    if (auto hero = leadHero()) hero->pets->Pet_CancelCarry(packet.value, false);
}

void ProcessPacket_PetFollow(TcpClient*, NetPacket_IntInt& packet) {
    if (auto hero = leadHero()) hero->pets->OnPetFollow(packet.value, packet.value2);
}

void ProcessPacket_PetGobbleUp(TcpClient*, NetPacket_GobbleUpArray& packet) {
    if (auto hero = leadHero())
        hero->pets->Pet_GobbleUp(packet.pet, packet.eatenPets, packet.bagSlots, false);
}

void ProcessPacket_PetUpStar(TcpClient*, NetPacket_IntInt& packet) {
    if (auto hero = leadHero()) hero->pets->OnPetUpStar(packet.value, packet.value2);
}

void ProcessPacket_PetResetSynchData(TcpClient*, NetPacket_IntIntInt& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    hero->pets->unseenRoll = {unsigned(packet.value), unsigned(packet.value2), unsigned(packet.value3)};
    screens<PetScreens>().aptitudesRolled(packet.value, packet.value2, packet.value3);
}

void ProcessPacket_PetResetAtt(TcpClient*, NetPacket_PetResetAtt& packet) {
    if (auto hero = leadHero())
        hero->pets->OnPetResetAtt(packet.pet, packet.strength, packet.intelligence, packet.physique);
}

void ProcessPacket_PetOpenAcupoint(TcpClient*, NetPacket_IntInt& packet) {
    if (auto hero = leadHero()) hero->pets->Pet_OpenAcupoint(packet.value, packet.value2, false);
}

void ProcessPacket_PetGatherInternalDan(TcpClient*, NetPacket_Int& packet) {
    if (leadHero()) screens<PetScreens>().danGathered(packet.value);
}

void ProcessPacket_PetInlayInternalDan(TcpClient*, NetPacket_IntIntInt& packet) {
    if (auto hero = leadHero())
        hero->pets->Pet_InlayInternalDan(packet.value, packet.value2, packet.value3, false);
}

void ProcessPacket_PetPickInternalDan(TcpClient*, NetPacket_IntInt& packet) {
    if (auto hero = leadHero()) hero->pets->Pet_PickInternalDan(packet.value, packet.value2, false);
}

}  // namespace Tarnhold
