// What all goals of missions share.
#include "Classes/att/mission_purpose.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool MissionPurpose::IsPayable(const QXMission* mission, const QXMissionSubject*) const {
    return isReached(mission ? mission->record : 0);
}

// Put together anew each time: the text depends on the language, and may depend on the hero.
XString MissionPurpose::GetDescription(const QXMission* mission, const QXMissionSubject* subject,
                                       bool) const {
    return withProgress(description.IsEmpty() ? compose(subject) : description,
                        mission ? mission->record : 0);
}

XString MissionPurpose::GetBattleStageDLevelDesc(const std::vector<uint32_t>& levels) {
    XString text;
    for (const uint32_t id : levels) {
        if (!text.IsEmpty()) text += translate("或");
        const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(id);
        text += level && !level->Name.IsEmpty() ? translateFormat("（%s）", level->Name.c_str())
                                                : XString(translate("（未知关卡）"));
    }
    return text;
}

bool MissionPurpose::IsBattleStageDLevelSuitable(uint32_t level, const std::vector<uint32_t>& levels) {
    return level != 0 && std::ranges::count(levels, level) > 0;
}

}  // namespace Tarnhold
