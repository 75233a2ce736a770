// The lists of the famous persons whom the hero has met and has yet to meet, and their document.
#include "Classes/subject/famous/qx_subject_famous.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

using Person = CFamousPersonSubject::Person;
using Persons = CFamousPersonSubject::Persons;
using Dynasties = CFamousPersonSubject::Dynasties;

const FamousAttribute* recordOf(const auto& idOrGuid) {
    return theAtt.table<FamousAttribute>().find(idOrGuid);
}

Person newPerson(const FamousAttribute& record) {
    auto person = Person::make();
    person->record = &record;
    person->sourceId = record.sourceId;
    person->sourceType = record.sourceType;
    return person;
}

Person findIn(const Dynasties& dynasties, const FamousAttribute* record) {
    for (const auto& [dynasty, persons] : dynasties) {
        for (const Person& person : persons) {
            if (person->record == record) return person;
        }
    }
    return nullptr;
}

bool isBetter(const Person& one, const Person& other) {
    return one->record->quality > other->record->quality;
}

// ---- The document

using PersonFields = void(XmlFields&, QXFamousUnit&);

void metFields(XmlFields& x, QXFamousUnit& person) {
    x("m_nType", person.sourceType)("m_nID", person.sourceId)("Relation", person.relation);
    x("bVisit", person.visiting)("VisitStartTime", person.visitStartTime);
    x("m_nGetGoodsFlg", person.giftBits)("m_nState", person.relationLevel);
}

void notMetFields(XmlFields& x, QXFamousUnit& person) {
    x("Relation", person.relation)("m_nState", person.relationLevel);
}

// A dynasty's element is named by its number.
Dynasties readDynasties(XmlFields& x, PersonFields& fields) {
    Dynasties dynasties;
    for (unsigned dynasty = 0; dynasty < CFamousPersonSubject::kDynasties; ++dynasty) {
        auto readPerson = [&](XmlFields& entry) {
            uint32_t id = 0;
            entry("nID", id);
            if (const FamousAttribute* record = recordOf(id))
                fields(entry, *dynasties[dynasty].emplace_back(newPerson(*record)));
        };
        x.child(std::to_string(dynasty).c_str(),
                [&](XmlFields& list) { list.readEach("Famous", readPerson); });
    }
    return dynasties;
}

void writeDynasties(XmlFields& x, const Dynasties& dynasties, PersonFields& fields, bool onlyRelated) {
    for (const auto& dynasty : dynasties) {
        x.child(std::to_string(dynasty.first).c_str(), [&](XmlFields& list) {
            for (const Person& person : dynasty.second) {
                if (onlyRelated && person->relation == 0) continue;
                XmlFields entry(*list.node.AddNode("Famous"), false);
                uint32_t id = person->record->ID;
                fields(entry("nID", id), *person);
            }
        });
    }
}

}  // namespace

void VisitEventInfo::fields(XmlFields& x) {
    x("nID", famousId)("nEvent", event)("nSuccess", success);
    x("goodsguid", goods)("nMoney", money)("goodstype", goodsType);
}

int CFamousPersonSubject::SerializeXml(XmlNode& node, int load, int flags) {
    XmlFields x(node, load);
    x("nVisitsNum", baseVisits)("CurVisitsNum", visitsToday)("nGoldNum", boughtVisits);
    if (load) {
        if (baseVisits == 0) baseVisits = kDailyVisits;  // not every server tells the usual number
        met = readDynasties(x, metFields);
        visitLog.clear();
        notMet.clear();
        formations.clear();
    } else {
        writeDynasties(x, met, metFields, false);
    }
    x.children("VisitEvent", visitLog);
    x.child("FamousNotExchange", [this](XmlFields& others) {
        if (!others.reads) return writeDynasties(others, notMet, notMetFields, true);
        notMet = readDynasties(others, notMetFields);
    });
    x.child("FamousFormation", [this](XmlFields& list) { formationFields(list); });
    if (load) FinishSerializeXml(load, flags);  // nothing else does so for another player's
    return 1;
}

void CFamousPersonSubject::FinishSerializeXml(int, int) {
    InitAllFamous();
    InitVisitList();
    FlushFamousPersonBD();
}

// ---- Look-ups

XString CFamousPersonSubject::dynastyName(unsigned dynasty) {
    const char* names[kDynasties] = {translate("晋"), translate("隋"), translate("唐"), translate("宋"),
                                     translate("元"), translate("明"), translate("清")};
    return dynasty < kDynasties ? names[dynasty] : "";
}

const FamousAttribute* CFamousPersonSubject::getAttriFamous(const _GUID& guid) {
    return recordOf(guid);
}

XString CFamousPersonSubject::getFamousName(const _GUID& guid) {
    const FamousAttribute* record = recordOf(guid);
    return record ? record->Name : XString();
}

XString CFamousPersonSubject::GetAttriIconstr(const _GUID& guid) {
    const FamousAttribute* record = recordOf(guid);
    return record ? record->icon : XString();
}

Person CFamousPersonSubject::findMet(const _GUID& guid) const {
    return guid ? findIn(met, recordOf(guid)) : nullptr;
}

Person CFamousPersonSubject::getUnitByID(unsigned id) const {
    return findIn(met, recordOf(id));
}

Person CFamousPersonSubject::GetExchangeFamousPerson(unsigned id) {
    return turnTo(getUnitByID(id));
}

Person CFamousPersonSubject::GetExchangeFamousPerson(const _GUID& guid) {
    return turnTo(findMet(guid));
}

Person CFamousPersonSubject::turnTo(Person person) {
    if (person) SetChaoDaiIndex(person->record->dynasty);
    return person;
}

Person CFamousPersonSubject::GetNotFamousUnit(unsigned id) const {
    return findIn(notMet, recordOf(id));
}

Person CFamousPersonSubject::GetNotFamousUnit(const _GUID& guid) const {
    return findIn(notMet, recordOf(guid));
}

// ---- Changes

int CFamousPersonSubject::AddMeetFamousList(const _GUID& guid, unsigned sourceId, unsigned sourceType) {
    const FamousAttribute* record = recordOf(guid);
    if (!record || !owner_ || !owner_->skillSubject || IsExchange(guid)) return -1;
    const Person person = newPerson(*record);
    person->relationLevel = 1;
    if (sourceId != 0) {
        person->sourceId = sourceId;
        person->sourceType = sourceType;
    }
    Persons& persons = met[record->dynasty];
    const auto lesser =
        std::ranges::find_if(persons, [&](const Person& other) { return isBetter(person, other); });
    const int place = int(lesser - persons.begin());
    persons.insert(lesser, person);

    DelNotFamousList(guid);
    if (owner_->missionSubject) owner_->missionSubject->OnFamourChanged(person.get());
    FlushFamousPersonBD();
    return place;
}

void CFamousPersonSubject::DelNotFamousList(const _GUID& guid) {
    for (auto& [dynasty, persons] : notMet) {
        std::erase_if(persons, [&](const Person& person) { return person->record->Guid == guid; });
    }
}

void CFamousPersonSubject::SetChaoDaiIndex(unsigned dynasty) {
    const auto found = met.find(dynasty);
    page = found == met.end() ? Persons() : found->second;
    std::ranges::stable_sort(page, isBetter);
}

void CFamousPersonSubject::InitAllFamous() {
    for (const FamousAttribute& record : theAtt.table<FamousAttribute>()) {
        if (!findIn(met, &record) && !findIn(notMet, &record))
            notMet[record.dynasty].push_back(newPerson(record));
    }
    for (auto& [dynasty, persons] : notMet) {
        std::ranges::stable_sort(persons, isBetter);
    }
}

void CFamousPersonSubject::FlushFamousPersonBD() {
    battleShare = {};
    for (const auto& [dynasty, persons] : met) {
        for (const Person& person : persons) {
            battleShare += person->record->stats;
        }
    }
    for (const FormationAttribute* formation : formations) {
        battleShare += formation->stats;
    }
    StrikeDirty(this);
}

}  // namespace Tarnhold
