// Which stages and levels the hero sees, which of them his missions lead to, and which he may enter.
#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

using LevelTest = bool (HeroStages::*)(unsigned) const;

const BattleStageDLevelAttribute* findLevel(unsigned id) {
    return theAtt.table<BattleStageDLevelAttribute>().find(id);
}

// None for an unknown stage.
std::span<const uint32_t> levelsOf(unsigned stageId) {
    const auto* stage = theAtt.table<BattleStageAttribute>().find(stageId);
    return stage ? std::span(stage->levels) : std::span<const uint32_t>();
}

bool anyOfFirstLevels(const HeroStages& stages, unsigned stageId, size_t count, LevelTest test) {
    const auto levels = levelsOf(stageId);
    return std::ranges::any_of(levels.first(std::min(count, levels.size())),
                               [&](unsigned level) { return (stages.*test)(level); });
}

// Is the lead hero still at work on a mission that leads to the level, and that counts?
bool missionLeadsTo(unsigned levelId, auto counts) {
    const auto hero = leadUnit();
    if (!hero || !hero->missionSubject || !game().getTownNode() || !hero->scene) return false;
    const QXMissionSubject& log = *hero->missionSubject;
    return std::ranges::any_of(log.get_ActiveMissions(), [&](const QXMissionSubject::Mission& mission) {
        NavigateRefPopulace way;
        mission->attribute->purpose->GetNavigateRefs(hero->scene->get_Populaces(), way);
        return unsigned(way.value) == levelId && !log.IsPayable(mission.get()) &&
               counts(*mission->attribute, way);
    });
}

}  // namespace

XString HeroStages::GetShowStageKey(unsigned levelId) const {
    XString key;
    key.Format("ShowStage/%s/%d", hero_.ProfileStep().c_str(), int(levelId));
    return key;
}

bool HeroStages::TestBattleStageDLvelShow(unsigned levelId) const {
    return hero_.role && levelId && atoi(game().profileDoc.FindAttribValueEx(GetShowStageKey(levelId))) == 1;
}

bool HeroStages::TestBattleStageDLvelHaveComplete(unsigned levelId) const {
    return hero_.battleSchedule && hero_.battleSchedule->IsBattleCompleted(levelId);
}

bool HeroStages::TestBattleStageDLvelVisible(unsigned levelId) const {
    const BattleStageDLevelAttribute* level = findLevel(levelId);
    if (!level) return false;
    const auto& needs = level->normal;
    if (needs.minLevel && hero_.get_Level() < needs.minLevel) return false;
    if (needs.mission && !(hero_.missionSubject && hero_.missionSubject->IsCompleted(needs.mission)))
        return false;
    return !needs.previousLevel ||
           (TestBattleStageDLvelHaveComplete(needs.previousLevel) &&
            hero_.battleSchedule->GetSchedule(needs.previousLevel) >= needs.previousGrade);
}

bool HeroStages::TestBattleStageDLvelHaveMission(unsigned levelId) const {
    return missionLeadsTo(levelId, [](const MissionAttribute&, const NavigateRefPopulace& way) {
        return way.kind != NavigateRefPopulace::Kind::HudFunction;
    });
}

bool HeroStages::TestBattleStageDLvelIsMain(unsigned levelId) const {
    return missionLeadsTo(levelId, [](const MissionAttribute& mission, const NavigateRefPopulace&) {
        return mission.isMainLine();
    });
}

bool HeroStages::hasStarsFor(const BattleStageDLevelAttribute& level) const {
    const auto isMissing = [&](unsigned id) {
        const BattleStageDLevelAttribute* sibling = findLevel(id);
        return sibling && sibling->difficulty == level.difficulty - 1 &&
               hero_.battleSchedule->GetSchedule(id) < Evaluation_FourStars;
    };
    return level.difficulty < 2 || !hero_.battleSchedule ||
           std::ranges::none_of(levelsOf(level.stage), isMissing);
}

bool HeroStages::TestBattleStageDLvelAccessible(unsigned levelId, bool showTip) const {
    if (!TestBattleStageDLvelVisible(levelId)) return showTip && refuse("关卡不可进入！");
    if (!hero_.battleSchedule) return true;
    const BattleStageDLevelAttribute& level = *findLevel(levelId);
    if (level.difficulty >= 2 && levelsOf(level.stage).empty()) return false;
    if (!hasStarsFor(level)) return showTip && refuse("前一难度4星以上才能进入本关卡");
    const bool usedUp =
        level.timesPerDay && hero_.battleSchedule->GetCompleteTimes(levelId) >= level.timesPerDay;
    return !usedUp || refuse("今日副本次数已用完！");
}

bool HeroStages::TestBattleStageShow(unsigned stageId) const {
    return anyOfFirstLevels(*this, stageId, 1, &HeroStages::TestBattleStageDLvelShow);
}

bool HeroStages::TestBattleStageVisible(unsigned stageId) const {
    return anyOfFirstLevels(*this, stageId, 1, &HeroStages::TestBattleStageDLvelVisible);
}

bool HeroStages::TestBattleStageHaveMission(unsigned stageId) const {
    return anyOfFirstLevels(*this, stageId, 3, &HeroStages::TestBattleStageDLvelHaveMission);
}

bool HeroStages::TestBattleStageMissionIsMain(unsigned stageId) const {
    return anyOfFirstLevels(*this, stageId, 3, &HeroStages::TestBattleStageDLvelIsMain);
}

}  // namespace Tarnhold
