// Famous persons are met through missions, visits and letters, and take presents; the spirit is trained.
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/subject/qx_subject_culturegod.h"
#include "Classes/subject/qx_subject_famous.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

using Visit = NetPacket_FamousVisit;

constexpr uint16_t kVisitTime = 256, kVisitData = 257, kTrainingConfirmed = 328;
constexpr int kVisitsBought = 25;
enum Source : uint32_t { kByMission, kByVisit };
enum VisitEvent : uint32_t { kMeeting = 0, kNothingFound = 2 };
constexpr uint32_t kBefriended = 2;

const _AttributeList<FamousAttribute>& records() {
    return theAtt.table<FamousAttribute>();
}

Famous::Person* findMet(Session& session, uint32_t id) {
    auto& met = session.hero().famous.met;
    const auto found = std::ranges::find(met, id, &Famous::Person::id);
    return found == met.end() || !records().find(id) ? nullptr : &*found;
}

// The first whom the hero has yet to meet in that way.
const FamousAttribute* strangerFrom(Session& session, Source source, uint32_t sourceId) {
    for (const FamousAttribute& record : records()) {
        if (record.sourceType == source && record.sourceId == sourceId && !findMet(session, record.ID))
            return &record;
    }
    return nullptr;
}

void meet(Session& session, const FamousAttribute* stranger) {
    if (!stranger) return;
    session.hero().famous.met.push_back({.id = stranger->ID});
    NetPacket_ChangeFamous news;
    news.operation = news.met;
    news.famousId = stranger->ID;
    news.acquisitionKind = stranger->sourceType;
    news.acquisitionId = stranger->sourceId;
    session.send(news);
}

void startVisit(Session& session, Famous::Person& person, Visit answer) {
    const FamousAttribute* stranger = strangerFrom(session, kByVisit, person.id);
    answer.event = stranger ? kMeeting : kNothingFound;
    answer.success = stranger ? kBefriended : 0;
    answer.target = stranger ? stranger->Guid : _GUID();
    person.visiting = true;
    ++session.hero().famous.visits;
    session.send(answer);
    session.send(NetPacket_IntInt(kVisitTime, int(person.id), int(records().find(person.id)->visitSeconds)));
}

void endVisit(Session& session, Famous::Person& person) {
    person.visiting = false;
    Visit answer;
    answer.operation = Visit::end;
    answer.famousId = person.id;
    session.send(answer);
    meet(session, strangerFrom(session, kByVisit, person.id));
}

}  // namespace

// ---- Famous persons

void Famous::Person::fields(XmlFields& x) {
    x("nID", id)("Relation", relation)("m_nState", level)("m_nGetGoodsFlg", giftBits)("bVisit", visiting);
}

void Famous::fields(XmlFields& x) {
    x("CurVisitsNum", visits)("nGoldNum", boughtVisits).children("Famous", met);
}

void writeFamous(Hero& hero, XmlFields& x) {
    unsigned dailyVisits = CFamousPersonSubject::kDailyVisits;
    x("nVisitsNum", dailyVisits)("CurVisitsNum", hero.famous.visits)("nGoldNum", hero.famous.boughtVisits);
    for (Famous::Person& person : hero.famous.met) {
        const FamousAttribute* record = records().find(person.id);
        if (!record) continue;
        x.child(std::to_string(record->dynasty).c_str(), [&](XmlFields& dynasty) {
            XmlFields entry(*dynasty.node.AddNode("Famous"), false);
            uint32_t sourceId = record->sourceId, sourceType = record->sourceType;
            person.fields(entry("m_nID", sourceId)("m_nType", sourceType));
        });
    }
}

void meetFamousOfMission(Session& session, uint32_t mission) {
    meet(session, strangerFrom(session, kByMission, mission));
}

bool meetFamous(Session& session, const _GUID& person) {
    const FamousAttribute* record = records().find(person);
    if (!record || findMet(session, record->ID)) return false;
    meet(session, record);
    return true;
}

// A level that is full gives way to the next, and brings one of the person's rewards.
void answerFamousPresent(Session& session, const NetPacket_FamousConnect& request) {
    Famous::Person* person = findMet(session, request.famousId);
    const FamousAttribute* record = records().find(request.famousId);
    const ItemCountGuid* present = person ? rowOrNothing(record->presents, request.slot) : nullptr;
    if (!present) return;
    const bool held = present->item && session.hero().wallets.count(present->item) > 0;
    if (!(held ? takeGoods(session, present->item) : session.pay(Money_Gold, int(present->gold)))) return;

    beActive(session, Active_Present);
    const unsigned full = CFamousPersonSubject::GetRelationValue(person->id, person->level);
    person->relation = std::min(person->relation + present->relation, full);
    if (person->relation == full && person->level < CFamousPersonSubject::kHighestRelationLevel) {
        const FamousSkillAndGoods* reward = rowOrNothing(record->rewards, int64_t(person->level) - 1);
        if (reward && giveGoods(session, reward->goods, int(reward->count)))
            person->giftBits |= 1u << (person->level - 1);
        person->relation = 0;
        ++person->level;
    }
    NetPacket_ChangeFamous news;
    news.operation = news.relationChanged;
    news.famousId = person->id;
    news.relation = person->relation;
    news.relationLevel = person->level;
    news.giftBits = person->giftBits;
    session.send(news);
}

// The client's word is taken for it that a visit's time is up.
void answerFamousVisit(Session& session, const NetPacket_FamousVisit& request) {
    Famous& famous = session.hero().famous;
    Famous::Person* person = findMet(session, request.famousId);
    if (request.operation == Visit::start && person && !person->visiting) {
        startVisit(session, *person, request);
        beActive(session, Active_Visit);
    } else if (request.operation == Visit::hurry && person && person->visiting) {
        if (session.pay(Money_Gold, int(records().find(person->id)->visitSpeedUpGold)))
            endVisit(session, *person);
    } else if (request.operation == Visit::end) {
        const auto away = std::ranges::find(famous.met, true, &Famous::Person::visiting);
        if (away != famous.met.end()) endVisit(session, *away);
    } else if (request.operation == Visit::buyVisit) {
        const auto* price = rowOrLast(theAtt.global().visitPrices, famous.boughtVisits / 5);
        if (price && session.pay(Money_Gold, price->gold))
            session.send(NetPacket_IntInt(kVisitData, kVisitsBought, int(++famous.boughtVisits)));
    }
}

// ---- The spirit

void Spirit::fields(XmlFields& x) {
    x("nMaxLife", trained[0])("nPhysicDamage", trained[2])("nPhysicDefence", trained[3]);
    x("nMagicDamage", trained[4])("nMagicDefence", trained[5])("nTodayCultureGodTimes", trainings);
}

void writeSpirit(Hero& hero, XmlFields& x) {
    hero.spirit.fields(x);
}

// A training raises one stat and lowers the next a little; the five take turns.
void answerTraining(Session& session, const NetPacket_OriginalSpirit& request) {
    using Training = QXCultureGodSubject;
    constexpr int kStats[] = {0, 2, 3, 4, 5};
    Spirit& spirit = session.hero().spirit;
    if (request.kind == Training::Confirm) {
        std::ranges::transform(spirit.trained, std::exchange(spirit.roll, {}), spirit.trained.begin(),
                               std::plus());
        return session.send(NetPacket_Int(kTrainingConfirmed, int(spirit.trainings)));
    }
    const GodConsumeAtt* needs = rowOrNothing(theAtt.global().consume, request.kind);
    const auto price = Training::priceOf(request.kind, spirit.trainings);
    if (!needs || !price) return;
    const unsigned pills = unsigned(needs->pills);
    const MoneyClassify money = Training::isForGold(request.kind) ? Money_Gold : Money_Copper;
    const bool hasPills = session.hero().GetSingleValue(SingleValue_Drug) >= pills;
    if ((hasPills && !session.pay(money, int(*price))) || !session.pay(SingleValue_Drug, pills)) return;

    beActive(session, money == Money_Gold ? Active_SpiritForGold : Active_Spirit);
    spirit.roll = {};
    for (int left = request.kind % 2 ? 10 : 1; left > 0; --left) {
        spirit.roll[kStats[spirit.trainings % 5]] += money == Money_Gold ? 10 : 6;
        spirit.roll[kStats[++spirit.trainings % 5]] -= 2;
    }
    NetPacket_OriginalSpiritAttri roll;
    for (int stat : kStats) {
        if (spirit.roll[stat] != 0) roll.changes.push_back({stat, spirit.roll[stat]});
    }
    NetPacket_OriginalSpiritSyn count;
    count.timesToday = spirit.trainings;
    session.send(roll);
    session.send(count);
}

}  // namespace localserver
