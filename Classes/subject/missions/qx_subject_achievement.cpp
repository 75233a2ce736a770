// Which steps of achievements the hero has reached, and which of their gifts still wait for him.
#include "Classes/subject/missions/qx_subject_achievement.h"

#include <strings.h>

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/common/bits.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kLastType = 39, kLastTab = 5;
constexpr int kArenaRanks = 500;

// The record at that place is a group of attributes with the place in their names.
void progressFields(XmlFields& x, unsigned place, Achievement_Type& key, AchievementProgress& progress) {
    const auto named = [&](const char* field) {
        XString name;
        name.Format("APC_%u_%s", place, field);
        return name;
    };
    x(named("APID"), key)(named("APData_Type"), progress.type);
    x(named("APData_nParameter"), progress.nParameter)(named("APData_bParameter"), progress.bParameter);
    x(named("APData_nSpecialValue"), progress.nSpecialValue);
    // One attribute serves both: the flags, when there are any, replace the text.
    const XString both = named("APData_strParameter");
    x(both, progress.strParameter);
    if (x.reads) {
        progress.giftFlags = strtoull(progress.strParameter, nullptr, 10);
    } else {
        x(both, progress.giftFlags);
    }
}

bool hasGiftToTake(const AchievementAttribute& achievement, const AchievementProgress& progress) {
    const auto& steps = achievement.steps;
    for (size_t step = 0; step < steps.size() && steps[step].goal <= progress.nParameter; ++step) {
        if (!hasBit(progress.giftFlags, step)) return true;
    }
    return false;
}

const PopulaceAttribute* findMonster(const _GUID& guid) {
    return theAtt.table<PopulaceAttribute>().find(guid);
}

}  // namespace

int QXAchievementSubject::SerializeXml(XmlNode& node, int load, int) {
    XmlFields x(node, load);
    uint32_t count = uint32_t(progress_.size());
    x("AchievementProgressCount", count);
    if (!load) {
        unsigned place = 0;
        for (std::pair<Achievement_Type, AchievementProgress> entry : progress_)
            progressFields(x, place++, entry.first, entry.second);
        return 1;
    }
    progress_.clear();
    for (unsigned place = 0; place < std::min(count, uint32_t(node.attribCount())); ++place) {
        std::pair<Achievement_Type, AchievementProgress> entry;
        progressFields(x, place, entry.first, entry.second);
        progress_.insert(std::move(entry));
    }
    return 1;
}

// ---- The server's news

void QXAchievementSubject::UpdateProgressIntegerParameters(Achievement_Type type, int value) {
    const AchievementAttribute& achievement = GetAchievementData(type);
    if (achievement.type != type) return;
    const auto [entry, isFirstNews] = progress_.try_emplace(type);
    AchievementProgress& progress = entry->second;
    if (isFirstNews) progress.type = type;

    // After a step that lay ahead of him, the next one that the new value reaches counts, even a lower one.
    int reached = progress.nParameter;
    bool ahead = false;
    for (const Achievement_SubAttribute& step : achievement.steps) {
        ahead |= isFirstNews || step.goal > reached;
        if (!ahead || step.goal > value) continue;
        newAchievements_.push_back(step);
        reached = step.goal;
        ahead = false;
    }
    progress.nParameter = value;
}

void QXAchievementSubject::UpdateAchievementGiftFlag(Achievement_Type type, uint64_t giftFlags) {
    if (const auto entry = progress_.find(type); entry != progress_.end())
        entry->second.giftFlags = giftFlags;
}

// ---- The hero's progress

AchievementProgress QXAchievementSubject::GetAchievementProgress(Achievement_Type type) const {
    const auto entry = progress_.find(type);
    if (entry == progress_.end()) return {};
    AchievementProgress progress = entry->second;
    progress.type = type;  // which a server may tell only once
    return progress;
}

Achievement_SubAttribute QXAchievementSubject::GetNewAchievement() {
    if (newAchievements_.empty()) return {};
    Achievement_SubAttribute oldest = newAchievements_.front();
    newAchievements_.pop_front();
    return oldest;
}

bool QXAchievementSubject::IsShowTabNotify(unsigned group) const {
    for (const AchievementAttribute& achievement : theAtt.table<AchievementAttribute>()) {
        if (unsigned(achievement.group) != group) continue;
        const auto entry = progress_.find(achievement.type);
        if (entry != progress_.end() && hasGiftToTake(achievement, entry->second)) return true;
    }
    return false;
}

bool QXAchievementSubject::IsShowNotify() const {
    for (unsigned tab = 1; tab <= kLastTab; ++tab) {
        if (IsShowTabNotify(tab)) return true;
    }
    return false;
}

// ---- The table

std::map<uint32_t, const AchievementAttribute*> QXAchievementSubject::GetAchievementDataByType(
    Achievement_Type type) {
    std::map<uint32_t, const AchievementAttribute*> found;
    for (const AchievementAttribute& achievement : theAtt.table<AchievementAttribute>()) {
        if (achievement.type == type) found.emplace(achievement.ID, &achievement);
    }
    return found;
}

const AchievementAttribute& QXAchievementSubject::GetAchievementData(Achievement_Type type) {
    static const AchievementAttribute none;
    const auto found = GetAchievementDataByType(type);
    return found.size() == 1 ? *found.begin()->second : none;
}

Achievement_SubAttribute QXAchievementSubject::GetAchievementSubAttributeByID(unsigned type, int index) {
    const auto& steps = GetAchievementData(Achievement_Type(type)).steps;
    if (type >= 1 && type <= kLastType && size_t(index) < steps.size()) return steps[index];
    Achievement_SubAttribute none;
    none.gold = -1;
    return none;
}

int QXAchievementSubject::GetAchievementNumberByGUID(const _GUID& monster, Achievement_Type type) {
    const PopulaceAttribute* wanted = findMonster(monster);
    if (!wanted) return -1;
    for (const Achievement_SubAttribute& step : GetAchievementData(type).steps) {
        const PopulaceAttribute* named = findMonster(step.monster);
        if (named && strcasecmp(named->Name, wanted->Name) == 0) return step.goal;
    }
    return -1;
}

XString QXAchievementSubject::GetAchievementSubTitle(int kind, unsigned type, int index, int value) {
    if (kind == ArenaRank) return translateFormat("获得竞技场排名第%d名", kArenaRanks - value);
    const PopulaceAttribute* monster = findMonster(GetAchievementSubAttributeByID(type, index).monster);
    if (monster && kind == NormalMonster) return translateFormat("打败怪物: %s(普通)", monster->Name.c_str());
    if (monster && kind == EliteMonster) return translateFormat("打败怪物: %s(精英)", monster->Name.c_str());
    return {};
}

bool QXAchievementSubject::SplitAchievementID(long long id, short& type, short& step, int& value) {
    type = uint8_t(id >> 40);
    step = uint8_t(id >> 32);
    value = int(id);
    return true;
}

}  // namespace Tarnhold
