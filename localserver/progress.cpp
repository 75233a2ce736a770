// The hero's progress in the player's file, and as the client's subjects read it.
#include "localserver/progress.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/subject/packed_words.h"
#include "localserver/subjects.h"

namespace localserver {

using namespace Tarnhold;

namespace {

// One child for each entry.
void entries(XmlFields& x, const char* name, Progress::ById& values) {
    struct Entry {
        uint32_t id = 0;
        int32_t value = 0;

        void fields(XmlFields& x) { x("ID", id)("R", value); }
    };
    std::vector<Entry> list;
    for (const auto& [id, value] : values)
        list.push_back({id, value});
    x.children(name, list);
    for (const auto& [id, value] : list)
        values[id] = value;
}

int32_t valueOf(const Progress::ById& values, uint32_t id) {
    return values.contains(id) ? values.at(id) : 0;
}

}  // namespace

void Progress::fields(XmlFields& x) {
    x("Completed", completed)("Counters", today.counters)("Claimed", today.claimed);
    x("Activeness", today.activeness)("ActiveChests", today.activeChests);
    x("Tea", today.teaTaken)("Worships", today.worships)("WorshipExp", worshipExp);
    x("NextWorship", today.nextWorship)("BossEnd", today.bossEnd)("JoinedWar", today.joinedWar);
    x("HasComposedGems", hasComposedGems);
    entries(x, "entry", today.entries);
    entries(x, "bought", today.boughtEntries);
    entries(x, "battle", today.battles);
    entries(x, "mission", missions);
    entries(x, "grade", grades);
    entries(x, "passes", today.passes);
    entries(x, "achievement", achievements);
    entries(x, "gifts", gifts);
}

void writeMissions(Hero& hero, XmlFields& x) {
    std::vector<uint32_t> bits(1);  // without a word, the client would keep those that it has
    for (const uint32_t id : hero.progress.completed)
        growToWord(bits, id / 32, 1) |= 1u << id % 32;
    serializeWords(x.node, false, bits);
    entries(x, "M", hero.progress.missions);
}

void writeBattleSchedule(Hero& hero, XmlFields& x) {
    std::vector<uint32_t> grades;
    for (const BattleStageDLevelAttribute& level : theAtt.table<BattleStageDLevelAttribute>()) {
        uint32_t id = level.ID;
        if (const int32_t grade = valueOf(hero.progress.grades, id))
            growToWord(grades, (id - 1) / 8, 1) |= uint32_t(grade) << (id - 1) % 8 * 4;
        int32_t times = valueOf(hero.progress.today.passes, id);
        XmlFields(*x.node.AddNode("BattleCompleteTimes"), false)("BattleId", id)("Times", times);
    }
    serializeWords(x.node, false, grades);
}

void writeAchievements(Hero& hero, XmlFields& x) {
    QXAchievementSubject subject;
    hero.progress.achievements[Feat_Level] = hero.level;
    for (const auto& [type, value] : hero.progress.achievements) {
        subject.UpdateProgressIntegerParameters(type, value);
        subject.UpdateAchievementGiftFlag(type, valueOf(hero.progress.gifts, type));
    }
    subject.SerializeXml(x.node, 0, 0);
}

}  // namespace localserver
