// The hero's pets: the one that he carries, the three that follow him, and how he trains them.
#pragma once

#include <array>
#include <vector>

#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class ItemAttribute;
class QXHeroUnit;
class QXPetUnit;
struct ItemRef;
struct NetPacket;
enum class PetEvent : int;

class HeroPets {
public:
    explicit HeroPets(QXHeroUnit& hero);

    // A pet's index is its place in the list, from 1. With `send` an action runs its test and asks the
    // server; without, it applies the server's answer, whatever the test would say by then, or only runs its
    // test where something else applies that.
    using PetPtr = stl::shared_ptr<QXPetUnit>;
    using Indexes = std::vector<unsigned>;
    static constexpr unsigned kMostPets = 32, kFollowers = 3;

    PetPtr get_PetUnit(unsigned index) const;
    int FindFirstPetSlot(const PetPtr& pet) const;  // its index, or -1
    bool IsFollower(const PetPtr& pet) const;
    unsigned GetCarryPetQuality() const;
    XString GetCarryPetName() const;
    XString GetCarryActFile() const;  // of the pet that he carries
    bool Pet_Add(const PetPtr& pet, bool);
    bool Del_Pet(const PetPtr& pet);

    bool Pet_TestCarry(unsigned index) const;
    bool Pet_Carry(unsigned index, bool send);
    bool Pet_TestCancelCarry(unsigned index) const;
    bool Pet_CancelCarry(unsigned index, bool send);
    bool Pet_TestFollow(unsigned position, unsigned index) const;
    bool Pet_Follow(unsigned position, unsigned index, bool send);
    void OnPetFollow(unsigned position, unsigned index);
    bool Pet_TestHatch(unsigned bagSlot) const;
    bool Pet_Hatch(unsigned bagSlot);

    void FlushPetAtt();  // the pets' share of his figures
    unsigned GetPetStarFormationClassify() const;
    unsigned CombatValue_PetValue(PetPtr pet, unsigned strength, unsigned dexterity,
                                  unsigned intelligence) const;
    unsigned CombatValue_PetValue() const;

    unsigned get_GobbleUp_Exp(const Indexes& eaten, const Indexes& bagSlots) const;
    bool Pet_TestGobbleUp(unsigned index, const Indexes& eaten, const Indexes& bagSlots) const;
    bool Pet_GobbleUp(unsigned index, const Indexes& eaten, const Indexes& bagSlots, bool send);
    bool Pet_TestUpStar(unsigned mainIndex, unsigned subIndex) const;
    bool Pet_UpStar(unsigned mainIndex, unsigned subIndex, bool send);
    bool OnPetUpStar(unsigned mainIndex, unsigned subIndex);
    bool Pet_TestGatherInternalDan(unsigned index) const;
    bool Pet_GatherInternalDan(unsigned index, bool send);
    bool Pet_TestPickInternalDan(unsigned index, unsigned slot) const;
    bool Pet_PickInternalDan(unsigned index, unsigned slot, bool send);
    bool Pet_TestInlayInternalDan(unsigned index, unsigned slot, unsigned itemId) const;
    bool Pet_InlayInternalDan(unsigned index, unsigned slot, unsigned itemId, bool send);
    bool Pet_TestOpenAcupoint(unsigned index, unsigned acupoint) const;
    bool Pet_OpenAcupoint(unsigned index, unsigned acupoint, bool send);
    bool Pet_TestResetAtt(unsigned index) const;
    bool Pet_ResetAtt(unsigned index, bool send);
    bool Pet_TestSureReset(unsigned index, unsigned strength, unsigned intelligence, unsigned physique) const;
    bool Pet_SureReset(unsigned index, unsigned strength, unsigned intelligence, unsigned physique,
                       bool send);
    void OnPetResetAtt(unsigned index, unsigned strength, unsigned intelligence, unsigned physique);

    std::vector<PetPtr> all;
    stl::weak_ptr<QXPetUnit> carriedPet;
    // They lend him their strength, their intelligence and their physique, in this order.
    std::array<stl::weak_ptr<QXPetUnit>, kFollowers> followers;
    std::vector<PetPtr> givenAway;         // who were last to go for another one: as food, or for a star
    stl::weak_ptr<QXPetUnit> rolledPet;    // that the latest new aptitudes are for, until he leaves them
    std::array<unsigned, 3> unseenRoll{};  // strength, intelligence, physique; 0 once he has seen them
    Tovic::MultDelegate<void(const PetPtr&, PetEvent, int, int)> petEvent;
    Tovic::MultDelegate<void(PetEvent, int /*pets left*/)> petCountEvent;

private:
    void OnPetChanged(const PetPtr& pet, PetEvent change, int, int);
    void stopFollowing(const PetPtr& pet);
    bool askToUse(ItemRef item, const NetPacket& request);
    bool call(unsigned index, const NetPacket& request);
    bool isCalled(const PetPtr& pet) const;
    void use(ItemRef item, int count);

    QXHeroUnit& hero_;
    stl::weak_ptr<QXPetUnit> called_;  // that he has just asked to fight or to follow
    int64_t calledAt_ = 0;
    unsigned mealExp_ = 0;                 // of what the server was asked to let a pet eat
    const ItemAttribute* used_ = nullptr;  // the latest item that he asked to use up for a pet
    int heldBefore_ = 0;                   // how many of it he held
};

}  // namespace Tarnhold
