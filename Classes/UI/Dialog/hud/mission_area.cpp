#include "Classes/UI/Dialog/hud/mission_area.h"

#include <ranges>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MainMissionTrackCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/hud_areas.h"
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

constexpr int kMainMissionTag = 7000, kTrackerTag = 13200;

// The one that he holds, else the next that he can accept.
int mainMissionFor(int held) {
    if (held) return held;
    QXMissionSubject::Records acceptable;
    if (const auto log = leadSubject(&HeroParts::missionSubject))
        log->LookforAcceptableMission(acceptable, true);
    for (const MissionAttribute* record : acceptable | std::views::reverse) {
        if (record->isMainLine() && !record->hidden) return int(record->ID);
    }
    return 0;
}

}  // namespace

int MissionArea::build(CommonLayer& hud) {
    if ((button_ = hud.find<MainMissionTrackCtl>(kMainMissionTag))) {
        button_->setListener(this, &MissionArea::onMainMissionTrackClicked);
        schedule(&MissionArea::updateMainMissionTrackAnimChanged, 0.5f);
    }
    tracker =
        UIXMLMgr::createLayerWithXmlByPath<CMissionTrackLayer>("ui/config/ui_config_mission_track.xml", &hud);
    return tracker ? 0 : kTrackerTag;
}

void MissionArea::showAreas(unsigned mask) {
    const bool tracks = mask & areaBit(kTrackerCorner);
    if (tracker) tracker->setHide(!tracks, tracks ? 0.5f : 0.01f, true);
    showArea(button_, mask & ~kYieldingAreas);
}

// Through the HUD, which may have to end a talk.
void MissionArea::onMainMissionTrackClicked(engine::Node*) {
    Tarnhold::followMainMission();
}

int MissionArea::GetCurMainMissionID() {
    const auto log = leadSubject(&HeroParts::missionSubject);
    if (!log) return 0;
    for (const auto& held : log->get_ActiveMissions()) {
        if (held->attribute->isMainLine()) return int(held->get_ID());
    }
    return 0;
}

void MissionArea::updateMainMissionTrack() {
    const auto log = leadSubject(&HeroParts::missionSubject);
    if (!button_ || !log) return;
    if (const int id = mainMissionFor(GetCurMainMissionID())) {
        button_->setMissionUnit(id);
    } else if (log->IsCompleted(unsigned(button_->getMissionId()))) {
        button_->setMissionUnit(0);  // it was the last one
    }
}

void MissionArea::followMainMission() {
    const int id = button_ ? button_->getMissionId() : mainMissionFor(GetCurMainMissionID());
    if (id < 1) return toast("无主线任务，请做支线或者日常任务升级");
    tracker->onMissionTrackUnitClicked(unsigned(id));
    gameApp().WriteOperateLog(Log_MainMission, unsigned(id), 0);
}

// ---- The highlight

void MissionArea::showMainMissionTrackAnimation(bool show) {
    if (!button_) return;
    button_->showAnimation(show);
    if (!show) unschedule(&MissionArea::updateMainMissionTrackAnimChanged);
}

// One thing at a time asks for the player's attention.
void MissionArea::updateMainMissionTrackAnimChanged(float) {
    const CLeadInfoLayer* guide = CLeadInfoLayer::Ref(nullptr, true);
    button_->showAnimation(!guide || !guide->isVisible());
}

}  // namespace Tarnhold
