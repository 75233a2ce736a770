// Formations of famous persons. Each level of one is a record of its own; all of them name the first.
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/famous.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

constexpr unsigned kLogFormation = 2;

const _AttributeList<FormationAttribute>& table() {
    return theAtt.table<FormationAttribute>();
}

}  // namespace

void CFamousPersonSubject::formationFields(XmlFields& x) {
    if (x.reads) {
        x.readEach("formation", [this](XmlFields& entry) {
            uint32_t id = 0;
            entry("nFormationID", id);
            const FormationAttribute* record = table().find(id);
            if (record && !IsHaveFormationList(id)) formations.push_back(record);
        });
        return;
    }
    for (const FormationAttribute* formation : formations) {
        uint32_t id = formation->ID;
        XmlFields(*x.node.AddNode("formation"), false)("nFormationID", id);
    }
}

bool CFamousPersonSubject::IsHaveFormationList(unsigned id) const {
    return std::ranges::find(formations, id, &FormationAttribute::ID) != formations.end();
}

const FormationAttribute* CFamousPersonSubject::GetFormation(const _GUID& anyLevel) const {
    const FormationAttribute* record = table().find(anyLevel);
    if (!record) return nullptr;
    const auto held = std::ranges::find(formations, record->firstLevel, &FormationAttribute::firstLevel);
    return held == formations.end() ? nullptr : *held;
}

bool CFamousPersonSubject::canStandIn(const FormationAttribute& formation) const {
    return std::ranges::all_of(formation.members, [this](const FormationFamousInfo& member) {
        const Person person = findMet(member.famous);
        return person && person->relationLevel >= member.state;
    });
}

bool CFamousPersonSubject::IsUpLev(const FormationAttribute& formation) const {
    const FormationAttribute* next = table().find(formation.nextLevel);
    return next && canStandIn(*next);
}

bool CFamousPersonSubject::UpLevFormation(const FormationAttribute& formation) {
    return IsUpLev(formation) &&
           sendAndLog(kRaiseFormation(int32_t(formation.ID)), Log_Famous, kLogFormation);
}

bool CFamousPersonSubject::IsUpLevFormation() const {
    if (!owner_ || !owner_->functions->IsFuncOpened(OpenMainBtn_Formation)) return false;
    for (const FormationAttribute* held : formations) {
        if (IsUpLev(*held)) return true;
    }
    for (const FormationAttribute& record : table()) {
        if (record.firstLevel == record.Guid && !IsGetFormation(record.Guid) && canStandIn(record))
            return true;
    }
    return false;
}

void CFamousPersonSubject::SynFormation(unsigned id) {
    const FormationAttribute* record = table().find(id);
    if (!record) return;
    const auto held = std::ranges::find(formations, record->firstLevel, &FormationAttribute::firstLevel);
    if (held == formations.end()) {
        formations.push_back(record);
    } else {
        *held = record;
    }
    AddFormationBD();
}

}  // namespace Tarnhold
