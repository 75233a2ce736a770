// Today's count for every battle of the table.
#include "Classes/subject/activities/qx_subject_battle_activity.h"

#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"

namespace Tarnhold {

bool QXBattleActivitySubject::Initialize(HeroParts* owner, unsigned dirtyBit, QXSubject* parent) {
    for (const BattleActivityUnit& record : theAtt.table<BattleActivityUnit>()) {
        entries_.push_back({0, &record});
    }
    return QXSubject::Initialize(owner, dirtyBit, parent);
}

int QXBattleActivitySubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    x("TodayLianGongFang", practiceRoomCount);
    x.child("BattleActivity", [this](XmlFields& list) { entryFields(list); }, XmlFields::IfEmpty::Keep);
    if (load) entryFields(x);  // some servers list them without that element
    return 1;
}

void QXBattleActivitySubject::entryFields(XmlFields& x) {
    if (x.reads) {
        x.readEach("BattleActivityUnit", [this](XmlFields& line) {
            uint32_t id = 0;
            line("nID", id);
            if (Entry* entry = getBattleActivityUnit(id)) line("nNum", entry->count);
        });
        return;
    }
    for (Entry& entry : entries_) {
        uint32_t id = entry.record->ID;
        XmlFields(*x.node.AddNode("BattleActivityUnit"), false)("nID", id)("nNum", entry.count);
    }
}

void QXBattleActivitySubject::OnNextDayUpdateSubject() {
    for (Entry& entry : entries_) {
        entry.count = 0;
    }
}

QXBattleActivitySubject::Entry* QXBattleActivitySubject::getBattleActivityUnit(unsigned id) {
    const auto found = std::ranges::find(entries_, id, [](const Entry& entry) { return entry.record->ID; });
    return found == entries_.end() ? nullptr : &*found;
}

void QXBattleActivitySubject::SynBattleActivityNum(unsigned id, unsigned count) {
    if (Entry* entry = owner_ ? getBattleActivityUnit(id) : nullptr) entry->count = count;
}

}  // namespace Tarnhold
