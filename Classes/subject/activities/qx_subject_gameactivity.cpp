// Entering timed activities, and counting the entries.
#include "Classes/subject/activities/qx_subject_gameactivity.h"

#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/row_lookup.h"
#include "Classes/common/renewals.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

using Entry = QXGameActivity::Entry;

constexpr uint32_t kLevelGiftKind = 4;

void entryFields(XmlFields& x, Entry& entry) {
    x("onActivity", entry.isInside)("nNum", entry.entriesToday);
    x("StartActivity", entry.isRunning)("nGoldAddNum", entry.entriesBought);
}

XString describeOpening(const Entry* entry) {
    return entry ? translateFormat("%d级开放", int(entry->record->openingLevel)) : XString();
}

}  // namespace

bool QXGameActivity::Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) {
    if (!owner) return false;
    entries_.clear();
    for (const CounterpartData& record : theAtt.table<CounterpartData>())
        entries_.push_back({&record});
    return QXSubject::Initialize(owner, dirtyBit, parent);
}

int QXGameActivity::SerializeXml(XmlNode& node, int load, int) {
    if (load) {
        XmlFields(node, true).readEach("GameActivity", [&](XmlFields& x) {
            uint32_t id = 0;
            x("nActivityID", id);
            if (Entry* entry = GetGameActivity(id)) entryFields(x, *entry);
        });
        return 1;
    }
    for (Entry& entry : entries_) {
        XmlFields x(*node.AddNode("GameActivity"), false);
        uint32_t id = entry.record->ID;
        entryFields(x("nActivityID", id), entry);
    }
    return 1;
}

Entry* QXGameActivity::GetGameActivity(unsigned id) {
    const auto found = std::ranges::find(entries_, id, [](const Entry& entry) { return entry.record->ID; });
    return found == entries_.end() ? nullptr : &*found;
}

// ---- Requests

bool QXGameActivity::EnterGameActivity(unsigned id) {
    const Entry* entry = GetGameActivity(id);
    if (!entry || entry->isInside) return false;
    if (!hasLevelFor(*entry)) return refuse("级别不够");
    const uint32_t limit = entry->record->entriesPerDay;
    if (limit != 0 && entry->entriesToday >= limit + entry->entriesBought) return refuse("活动次数己满");
    return sendRequest(kGameActivity(int(id), GameActivity_Enter));
}

void QXGameActivity::AddActivityNum(unsigned id) {
    const Entry* entry = GetGameActivity(id);
    if (!entry || !entry->record->sellsEntries) return;
    if (!hasLevelFor(*entry)) return toast("级别不够");  // it would be gone before he may enter
    if (owner_->testPay(Money_Gold, kGoldForEntry))
        sendRequest(kGameActivity(int(id), GameActivity_BuyEntry));
}

// ---- The server's news

bool QXGameActivity::setRunning(unsigned id, bool running) {
    Entry* entry = GetGameActivity(id);
    if (entry) entry->isRunning = running;
    return entry;
}

bool QXGameActivity::ActivityFinish(unsigned id) {
    Entry* entry = GetGameActivity(id);
    if (!entry) return false;
    entry->isInside = false;
    const uint32_t limit = entry->record->entriesPerDay;
    if (limit != 0 && entry->entriesToday < limit + entry->entriesBought) ++entry->entriesToday;
    return true;
}

void QXGameActivity::OnActivity(unsigned id, bool refused) {
    if (Entry* entry = GetGameActivity(id); entry && !refused) entry->isInside = true;
}

void QXGameActivity::SynAddGoldNum(unsigned id) {
    if (Entry* entry = GetGameActivity(id)) ++entry->entriesBought;
}

void QXGameActivity::ClearGameActivityData() {
    for (Entry& entry : entries_)
        entry = {entry.record};
    ++stateRenewals;
}

// ---- What is open to him

bool QXGameActivity::hasLevelFor(const Entry& entry) const {
    return owner_->get_Level() >= int(entry.record->openingLevel);
}

bool QXGameActivity::IsStartActivity(unsigned kind) const {
    return owner_ && !firstRow(entries_, [&](const Entry& one) {
               return one.record->type == kind && !hasLevelFor(one);
           });
}

bool QXGameActivity::IsStartActivity(const XString& name) const {
    return owner_ && !firstRow(entries_, [&](const Entry& one) {
               return one.record->Name == name && !hasLevelFor(one);
           });
}

XString QXGameActivity::GetActivityDesc(unsigned kind) const {
    return describeOpening(firstRow(entries_, [&](const Entry& one) { return one.record->type == kind; }));
}

XString QXGameActivity::GetActivityDesc(const XString& name) const {
    return describeOpening(firstRow(entries_, [&](const Entry& one) { return one.record->Name == name; }));
}

bool QXGameActivity::IsStartOneActivity() const {
    const auto invites = [&](const Entry& one) {
        return hasLevelFor(one) && one.record->activityType == 0 && one.record->type != kLevelGiftKind;
    };
    return owner_ && (std::ranges::any_of(entries_, invites) || owner_->gifts->IsAwardLevel());
}

}  // namespace Tarnhold
