// The hero's buddies: those that he has hired, and those that he has dismissed.
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"

namespace Tarnhold {

namespace {

using BuddyPtr = HeroBuddies::BuddyPtr;

BuddyPtr firstOf(const std::vector<BuddyPtr>& buddies, auto&& fits) {
    auto found = std::ranges::find_if(buddies, fits);
    return found == buddies.end() ? nullptr : *found;
}

auto madeFrom(const BuddyAttribute* record) {
    return [record](const BuddyPtr& buddy) { return buddy->record == record; };
}

unsigned recordId(const BuddyPtr& buddy) {
    return buddy->role ? buddy->role->ID : 0;
}

// Of equal ids the newest comes first.
void insertOrdered(std::vector<BuddyPtr>& buddies, const BuddyPtr& buddy) {
    buddies.insert(std::ranges::lower_bound(buddies, recordId(buddy), {}, recordId), buddy);
}

void renumber(const std::vector<BuddyPtr>& hired) {
    unsigned position = 0;
    for (const BuddyPtr& buddy : hired)
        buddy->teamIndex = ++position;
}

}  // namespace

bool HeroBuddies::Buddy_TestHire(const BuddyAttribute* record) const {
    if (!record || hired.size() >= kMostBuddies) return false;
    if (hero_.GetCurrency(Money_Copper) < int(record->cost)) return false;
    if (hero_.GetSingleValue(SingleValue_BLvl) < record->quality) return false;
    if (hero_.GetSingleValue(SingleValue_VipLevel) < record->requiredVip) return false;
    const auto* missions = hero_.missionSubject;
    auto completed = [&](unsigned mission) { return missions->IsCompleted(mission); };
    if (!missions || !std::ranges::all_of(record->requiredMissions, completed)) return false;
    return std::ranges::none_of(hired, madeFrom(record));
}

bool HeroBuddies::Buddy_Hire(const BuddyAttribute* record, bool) {
    if (!record) return false;
    BuddyPtr buddy = Buddy_FindFiredBuddy(record);
    if (buddy) {
        std::erase(firedBuddies, buddy);
    } else {
        if (!Buddy_TestHire(record)) return false;
        buddy = QXBuddyUnit::make();
        buddy->Initialize(hero_.get_Master(), record);
    }
    return Buddy_Add__(buddy, false, false);
}

bool HeroBuddies::Buddy_Add__(const BuddyPtr& buddy, bool fired, bool) {
    if (!buddy) return false;
    if (fired) {
        buddy->teamIndex = QXBuddyUnit::kNoPosition;
        firedBuddies.push_back(buddy);
        return true;
    }
    hired.push_back(buddy);
    renumber(hired);
    insertOrdered(orderedBuddies, buddy);
    hero_.StrikeDirty(1);
    buddyEvent(buddy, BuddyEvent::Hired, int(hired.size()) - 1);
    return true;
}

bool HeroBuddies::Buddy_Fire(unsigned position, bool) {
    if (!Buddy_TestFire(position)) return false;
    const BuddyPtr buddy = hired[position - 1];
    hired.erase(hired.begin() + (position - 1));
    firedBuddies.push_back(buddy);
    std::erase(orderedBuddies, buddy);
    renumber(hired);
    buddyEvent(buddy, BuddyEvent::Fired, int(position) - 1);
    return true;
}

bool HeroBuddies::Buddy_Modify(unsigned position, const BuddyPtr& successor) {
    if (!successor || !Buddy_TestFire(position)) return false;
    std::erase(orderedBuddies, std::exchange(hired[position - 1], successor));
    insertOrdered(orderedBuddies, successor);
    renumber(hired);
    buddyEvent(successor, BuddyEvent::Changed, int(position) - 1);
    return true;
}

bool HeroBuddies::Buddy_Resort(bool) {
    renumber(hired);
    buddyEvent(nullptr, BuddyEvent::Renumbered, int(hired.size()));
    return true;
}

BuddyPtr HeroBuddies::Buddy_FindFiredBuddy(const BuddyAttribute* record) const {
    return record ? firstOf(firedBuddies, madeFrom(record)) : nullptr;
}

BuddyPtr HeroBuddies::Buddy_FindFiredBuddy(const _GUID& recordGuid) const {
    return firstOf(firedBuddies, [&](auto& buddy) { return buddy->GetBuddyIdentify() == recordGuid; });
}

stl::shared_ptr<QXEquipableUnit> HeroBuddies::get_EquipableUnit(const _GUID& buddyGuid) const {
    if (!buddyGuid) return hero_.get_Master();
    for (const auto& buddy : hired) {
        if (buddy->GetBuddyIdentify() == buddyGuid) return buddy;
    }
    return nullptr;
}

stl::shared_ptr<QXEquipableUnit> HeroBuddies::get_EquipableUnit(unsigned index) const {
    if (index == 0) return hero_.get_Master();
    return index <= hired.size() ? hired[index - 1] : nullptr;
}

void HeroBuddies::clear() {
    buddyEvent.clear();
    hired.clear();
    firedBuddies.clear();
    orderedBuddies.clear();
}

unsigned HeroBuddies::Buddy_GetRankIdByBuddyId(unsigned position) const {
    auto found = std::ranges::find(orderedBuddies, position, [](auto& buddy) { return buddy->teamIndex; });
    return position == 0 || found == orderedBuddies.end() ? 0 : unsigned(found - orderedBuddies.begin()) + 1;
}

}  // namespace Tarnhold
