// The player's hero, and the mirror of all that the server keeps for him.
#pragma once

#include <array>
#include <atomic>
#include <map>

#include "Classes/unit/qx_battleunit.h"
#include "foundation/delegate.h"
#include "foundation/text.h"
#include "foundation/xml.h"

namespace Tarnhold {

class BuddyAttribute;
class HeroAttribute;
class QXBuddyUnit;
class QXGuildSubject;

enum MoneyClassify : int { Money_Copper = 0, Money_Gold = 1, Money_Count = 8 };

enum SingleValueClassify : int {
    SingleValue_Level = 19,  // only in events: the level itself is in the hero's record
    SingleValue_Stamina = 20,
    SingleValue_VipLevel = 22,
    SingleValue_TotalGold = 27,
    SingleValue_BuyStaNum = 31,  // purchases of stamina today
    SingleValue_MoJin = 40,
    SingleValue_First = SingleValue_Stamina,
    SingleValue_Last = SingleValue_MoJin,
};

enum class BuddyEvent : int;
enum class PetEvent : int;

class QXHeroUnit : public QXBattleUnit {
public:
    static stl::shared_ptr<QXHeroUnit> make() { return stl::shared_ptr<QXHeroUnit>::make(); }
    static const HeroAttribute* FindProfession(int profession);  // its first record, or null

    // Loading, in this order: his own copy of the profession's record (false when there is none), the
    // server's profile, and what follows from all that has come.
    bool PrepareLoad(int profession);
    int SerializeXml(XmlNode& profile, int load, int flags);
    void FinishLoad();

    // A change names the new amount, as the server does.
    int GetCurrency(MoneyClassify kind) const { return currencies[kind]; }
    bool ChgCurrency(MoneyClassify kind, int amount);
    unsigned GetSingleValue(SingleValueClassify kind) const { return singleValues[kind - SingleValue_First]; }
    bool ModifySingleValue(SingleValueClassify kind, unsigned value, bool fire = true);
    int get_MaxStamina() const { return 150; }
    void OnLevelChanged(unsigned unitIndex, int level);  // after the level was stored

    // Walks there, tells the server, and runs the action (may be null) on arrival.
    virtual void MoveAndSend(engine::Point target, engine::Action* then);
    virtual void OnStickKeyChange(int state, int keyCode);  // any thread
    virtual void EndGuildHelp() { guildHelp = false; }

    _GUID guid;
    std::array<int, Money_Count> currencies{};
    std::array<unsigned, SingleValue_Last - SingleValue_First + 1> singleValues{};
    std::map<XString, std::map<int, int>> chargeRecords;  // the goods bought, by payment channel
    stl::shared_ptr<QXGuildSubject> guildSubject;
    bool guildHelp = false;  // he fights a battle for a member of his guild
    // The last change of the game pad's stick and of its buttons: state * 10000 + the game's code of the key.
    std::atomic<int> stickSlot = 0, buttonSlot = 0;

    Tovic::MultDelegate<void(MoneyClassify, int amount, int change)> moneyEvent;
    Tovic::MultDelegate<void(SingleValueClassify, int value, int change)> singleValueEvent;

    // ---- Skills in battle: qx_herounit_skill.cpp

    // (to come: Skills in battle)

    // ---- Purchases, and who wears what: qx_herounit_purchase.cpp

    // (to come: Purchases, and who wears what)

    // ---- Stages: qx_herounit_stage.cpp

    // (to come: Stages)

    // ---- Gifts, awards and offers: qx_herounit_gift.cpp

    // (to come: Gifts, awards and offers)

    // ---- Pets: qx_herounit_pet.cpp, qx_herounit_pet_training.cpp

    // A pet's index is its place in the list, from 1. With `send` an action asks the server; without, it
    // applies the server's answer.
    using PetPtr = stl::shared_ptr<QXPetUnit>;
    using Indexes = std::vector<unsigned>;
    static constexpr unsigned kMostPets = 32, kFollowers = 3;

    PetPtr get_PetUnit(unsigned index) const;
    int FindFirstPetSlot(const PetPtr& pet) const;  // its index, or -1
    bool IsFollower(const PetPtr& pet) const;
    unsigned GetCarryPetQuality() const;
    XString GetCarryPetName() const;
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
    void OnPetChanged(const PetPtr& pet, PetEvent change, int, int);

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

    std::vector<PetPtr> pets;
    stl::weak_ptr<QXPetUnit> carriedPet;
    // They lend him their strength, their intelligence and their physique, in this order.
    std::array<stl::weak_ptr<QXPetUnit>, kFollowers> followers;
    Tovic::MultDelegate<void(const PetPtr&, PetEvent, int, int)> petEvent;
    Tovic::MultDelegate<void(PetEvent, int /*pets left*/)> petCountEvent;

    // ---- Buddies: qx_herounit_buddy.cpp

    // The server hires and dismisses them. A buddy's position is his place among the hired, from 1.
    using BuddyPtr = stl::shared_ptr<QXBuddyUnit>;
    static constexpr unsigned kMostBuddies = 8;

    bool Buddy_TestHire(const BuddyAttribute* record) const;  // says nothing
    bool Buddy_Hire(const BuddyAttribute* record, bool);
    bool Buddy_Add__(const BuddyPtr& buddy, bool fired, bool);
    bool Buddy_TestFire(unsigned position) const { return position >= 1 && position <= buddies.size(); }
    bool Buddy_Fire(unsigned position, bool);
    bool Buddy_Modify(unsigned position, bool);
    bool Buddy_Resort(bool);
    BuddyPtr Buddy_FindFiredBuddy(const BuddyAttribute* record) const;
    BuddyPtr Buddy_FindFiredBuddy(const _GUID& recordGuid) const;
    unsigned Buddy_GetRankIdByBuddyId(unsigned position) const;  // in `orderedBuddies`, from 1; or 0

    std::vector<BuddyPtr> buddies;
    std::vector<BuddyPtr> firedBuddies;    // they keep their equipment, should they come back
    std::vector<BuddyPtr> orderedBuddies;  // the hired, by the ids of their records
    Tovic::MultDelegate<void(const BuddyPtr&, BuddyEvent, int)> buddyEvent;

    // ---- Chat, mail and notices: qx_herounit_chat.cpp

    // (to come: Chat, mail and notices)
};

}  // namespace Tarnhold
