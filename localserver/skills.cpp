// What the hero learns, what he gets by himself as he grows, and what he wears.
#include "localserver/skills.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/unit/hero/hero_parts.h"
#include "localserver/message_ids.h"
#include "localserver/session.h"

namespace localserver {

namespace {

constexpr uint16_t kSetKey = messageId("SkillShortcutKey"), kLearn = messageId("SkillLearn"),
                   kSetPassive = messageId("SkillSetPassive"), kSetFamous = messageId("SkillSetFamous"),
                   kSetXP = messageId("SkillSetXP"), kFashion = messageId("ChangeFashion");

const SkillAttribute* findSkill(const auto& idOrGuid) {
    return theAtt.table<SkillAttribute>().find(idOrGuid);
}

void learnSkillsOfLevel(Hero& hero, auto tell) {
    const HeroAttribute* profession = HeroParts::FindProfession(hero.profession);
    if (!profession) return;
    Skills& skills = hero.skills;
    for (SkillClassify kind : {SkillClassify_Active, SkillClassify_XP}) {
        for (const _GUID& line : profession->learnableSkills.at(kind)) {
            const SkillAttribute* record = findSkill(line);
            if (!record || int(record->requiredLevel) > hero.level || skills.ofLine(*record)) continue;
            const auto id = int32_t(record->ID);
            skills.learn(*record);
            tell(NetPacket_Int(kLearn, id));

            const auto freeKey = std::find(skills.keys.begin() + 1, skills.keys.end(), 0);
            if (kind == SkillClassify_XP) {
                skills.xp = record->ID;
                tell(NetPacket_Int(kSetXP, id));
            } else if (freeKey != skills.keys.end()) {
                *freeKey = record->ID;
                tell(NetPacket_IntInt(kSetKey, id, int32_t(freeKey - skills.keys.begin())));
            }
        }
    }
}

}  // namespace

const SkillAttribute* Skills::ofLine(const SkillAttribute& anyLevel) const {
    for (const auto* list : {&active, &others}) {
        for (uint32_t id : *list) {
            const SkillAttribute* record = findSkill(id);
            if (record && record->firstLevel == anyLevel.firstLevel) return record;
        }
    }
    return nullptr;
}

void Skills::learn(const SkillAttribute& record) {
    if (const SkillAttribute* before = ofLine(record)) {
        using Ids = std::span<uint32_t>;
        for (Ids ids :
             {Ids(active), Ids(others), Ids(keys), Ids(passiveSlots), Ids(famousSlots), Ids(&xp, 1)})
            std::ranges::replace(ids, before->ID, record.ID);
        return;
    }
    const bool isActive = record.classify == SkillClassify_Active || record.classify == SkillClassify_Attach;
    (isActive ? active : others).push_back(record.ID);
}

void Skills::fields(XmlFields& x) {
    auto slots = [&](char letter, std::span<uint32_t> ids) {
        for (size_t i = 0; i < ids.size(); ++i) {
            const char name[] = {letter, char('0' + i), '\0'};
            x(name, ids[i]);
        }
    };
    x("Active", active)("Passive", others)("XP", xp);
    slots('c', keys);
    slots('p', passiveSlots);
    slots('f', famousSlots);
}

std::vector<const SkillAttribute*> commonBlows(const HeroAttribute& profession) {
    std::vector<const SkillAttribute*> blows;
    const SkillAttribute* blow = findSkill(profession.skill);
    for (; blow && !std::ranges::count(blows, blow); blow = findSkill(blow->triggerSkill))
        blows.push_back(blow);
    return blows;
}

void addStartingSkills(Hero& hero, const HeroAttribute& profession) {
    const auto blows = commonBlows(profession);
    if (!blows.empty()) hero.skills.keys[0] = blows[0]->ID;
    for (const SkillAttribute* blow : blows)
        hero.skills.learn(*blow);
    learnSkillsOfLevel(hero, [](const NetPacket&) {});
}

void grantSkillsOfLevel(Session& session) {
    learnSkillsOfLevel(session.hero(), [&](const NetPacket& news) { session.send(news); });
}

void teachSkill(Session& session, const SkillAttribute& record) {
    session.hero().skills.learn(record);
    session.send(NetPacket_Int(kLearn, int32_t(record.ID)));
}

void tellOfSkills(Session& session) {
    const Skills& skills = session.hero().skills;
    for (const auto* learned : {&skills.active, &skills.others}) {
        for (const uint32_t id : *learned)
            session.send(NetPacket_Int(kLearn, int32_t(id)));
    }
}

void tellOfSlots(Session& session) {
    const Skills& skills = session.hero().skills;
    const auto tell = [&](uint16_t message, std::span<const uint32_t> slots, size_t first) {
        constexpr int32_t kNoSkill = -1;
        for (size_t slot = first; slot < slots.size(); ++slot) {
            const int32_t skill = slots[slot] ? int32_t(slots[slot]) : kNoSkill;
            session.send(NetPacket_IntInt(message, skill, int32_t(slot)));
        }
    };
    tell(kSetKey, skills.keys, 1);  // the first is that of the common blow
    tell(kSetPassive, skills.passiveSlots, 0);
    tell(kSetFamous, skills.famousSlots, 0);
    if (skills.xp) session.send(NetPacket_Int(kSetXP, int32_t(skills.xp)));
}

bool readBook(Session& session, const SkillAttribute* record) {
    if (!record || session.hero().skills.ofLine(*record)) return false;
    teachSkill(session, *record);
    return true;
}

bool changeFashion(Session& session, int fashion, bool byItem) {
    Hero& hero = session.hero();
    if (!FashionAttribute::find(hero.profession, fashion)) return false;
    hero.fashionClassify = FashionClassify(fashion);
    if (byItem) hero.fashionByItem = fashion;
    session.send(NetPacket_IntInt(kFashion, fashion, hero.fashionByItem));
    return true;
}

}  // namespace localserver
