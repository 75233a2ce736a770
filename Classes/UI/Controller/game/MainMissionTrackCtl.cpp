// Where a mission leads, and which picture stands for that place.
#include "Classes/UI/Controller/game/MainMissionTrackCtl.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"

namespace Tarnhold {

namespace {

using Kind = NavigateRefPopulace::Kind;

constexpr int kHolderTag = 1, kHighlightTag = 10;
constexpr float kFunctionIconSize = 120;

struct Picture {
    XString path;
    bool ofFunction = false;  // of the HUD, not a person or a place
};

// A level that an activity offers in place of a resident is reached through the activities' button.
Picture pictureOfLevel(uint32_t id, const XString& otherwise) {
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(id);
    if (!level) return {otherwise};
    const auto* stage = theAtt.table<BattleStageAttribute>().find(level->stage);
    const XString& path = stage ? stage->icon : otherwise;
    if (theAtt.table<PopulaceAttribute>().find(level->npc) ||
        !theAtt.table<CounterpartData>().find(level->npc))
        return {path};
    const auto* button = rowOrNothing(screenTables().mainButtonRules, OpenMainBtn_Daily);
    return {button ? button->icon : path, true};
}

Picture pictureOf(const NavigateRefPopulace& way, const XString& otherwise) {
    switch (way.kind) {
        case Kind::None:
        case Kind::Accept:
        case Kind::HandIn:
        case Kind::Talk:
        case Kind::HireBuddy:
        case Kind::ObtainItem: {
            const auto* npc = theAtt.table<PopulaceAttribute>().find(way.target);
            return {npc && !npc->headIcon.IsEmpty() ? npc->headIcon : otherwise};
        }
        case Kind::KillInStage:
        case Kind::PassStage:
        case Kind::CollectInStage:
            return pictureOfLevel(uint32_t(way.value), otherwise);
        default:
            return {otherwise, way.kind == Kind::HudFunction};
    }
}

}  // namespace

NavigateRefPopulace wayOfMission(const MissionAttribute& mission, const QXMissionSubject& log) {
    const auto held = log.LookforMission(mission.ID);
    if (!held) return {.target = mission.acceptNpc, .kind = Kind::Accept, .value = int32_t(mission.ID)};
    if (log.IsPayable(held.get()))
        return {.target = mission.completeNpc, .kind = Kind::HandIn, .value = int32_t(mission.ID)};

    NavigateRefPopulace way;
    if (const SceneWithRole* town = gameApp().getTownMap())
        mission.purpose->GetNavigateRefs(town->get_Populaces(), way);
    return way;
}

void MainMissionTrackCtl::setMissionUnit(int id) {
    missionId_ = id;
    updateShow();
}

void MainMissionTrackCtl::updateShow() {
    const auto* mission = theAtt.table<MissionAttribute>().find(uint32_t(missionId_));
    const auto log = leadSubject(&HeroParts::missionSubject);
    engine::Node* holder = find(kHolderTag);
    if (!log || !holder) return;
    if (!mission) return showPartPicture(this, kHolderTag, uiXml().MissionPurposeImgPath[0]);

    const XString ofPurpose = log->LookforMission(mission->ID)
                                  ? uiXml().MissionPurposeImgPath[int(mission->purposeType)]
                                  : XString();
    const Picture picture = pictureOf(wayOfMission(*mission, *log), ofPurpose);
    showPartPicture(this, kHolderTag, picture.path);

    const engine::Size size = holder->getContentSize();
    if (picture.ofFunction && size.width > 0 && size.height > 0) {
        holder->setScale(kFunctionIconSize / size.width, kFunctionIconSize / size.height);
    } else {
        holder->setScale(1);
    }
}

void MainMissionTrackCtl::showAnimation(bool show) {
    showPart(this, kHighlightTag, show);
}

}  // namespace Tarnhold
