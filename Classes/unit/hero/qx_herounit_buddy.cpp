// The hero's buddies: those that he has hired, and those that he has dismissed.
#include "Classes/att/hero_attribute.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"

namespace Tarnhold {

namespace {

using BuddyPtr = QXHeroUnit::BuddyPtr;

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

void renumber(QXHeroUnit& hero) {
    unsigned position = hero.teamIndex = 0;
    for (const BuddyPtr& buddy : hero.buddies)
        buddy->teamIndex = ++position;
}

}  // namespace

bool QXHeroUnit::Buddy_TestHire(const BuddyAttribute* record) const {
    if (!record || buddies.size() >= kMostBuddies) return false;
    if (GetCurrency(Money_Copper) < int(record->cost)) return false;
    if (GetSingleValue(SingleValue_BLvl) < record->quality) return false;
    if (GetSingleValue(SingleValue_VipLevel) < record->requiredVip) return false;
    auto completed = [this](unsigned mission) { return missionSubject->IsCompleted(mission); };
    if (!missionSubject || !std::ranges::all_of(record->requiredMissions, completed)) return false;
    return std::ranges::none_of(buddies, madeFrom(record));
}

bool QXHeroUnit::Buddy_Hire(const BuddyAttribute* record, bool) {
    if (!record) return false;
    BuddyPtr buddy = Buddy_FindFiredBuddy(record);
    if (buddy) {
        std::erase(firedBuddies, buddy);
    } else {
        if (!Buddy_TestHire(record)) return false;
        buddy = QXBuddyUnit::make();
        buddy->Initialize(self<QXHeroUnit>(), record);
    }
    return Buddy_Add__(buddy, false, false);
}

bool QXHeroUnit::Buddy_Add__(const BuddyPtr& buddy, bool fired, bool) {
    if (!buddy) return false;
    if (fired) {
        buddy->teamIndex = QXBuddyUnit::kNoPosition;
        firedBuddies.push_back(buddy);
        return true;
    }
    buddies.push_back(buddy);
    renumber(*this);
    insertOrdered(orderedBuddies, buddy);
    subjectDirtyMask_ |= 1;
    buddyEvent(buddy, BuddyEvent::Hired, int(buddies.size()) - 1);
    return true;
}

bool QXHeroUnit::Buddy_Fire(unsigned position, bool) {
    if (!Buddy_TestFire(position)) return false;
    const BuddyPtr buddy = buddies[position - 1];
    buddies.erase(buddies.begin() + (position - 1));
    firedBuddies.push_back(buddy);
    std::erase(orderedBuddies, buddy);
    renumber(*this);
    buddyEvent(buddy, BuddyEvent::Fired, int(position) - 1);
    return true;
}

bool QXHeroUnit::Buddy_Modify(unsigned position, const BuddyPtr& successor) {
    if (!successor || !Buddy_TestFire(position)) return false;
    std::erase(orderedBuddies, std::exchange(buddies[position - 1], successor));
    insertOrdered(orderedBuddies, successor);
    renumber(*this);
    buddyEvent(successor, BuddyEvent::Changed, int(position) - 1);
    return true;
}

bool QXHeroUnit::Buddy_Resort(bool) {
    renumber(*this);
    buddyEvent(nullptr, BuddyEvent::Renumbered, int(buddies.size()));
    return true;
}

BuddyPtr QXHeroUnit::Buddy_FindFiredBuddy(const BuddyAttribute* record) const {
    return record ? firstOf(firedBuddies, madeFrom(record)) : nullptr;
}

BuddyPtr QXHeroUnit::Buddy_FindFiredBuddy(const _GUID& recordGuid) const {
    return firstOf(firedBuddies, [&](auto& buddy) { return buddy->GetBuddyIdentify() == recordGuid; });
}

unsigned QXHeroUnit::Buddy_GetRankIdByBuddyId(unsigned position) const {
    auto found = std::ranges::find(orderedBuddies, position, [](auto& buddy) { return buddy->teamIndex; });
    return position == 0 || found == orderedBuddies.end() ? 0 : unsigned(found - orderedBuddies.begin()) + 1;
}

}  // namespace Tarnhold
