// Which steps of the guide are due, and the profile's memory of those that a hero has seen.
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/screen_tables.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// Empty without a hero who has a name.
XString profileKey(unsigned step) {
    const auto hero = leadHero();
    if (!hero || hero->get_Name().IsEmpty()) return {};
    return translateFormat("CLeadInfoLayer/%s/%d", hero->ProfileStep().c_str(), int(step));
}

XString profileValue(unsigned step) {
    const XString key = profileKey(step);
    return key.IsEmpty() ? key : gameApp().profileDoc.FindAttribValueEx(key);
}

}  // namespace

const LeadInfoAttribute* CLeadInfoLayer::GetLeadInfoAtt(unsigned step) {
    return firstRow(screenTables().guideSteps,
                    [&](const LeadInfoAttribute& row) { return unsigned(row.step) == step; });
}

int CLeadInfoLayer::CheckShow(unsigned step, engine::Node* owner) {
    const LeadInfoAttribute* row = GetLeadInfoAtt(step);
    const auto hero = leadHero();
    if (!row || !hero || hero->get_Level() == 0) return -1;
    if (row->ownerTag != 0 && (!owner || owner->getTag() != row->ownerTag)) return -1;
    if (!IsShowLeadInfo(unsigned(row->mission), unsigned(row->missionState))) return -1;
    if (row->maxHeroLevel != 0 && row->maxHeroLevel < hero->get_Level()) return -1;
    return profileValue(step).IsEmpty() ? int(row - screenTables().guideSteps.data()) : -1;
}

bool CLeadInfoLayer::IsShowLeadInfo(unsigned missionId, unsigned kind) {
    const auto hero = leadHero();
    return !hero || (hero->missionSubject && (missionId == 0 || CheckMissionState(missionId, kind)));
}

bool CLeadInfoLayer::CheckMissionState(unsigned missionId, unsigned kind) {
    const auto log = leadSubject(&HeroParts::missionSubject);
    if (!log) return false;
    if (log->IsCompleted(missionId)) return kind == kCompleted;
    const auto held = log->LookforMission(missionId);
    return kind == (!held ? kNotAccepted : log->IsPayable(held.get()) ? kReadyToHandIn : kUnderway);
}

bool CLeadInfoLayer::HasSaveLead(unsigned step) {
    return atoi(profileValue(step)) != 0;
}

void CLeadInfoLayer::markAsShown(unsigned step) {
    if (const XString key = profileKey(step); !key.IsEmpty()) gameApp().profileDoc.AddAttribEx(key) = "1";
}

void CLeadInfoLayer::SaveLeadInfo(unsigned step) {
    if (!leadHero() || HasSaveLead(step)) return;
    markAsShown(step);
    gameApp().saveProfile();
}

}  // namespace Tarnhold
