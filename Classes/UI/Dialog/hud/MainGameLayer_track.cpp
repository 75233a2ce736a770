// The HUD's two ways to a mission: the button of the main line, and the tracker.
#include <ranges>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MainMissionTrackCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"

namespace Tarnhold {

namespace {

constexpr int kMainMissionTag = 7000, kTrackerTag = 13200;

// The one that he holds, else the next that he can accept.
int mainMissionFor(int held) {
    if (held) return held;
    QXMissionSubject::Records acceptable;
    if (const auto log = leadSubject(&QXHeroUnit::missionSubject))
        log->LookforAcceptableMission(acceptable, true);
    for (const MissionAttribute* record : acceptable | std::views::reverse) {
        if (record->isMainLine() && !record->hidden) return int(record->ID);
    }
    return 0;
}

}  // namespace

int CMainGameLayer::initMissionArea() {
    if ((mainMissionTrack_ = find<MainMissionTrackCtl>(kMainMissionTag))) {
        mainMissionTrack_->setListener(this, &CMainGameLayer::onMainMissionTrackClicked);
        schedule(&CMainGameLayer::updateMainMissionTrackAnimChanged, 0.5f);
    }
    missionTrack_ =
        UIXMLMgr::createLayerWithXmlByPath<CMissionTrackLayer>("ui/config/ui_config_mission_track.xml", this);
    return missionTrack_ ? 0 : kTrackerTag;
}

void CMainGameLayer::showMissionAreas(unsigned mask) {
    const bool tracks = mask & areaBit(kTrackerCorner);
    if (missionTrack_) missionTrack_->setHide(!tracks, tracks ? 0.5f : 0.01f, true);
    if (mainMissionTrack_) engine::Dissolve::show(*mainMissionTrack_, mask & ~kYieldingAreas, kPopSeconds);
}

int CMainGameLayer::GetCurMainMissionID() const {
    const auto log = leadSubject(&QXHeroUnit::missionSubject);
    if (!log) return 0;
    for (const auto& held : log->get_ActiveMissions()) {
        if (held->attribute->isMainLine()) return int(held->get_ID());
    }
    return 0;
}

void CMainGameLayer::updateMainMissionTrack() {
    const auto log = leadSubject(&QXHeroUnit::missionSubject);
    if (!mainMissionTrack_ || !log) return;
    if (const int id = mainMissionFor(GetCurMainMissionID())) {
        mainMissionTrack_->setMissionUnit(id);
    } else if (log->IsCompleted(unsigned(mainMissionTrack_->getMissionId()))) {
        mainMissionTrack_->setMissionUnit(0);  // it was the last one
    }
}

void CMainGameLayer::followMainMission() {
    CLeadInfoLayer::Close(nullptr);
    if (talkDialog_ && isStacked(talkDialog_)) {
        talkDialog_->setVisible(false);
        return forgetAllUI();
    }
    const int id =
        mainMissionTrack_ ? mainMissionTrack_->getMissionId() : mainMissionFor(GetCurMainMissionID());
    if (id < 1) return toast("无主线任务，请做支线或者日常任务升级");
    missionTrack_->onMissionTrackUnitClicked(unsigned(id));
    gameApp().WriteOperateLog(Log_MainMission, unsigned(id), 0);
}

// ---- The highlight

void CMainGameLayer::showMainMissionTrackAnimation(bool show) {
    if (!mainMissionTrack_) return;
    mainMissionTrack_->showAnimation(show);
    if (!show) unschedule(&CMainGameLayer::updateMainMissionTrackAnimChanged);
}

// One thing at a time asks for the player's attention.
void CMainGameLayer::updateMainMissionTrackAnimChanged(float) {
    const CLeadInfoLayer* guide = CLeadInfoLayer::Ref(nullptr, true);
    mainMissionTrack_->showAnimation(!guide || !guide->isVisible());
}

}  // namespace Tarnhold
