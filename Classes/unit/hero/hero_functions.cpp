// Which functions of the game are open to the hero, and what he is told of the others.
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

bool hasCondition(const MainBtnOpenRuleAtt& rule) {
    return rule.heroLevel != 0 || rule.completedMission != 0 || rule.acceptedMission != 0;
}

const char* missionName(int id) {
    const MissionAttribute* mission = theAtt.table<MissionAttribute>().find(unsigned(id));
    return mission && !mission->Name.IsEmpty() ? mission->Name.c_str() : translate("未知任务");
}

}  // namespace

// Any one of the conditions is enough.
bool HeroFunctions::IsFuncOpened(OpenMainBtnClassify function) const {
    const MainBtnOpenRuleAtt* rule = rowOrNothing(screenTables().mainButtonRules, function);
    if (!rule) return false;
    if (!hasCondition(*rule) || (rule->heroLevel > 0 && std::max(hero_.get_Level(), 1) >= rule->heroLevel))
        return true;
    const QXMissionSubject* missions = hero_.missionSubject;
    if (!missions) return false;
    const unsigned completed = unsigned(rule->completedMission), accepted = unsigned(rule->acceptedMission);
    if (completed != 0 && missions->IsCompleted(completed)) return true;
    return accepted != 0 && (missions->IsCompleted(accepted) || missions->LookforMission(accepted));
}

XString HeroFunctions::GetFuncOpenRuleDescription(OpenMainBtnClassify function) {
    const MainBtnOpenRuleAtt* rule = rowOrNothing(screenTables().mainButtonRules, function);
    if (!rule) return translate("无此功能");
    if (!hasCondition(*rule)) return translate("此功能不开放");
    XString text;
    if (rule->heroLevel > 1) text += translateFormat("%u级", unsigned(rule->heroLevel));
    if (rule->completedMission)
        text += translateFormat("完成[%s]任务后", missionName(rule->completedMission));
    if (rule->acceptedMission) text += translateFormat("接取[%s]任务后", missionName(rule->acceptedMission));
    return text + translate("开放");
}

XString HeroFunctions::GetFuncOpenRuleTip(OpenMainBtnClassify function) {
    return translateFormat("此功能将于%s", GetFuncOpenRuleDescription(function).c_str());
}

}  // namespace Tarnhold
