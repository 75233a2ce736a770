// What the hero's missions and battles do to a town's residents: who is seen, and who wears which mark.
#include <ranges>

#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/qx_populace_unit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

struct Mark {
    int slot;
    const char* configKey;
};
constexpr Mark kOffersMission{2, "DungeonEffect/HaveMissionIndicator"},
    kTakesMission{3, "DungeonEffect/MissionCompleteIndicator"},
    kAwaitsMission{4, "DungeonEffect/DoingMissionIndicator"};
constexpr int kMarkZ = 100;

bool canHandIn(QXMissionSubject& missions, uint32_t id) {
    const auto mission = missions.LookforMission(id);
    return mission && missions.IsPayable(mission.get());
}

// A rule that can't be judged hides him.
bool isShown(const PopulaceShape& figure, QXMissionSubject* missions, QXBattleSchedule* schedule) {
    using enum PopulaceShowHideRule::When;
    for (const PopulaceShowHideRule& rule : figure.rules | std::views::reverse) {
        if (rule.when >= MissionTaken && rule.when <= MissionCompleted && !missions) return false;
        if (rule.when == BattleFought && !schedule) return false;
        if (rule.when == Always || (rule.when == MissionTaken && missions->LookforMission(rule.mission)) ||
            (rule.when == MissionReady && canHandIn(*missions, rule.mission)) ||
            (rule.when == MissionCompleted && missions->IsCompleted(rule.mission)) ||
            (rule.when == BattleFought && schedule->GetSchedule(rule.battle)))
            return rule.show;
    }
    return figure.rules.empty() || figure.Show;
}

const Mark* markOf(const PopulaceAttribute& npc, QXMissionSubject& missions) {
    auto held = [&](uint32_t id) { return bool(missions.LookforMission(id)); };
    auto ready = [&](uint32_t id) { return canHandIn(missions, id); };
    auto open = [&](uint32_t id) {
        return missions._CheckAcceptMission(theAtt.table<MissionAttribute>().find(id), 0);
    };
    if (std::ranges::any_of(npc.missionsTakenBack, ready)) return &kTakesMission;
    if (std::ranges::any_of(npc.missionsGiven, open)) return &kOffersMission;
    return std::ranges::any_of(npc.missionsTakenBack, held) ? &kAwaitsMission : nullptr;
}

}  // namespace

void SceneWithRole::FlushBattleVisible(QXMissionSubject* missions, QXBattleSchedule* schedule) {
    for (auto& [id, npc] : populaces_) {
        if (auto* figure = dynamic_cast<PopulaceShape*>(npc->GetActionShape()))
            figure->set_Visible(isShown(*figure, missions, schedule));
        AddIndicator(*npc, false, missions);
    }
}

void SceneWithRole::AddIndicator(QXPopulaceUnit& npc, bool, QXMissionSubject* missions) {
    for (const Mark& mark : {kOffersMission, kTakesMission, kAwaitsMission})
        npc.DelIndicatorEffect(mark.slot);
    if (const Mark* mark =
            missions && npc.get_Attribute() ? markOf(*npc.get_Attribute(), *missions) : nullptr)
        npc.AddIndicatorEffect(mark->slot, game().configDoc.FindAttribValueEx(mark->configKey), kMarkZ);
}

}  // namespace Tarnhold
