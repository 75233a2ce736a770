// Learning and raising skills, putting them on keys and into slots, and changing the outfit.
#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr int32_t kNoSkill = -1;

bool isLearned(const Skills& skills, int32_t id) {
    return std::ranges::count(skills.active, uint32_t(id)) || std::ranges::count(skills.others, uint32_t(id));
}

// All of the price, or nothing.
bool payFor(Session& session, const SkillAttribute& record) {
    const int copper = int(record.learnCopper), gold = int(record.learnGold);
    if (!session.testPay(Money_Copper, copper) || !session.testPay(Money_Gold, gold)) return false;
    if (record.learnItemCount != 0 && !takeGoods(session, record.learnItem, int(record.learnItemCount)))
        return false;
    return session.pay(Money_Copper, copper) && session.pay(Money_Gold, gold);
}

// A skill is in one place at most. The client takes it off its former key by itself, but not out of a slot.
void place(Session& session, const NetPacket_IntInt& request, std::span<uint32_t> places, bool tellOfFormer) {
    const int32_t skill = request.value;
    if (uint32_t(request.value2) >= places.size()) return;
    if (skill != kNoSkill && !isLearned(session.hero().skills, skill)) return;
    for (int32_t former = 0; former < std::ssize(places); ++former) {
        if (places[size_t(former)] != uint32_t(skill) || former == request.value2) continue;
        places[size_t(former)] = 0;
        if (tellOfFormer) session.send(NetPacket_IntInt(request.id, kNoSkill, former));
    }
    places[size_t(request.value2)] = skill == kNoSkill ? 0 : uint32_t(skill);
    session.send(request);
}

}  // namespace

void writeSkills(Hero& hero, XmlFields& x) {
    hero.skills.fields(x);
}

void writeFashion(Hero& hero, XmlFields& x) {
    x("FashionTypeByItem", hero.fashionByItem);
}

// Also the answer to raising one.
void answerLearnSkill(Session& session, const NetPacket_Int& request) {
    const Hero& hero = session.hero();
    const SkillAttribute* record = theAtt.table<SkillAttribute>().find(uint32_t(request.value));
    const SkillAttribute* present = record ? hero.skills.ofLine(*record) : nullptr;
    // He asks again while the answer is on its way.
    if (present && record->level <= present->level) return teachSkill(session, *present);
    if (!record || !record->admits(hero.profession) || int(record->requiredLevel) > hero.level ||
        record->level != (present ? present->level : 0) + 1)
        return session.refuse(Topic::other, "还不能学习这个技能");
    if (payFor(session, *record)) teachSkill(session, *record);
}

void answerSkillKey(Session& session, const NetPacket_IntInt& request) {
    auto& keys = session.hero().skills.keys;
    if (request.value2 != 0 && uint32_t(request.value) != keys[0]) place(session, request, keys, false);
}

void answerPassiveSkill(Session& session, const NetPacket_IntInt& request) {
    place(session, request, session.hero().skills.passiveSlots, true);
}

void answerFamousSkill(Session& session, const NetPacket_IntInt& request) {
    place(session, request, session.hero().skills.famousSlots, true);
}

void answerXPSkill(Session& session, const NetPacket_Int& request) {
    if (!isLearned(session.hero().skills, request.value)) return;
    session.hero().skills.xp = uint32_t(request.value);
    session.send(request);
}

// It takes the client's word for the VIP level.
void answerFashion(Session& session, const NetPacket_Int& request) {
    if (!changeFashion(session, request.value, false)) session.refuse(Topic::other, "没找到该时装");
}

}  // namespace localserver
