// Famous persons are met through missions, visits and letters, and take presents; the spirit is trained.
#include <numeric>

#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/unit/hero/hero_parts.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/skills.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

using Visit = NetPacket_FamousVisit;

constexpr uint16_t kVisitTime = messageId("SynFamousVisitTime"), kVisitData = messageId("SynFamousVisitData"),
                   kFormation = messageId("SynFamousFormationData"),
                   kTrainingConfirmed = messageId("OriginalSpiritSure");
constexpr int kVisitsBought = 25;
constexpr int kTrainedStats[] = {2, 0, 3, 4, 5};
enum Source : uint32_t { kByMission, kByVisit };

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

// No present brings him closer.
bool isBestFriend(const Famous::Person& person) {
    return person.level >= CFamousPersonSubject::kHighestRelationLevel;
}

void tellRelation(Session& session, const Famous::Person& person) {
    NetPacket_ChangeFamous news;
    news.operation = news.relationChanged;
    news.famousId = person.id;
    news.relation = person.relation;
    news.relationLevel = person.level;
    news.giftBits = person.giftBits;
    session.send(news);
}

void meet(Session& session, const FamousAttribute* stranger, bool show = false) {
    if (!stranger) return;
    auto& met = session.hero().famous.met;
    met.push_back({.id = stranger->ID});
    NetPacket_ChangeFamous news;
    news.operation = news.met;
    news.famousId = stranger->ID;
    news.acquisitionKind = stranger->sourceType;
    news.acquisitionId = stranger->sourceId;
    news.show = show;
    session.send(news);
    session.set(Feat_Friends, int(met.size()));
}

VisitEventInfo::Success introduce(Session& session, const FamousAttribute& stranger,
                                  const FamousAttribute& guide) {
    auto& strangers = session.hero().famous.strangers;
    // Of whom one has heard, one likes to make the acquaintance.
    const unsigned renown =
        std::min(session.hero().GetSingleValue(SingleValue_Reputation), stranger.maxReputation);
    auto known = std::ranges::find(strangers, stranger.ID, &Famous::Person::id);
    if (known == strangers.end()) known = strangers.insert(known, {.id = stranger.ID, .level = 0});
    known->relation += guide.relation + renown / std::max(stranger.reputation, 1u);
    if (known->relation >= CFamousPersonSubject::GetRelationValue(stranger.ID, 0)) {
        strangers.erase(known);
        meet(session, &stranger);
        return VisitEventInfo::kBefriended;
    }
    tellRelation(session, *known);
    return VisitEventInfo::kMet;
}

// Who has friends of his own to introduce finds every fourth not at home. The others bring something, find
// nothing and lose money, in turn.
void startVisit(Session& session, Famous::Person& person) {
    Famous& famous = session.hero().famous;
    const FamousAttribute& record = *records().find(person.id);
    const unsigned turn = famous.visits++;
    Visit news;
    news.operation = Visit::start;
    news.famousId = person.id;
    person.visiting = true;
    person.backAt = secondsFromNow(record.visitSeconds);
    person.bringsItem = person.amount = 0;
    if (const FamousAttribute* stranger = strangerFrom(session, kByVisit, person.id)) {
        news.event = VisitEventInfo::kMeeting;
        news.target = stranger->Guid;
        news.success = turn % 4 == 3 ? VisitEventInfo::kFailed : introduce(session, *stranger, record);
    } else if (const FamousGoods* goods = rowOrNothing(record.goods, turn / 3 % 2); goods && turn % 3 == 0) {
        const auto* item = theAtt.table<ItemAttribute>().find(goods->goods);
        news.event = VisitEventInfo::kGoods;
        news.target = goods->goods;
        news.money = goods->max;
        findMet(session, news.famousId)->bringsItem = item ? item->ID : 0;
    } else if (turn % 3 == 1) {
        news.event = VisitEventInfo::kNothingFound;
    } else {
        news.event = VisitEventInfo::kBadLuck;
        news.money = record.startMoney;
    }
    findMet(session, news.famousId)->amount = news.money;
    famous.log.push_back({news.famousId, news.event, news.success, news.target, news.money, news.goodsType});
    if (famous.log.size() > CFamousPersonSubject::kLongestLog) famous.log.erase(famous.log.begin());
    session.send(news);
    session.send(NetPacket_IntInt(kVisitTime, int(news.famousId), int(record.visitSeconds)));
}

ItemCounts broughtBy(const Famous::Person& person) {
    const auto* item = theAtt.table<ItemAttribute>().find(person.bringsItem);
    return item ? ItemCounts{{item->Guid, int(person.amount)}} : ItemCounts();
}

void endVisit(Session& session, Famous::Person& person) {
    person.visiting = false;
    const uint32_t amount = std::exchange(person.amount, 0);
    Visit news;
    news.operation = Visit::end;
    news.famousId = person.id;
    session.send(news);
    if (const auto* item = theAtt.table<ItemAttribute>().find(person.bringsItem)) {
        giveGoods(session, item->Guid, int(amount));
    } else if (amount > 0) {
        session.grant(Money_Copper, -std::min(int(amount), session.hero().GetCurrency(Money_Copper)));
    }
}

bool giveReward(Session& session, const FamousSkillAndGoods& reward) {
    if (reward.goods) return giveGoods(session, reward.goods, int(reward.count), Telling::later);
    const auto* skill = theAtt.table<SkillAttribute>().find(reward.skill);
    if (skill && !session.hero().skills.ofLine(*skill)) teachSkill(session, *skill);
    return skill;
}

int secondsToReturn(Famous::Person& person) {
    const FamousAttribute* record = records().find(person.id);
    return record ? secondsTo(person.backAt, int(record->visitSeconds)) : 0;
}

bool isBack(Famous::Person& person) {
    return person.visiting && secondsToReturn(person) == 0;
}

}  // namespace

// ---- Famous persons

void Famous::Person::fields(XmlFields& x) {
    x("nID", id)("Relation", relation)("m_nState", level)("m_nGetGoodsFlg", giftBits)("bVisit", visiting);
    x("BackAt", backAt)("BringsItem", bringsItem)("Amount", amount);
}

void Famous::fields(XmlFields& x) {
    x("CurVisitsNum", visits)("nGoldNum", boughtVisits)("Formations", formations);
    x.children("Famous", met).children("Stranger", strangers).children("VisitEvent", log);
}

void writePersons(std::vector<Famous::Person>& persons, XmlFields& x) {
    for (Famous::Person& person : persons) {
        const FamousAttribute* record = records().find(person.id);
        if (!record) continue;
        if (isBestFriend(person))  // full, so that the client offers no more presents
            person.relation = CFamousPersonSubject::GetRelationValue(person.id, person.level);
        x.child(std::to_string(record->dynasty).c_str(), [&](XmlFields& dynasty) {
            XmlFields entry(*dynasty.node.AddNode("Famous"), false);
            uint32_t sourceId = record->sourceId, sourceType = record->sourceType;
            person.fields(entry("m_nID", sourceId)("m_nType", sourceType));
        });
    }
}

void writeFamous(Hero& hero, XmlFields& x) {
    Famous& famous = hero.famous;
    unsigned dailyVisits = CFamousPersonSubject::kDailyVisits;
    x("nVisitsNum", dailyVisits)("CurVisitsNum", famous.visits)("nGoldNum", famous.boughtVisits);
    writePersons(famous.met, x);
    x.children("VisitEvent", famous.log);
    x.child("FamousNotExchange", [&](XmlFields& others) { writePersons(famous.strangers, others); });
    x.child("FamousFormation", [&](XmlFields& list) {
        for (uint32_t& id : famous.formations)
            XmlFields(*list.node.AddNode("formation"), false)("nFormationID", id);
    });
}

void meetFamousOfMission(Session& session, uint32_t mission) {
    meet(session, strangerFrom(session, kByMission, mission));
}

// Nothing else on the screen tells of it.
bool meetFamous(Session& session, const _GUID& person) {
    const FamousAttribute* record = records().find(person);
    if (!record) return false;
    if (findMet(session, record->ID)) {
        session.refuse(Topic::other, "你已经结识了这位名人");
        return false;
    }
    meet(session, record, true);
    return true;
}

// A level that is full gives way to the next, and brings one of the person's rewards.
void answerFamousPresent(Session& session, const NetPacket_FamousConnect& request) {
    Famous::Person* person = findMet(session, request.famousId);
    const FamousAttribute* record = records().find(request.famousId);
    const ItemCountGuid* present = person ? rowOrNothing(record->presents, request.slot) : nullptr;
    if (!present) return;

    if (isBestFriend(*person)) return tellRelation(session, *person);  // from a hasty player
    const unsigned full = CFamousPersonSubject::GetRelationValue(person->id, person->level);
    const bool fills = person->relation + present->relation >= full;
    const FamousSkillAndGoods* reward =
        fills ? rowOrNothing(record->rewards, int64_t(person->level) - 1) : nullptr;
    if (reward && reward->goods && !testRoomFor(session, {{reward->goods, int(reward->count)}})) return;
    const bool held = present->item && session.hero().wallets.count(present->item) > 0;
    if (!(held ? takeGoods(session, present->item) : session.pay(Money_Gold, int(present->gold)))) return;

    session.count(Active_Present);
    session.count(OpenMainBtn_Famous);
    person->relation += present->relation;
    if (fills) {
        if (reward && giveReward(session, *reward)) person->giftBits |= 1u << (person->level - 1);
        person->relation -= full;
        ++person->level;
    }
    tellRelation(session, *person);
    // That message can't tell it as full: the client would skip the story of the friendship before.
    if (isBestFriend(*person)) sendSubject(session, CFamousPersonSubject::kName, writeFamous);
}

void answerFamousVisit(Session& session, const NetPacket_FamousVisit& request) {
    Famous& famous = session.hero().famous;
    Famous::Person* person = findMet(session, request.famousId);
    if (request.operation == Visit::start && person && !person->visiting) {
        startVisit(session, *person);
        session.count(Active_Visit);
    } else if (request.operation == Visit::hurry && person && person->visiting &&
               testRoomFor(session, broughtBy(*person))) {
        const int minutes = (secondsToReturn(*person) + 59) / 60;
        if (session.pay(Money_Gold, int(minutes * records().find(person->id)->visitSpeedUpGold)))
            endVisit(session, *person);
    } else if (request.operation == Visit::end) {
        answerVisitTimes(session, {});
        if (person && isBack(*person)) testRoomFor(session, broughtBy(*person));  // says why he waits
    } else if (request.operation == Visit::buyVisit) {
        constexpr unsigned kVisitsEach = 5;
        const auto* price = rowOrLast(heroTables().visitPrices, famous.boughtVisits / kVisitsEach);
        if (!price || !session.pay(Money_Gold, price->gold)) return;
        famous.boughtVisits += kVisitsEach;
        session.send(NetPacket_IntInt(kVisitData, kVisitsBought, int(famous.boughtVisits)));
    }
}

// The request names the level that he has: before he forms it, the first.
void answerFormation(Session& session, const NetPacket_Int& request) {
    const auto& table = theAtt.table<FormationAttribute>();
    const FormationAttribute* level = table.find(uint32_t(request.value));
    const FormationAttribute* next = level ? table.find(level->nextLevel) : nullptr;
    const bool complete = next && std::ranges::all_of(next->members, [&](const FormationFamousInfo& member) {
                              const FamousAttribute* record = records().find(member.famous);
                              const Famous::Person* person = record ? findMet(session, record->ID) : nullptr;
                              return person && person->level >= member.state;
                          });
    if (!complete) return;

    auto& formations = session.hero().famous.formations;
    const auto held = std::ranges::find_if(formations, [&](uint32_t id) {
        const FormationAttribute* record = table.find(id);
        return record && record->firstLevel == level->firstLevel;
    });
    if (held != formations.end() ? *held != level->ID : level->firstLevel != level->Guid) return;
    if (held != formations.end()) {
        *held = next->ID;
    } else {
        formations.push_back(next->ID);
    }
    session.send(NetPacket_Int(kFormation, int32_t(next->ID)));
}

// Who is back by now tells what he has brought. He waits with it until the bag has room for it.
void answerVisitTimes(Session& session, const NetPacket_Null&) {
    for (Famous::Person& person : session.hero().famous.met) {
        if (isBack(person)) {
            if (fits(session, broughtBy(person))) endVisit(session, person);
        } else if (person.visiting) {
            session.send(NetPacket_IntInt(kVisitTime, int(person.id), secondsToReturn(person)));
        }
    }
}

// ---- The spirit

void Spirit::fields(XmlFields& x) {
    x("nMaxLife", trained[0])("nPhysicDamage", trained[2])("nPhysicDefence", trained[3]);
    x("nMagicDamage", trained[4])("nMagicDefence", trained[5])("nTodayCultureGodTimes", trainings);
    x("Roll", roll)("OwesRoll", owesRoll);
}

void writeSpirit(Hero& hero, XmlFields& x) {
    hero.spirit.fields(x);
}

// Only the attack that he strikes with is of use to him, so it has two of the five turns.
int statInTurn(const Hero& hero, unsigned turn) {
    const auto* profession = HeroParts::FindProfession(hero.profession);
    const auto* blow = profession ? theAtt.table<SkillAttribute>().find(profession->skill) : nullptr;
    const int attack = blow && !blow->physical ? 4 : 2;
    const int stats[] = {attack, 0, 3, attack, 5};
    return stats[turn % std::size(stats)];
}

// A training raises one stat and lowers the next a little; they take turns. So do ten at once, since the
// client counts the potential that a roll takes by its first gain and its first loss. With vital energy, as
// far as it lasts, he gains more.
void answerTraining(Session& session, const NetPacket_OriginalSpirit& request) {
    using Training = QXCultureGodSubject;
    Spirit& spirit = session.hero().spirit;
    if (request.kind == Training::Confirm) {
        const int gain = std::reduce(spirit.roll.begin(), spirit.roll.end());
        if (!session.pay(SingleValue_Proficiency, unsigned(std::max(gain, 0)))) return offerTraining(session);
        std::ranges::transform(spirit.trained, std::exchange(spirit.roll, {}), spirit.trained.begin(),
                               std::plus());
        return session.send(NetPacket_Int(kTrainingConfirmed, int(spirit.trainings)));
    }
    if (std::exchange(spirit.owesRoll, false)) return offerTraining(session);
    const GodConsumeAtt* needs = rowOrNothing(heroTables().consume, request.kind);
    const auto price = Training::priceOf(request.kind, spirit.trainings);
    if (!needs || !price) return;
    const unsigned pills = unsigned(needs->pills);
    const MoneyClassify money = Training::isForGold(request.kind) ? Money_Gold : Money_Copper;
    const unsigned times = request.kind % 2 ? 10 : 1, turn = spirit.trainings / times;
    constexpr unsigned kVitality = 10;
    const unsigned vitality = session.hero().GetSingleValue(SingleValue_Vitality);
    const bool isVigorous = vitality >= times * kVitality;
    const int gain = int(times) * ((money == Money_Gold ? 10 : 6) + (isVigorous ? 2 : 0));
    const int loss = int(times) * 2;
    spirit.roll = {};  // he has dropped it, and a hasty player takes the next one before it comes
    // Without the potential for it he would pay for a roll that he can't take.
    if (!session.testPay(SingleValue_Drug, pills) ||
        !session.testPay(SingleValue_Proficiency, unsigned(gain - loss)) || !session.pay(money, int(*price)))
        return;
    session.pay(SingleValue_Drug, pills);

    session.count(money == Money_Gold ? Active_SpiritForGold : Active_Spirit);
    if (isVigorous) session.set(SingleValue_Vitality, vitality - times * kVitality);
    spirit.roll[statInTurn(session.hero(), turn)] = gain;
    spirit.roll[statInTurn(session.hero(), turn + 1)] = -loss;
    spirit.trainings += times;
    offerTraining(session);
    NetPacket_OriginalSpiritSyn count;
    count.timesToday = spirit.trainings;
    session.send(count);
}

void offerTraining(Session& session) {
    const auto& roll = session.hero().spirit.roll;
    NetPacket_OriginalSpiritAttri offer;
    for (const int stat : kTrainedStats) {
        if (roll[size_t(stat)] != 0) offer.changes.push_back({stat, roll[size_t(stat)]});
    }
    if (!offer.changes.empty()) session.send(offer);
}

}  // namespace localserver
