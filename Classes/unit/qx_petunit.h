// One of a hero's pets. It is on no map: the unit that carries it makes its figure.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "Classes/common/screen_events.h"
#include "foundation/shared_ptr.h"

struct _GUID;

namespace Tarnhold {

class BuffAttribute;
class Item_InternalDan_Effector;
class PetAttribute;
class PetEggAttribute;
class QXGoods;
class HeroParts;
struct NetPacket;
struct NetPacket_AddPet;
struct NetPacketSynchPet;
struct PetNetDefine;

// With the two numbers that come with it, where they mean something.
enum class PetEvent : int {
    Added = 0,      // its place in the list, from 0
    Fed = 1,        // the experience gained, the level before
    Removed = 2,    // only on the hero's petCountEvent
    Carried = 3,    // the number of pets - 1
    Withdrawn = 4,  // the same
    AptitudesReset = 5,
    AcupointOpened = 6,  // the slot
    DanInlaid = 7,       // the slot, the item
    DanPicked = 8,       // the slot
    StarRaised = 9,
    FollowerSet = 10,  // the pet may be empty
};

class QXPetUnit {
public:
    static constexpr unsigned kMostStars = 5;
    static constexpr unsigned kStarsOfOneKind = 3;  // from here on another star takes a pet of its own kind
    static constexpr unsigned kDanSlots = 4;
    static constexpr int kLocked = -1, kNoDan = 0;

    struct DanBuff {
        const BuffAttribute* buff = nullptr;
        unsigned odds = 0;
    };

    // A pet that the server names is made even when the table lacks its record.
    bool Initialize(const stl::shared_ptr<HeroParts>& hero, const NetPacket_AddPet& message);
    bool Initialize(const stl::shared_ptr<HeroParts>& hero, const NetPacketSynchPet& message);
    bool Initialize(const stl::shared_ptr<HeroParts>& hero, const PetAttribute* kind);
    bool Initialize(const stl::shared_ptr<HeroParts>& hero, stl::shared_ptr<QXGoods> egg);  // by chance

    const _GUID& GetPetIdentify() const;  // the same for pets of one kind

    void AddExp(unsigned amount);  // it never rises above its hero's level
    unsigned get_Exp() const { return experience; }

    unsigned get_Strenth() const { return figureOf(strength); }
    unsigned get_Intelligence() const { return figureOf(intelligence); }
    unsigned get_Muscle() const { return figureOf(physique); }

    // Rolls new aptitudes without taking them. False when its egg is unknown.
    bool resetAtt(unsigned& newStrength, unsigned& newIntelligence, unsigned& newPhysique) const;
    // It takes the better of each aptitude, and at least what the new star promises to its egg, if that is
    // known.
    void RaiseStar(const QXPetUnit& partner, const PetEggAttribute* egg);

    void openAcupoint(unsigned slot) { InlayInternalDan(slot, kNoDan); }
    void InlayInternalDan(unsigned slot, unsigned itemId);
    int GetAcupointCount() const;  // the slots that are open
    int GetInternalDanCount() const;
    bool HasInternalDan(unsigned slot) const { return slot < kDanSlots && internalDans[slot] > kNoDan; }
    const Item_InternalDan_Effector* GetInternalDan(unsigned slot) const;  // what it does, or null
    bool GetInternalDanBuffAtt(unsigned slot, DanBuff& out) const;         // false without a dan there

    stl::weak_ptr<HeroParts> owner;
    const PetAttribute* record = nullptr;
    uint32_t experience = 0;  // within its level
    uint32_t level = 0, quality = 0, stars = 0;
    uint32_t strength = 0, intelligence = 0, physique = 0;  // its aptitudes
    uint32_t aptitudeTotal = 0;                             // as it was when the pet came
    bool carried = false;
    int followSlot = 0;  // 1 to 3 or 0, as it was when the pet came; the hero knows who follows now
    uint32_t eggId = 0;  // of a PetEggAttribute
    // The dans' item ids. The first is the one that it was born with.
    std::array<int32_t, kDanSlots> internalDans = {kLocked, kLocked, kLocked, kLocked};

private:
    unsigned figureOf(unsigned aptitude) const { return aptitude / 100 * (level + 19); }
    void take(const stl::shared_ptr<HeroParts>& hero, const PetNetDefine& values);
};

struct PetScreens {
    ScreenEvent<int, int, int> aptitudesRolled;  // PetResetLayer::setChangeDatas, which shows whole hundreds
    ScreenEvent<int> danGathered;                // GatherInternalDanLayer::updateDatas, then setUnitData
    ScreenEvent<int /*position*/> followerSet;   // PetFollowLayer::renew, then PlayUpStarEffect
};

}  // namespace Tarnhold
