// The hero's buddies: those that he has hired, and those that he has dismissed.
#pragma once

#include <vector>

#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"
#include "foundation/text.h"

namespace Tarnhold {

class BuddyAttribute;
class QXBuddyUnit;
class QXEquipableUnit;
class QXHeroUnit;
enum class BuddyEvent : int;

class HeroBuddies {
public:
    explicit HeroBuddies(QXHeroUnit& hero) : hero_(hero) {}

    // The server hires and dismisses them, without a test of the hero's. A buddy's position is his place
    // among the hired, from 1.
    using BuddyPtr = stl::shared_ptr<QXBuddyUnit>;
    static constexpr unsigned kMostBuddies = 8;

    bool Buddy_TestHire(const BuddyAttribute* record) const;  // says nothing
    bool Buddy_Hire(const BuddyAttribute* record, bool);
    bool Buddy_Add__(const BuddyPtr& buddy, bool fired, bool);
    bool Buddy_TestFire(unsigned position) const { return position >= 1 && position <= hired.size(); }
    bool Buddy_Fire(unsigned position, bool);
    bool Buddy_Modify(unsigned position, const BuddyPtr& successor);
    bool Buddy_Resort(bool);
    BuddyPtr Buddy_FindFiredBuddy(const BuddyAttribute* record) const;
    BuddyPtr Buddy_FindFiredBuddy(const _GUID& recordGuid) const;
    unsigned Buddy_GetRankIdByBuddyId(unsigned position) const;  // in `orderedBuddies`, from 1; or 0

    // The hero himself for 0 and for the zero GUID; else a buddy, by his position or his record. Empty for
    // nobody.
    stl::shared_ptr<QXEquipableUnit> get_EquipableUnit(unsigned index) const;
    stl::shared_ptr<QXEquipableUnit> get_EquipableUnit(const _GUID& buddyGuid) const;

    void clear();

    std::vector<BuddyPtr> hired;
    std::vector<BuddyPtr> firedBuddies;    // they keep their equipment, should they come back
    std::vector<BuddyPtr> orderedBuddies;  // the hired, by the ids of their records
    Tovic::MultDelegate<void(const BuddyPtr&, BuddyEvent, int)> buddyEvent;

private:
    QXHeroUnit& hero_;
};

}  // namespace Tarnhold
