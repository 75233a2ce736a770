// A tap on a mission: the hero sets out, or the dialog opens that the mission is about.
#include "Classes/UI/Controller/game/MainMissionTrackCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/pets/pet_internal_dan_layer.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum class Feature { FamousPerson, FamousVisit, Pets, PetElixirs, GatherElixir, Activity };

// The missions that teach a feature. Their goals cannot name it.
constexpr struct Lesson {
    unsigned mission;
    Feature feature;
    unsigned id = 0;  // of the person or the activity
} kLessons[] = {
    {269, Feature::FamousPerson, 13}, {270, Feature::FamousPerson, 37},
    {271, Feature::FamousVisit},      {272, Feature::Pets},
    {273, Feature::PetElixirs},       {274, Feature::Pets},
    {275, Feature::Activity, 10},     {276, Feature::GatherElixir},
    {277, Feature::GatherElixir},     {278, Feature::FamousPerson, 4},
    {279, Feature::FamousPerson, 7},  {280, Feature::Activity, 9},
    {281, Feature::Activity, 9},
};

void showStage(const BattleStageDLevelAttribute* level, CBattleStageChooseLayer::Errand errand) {
    if (!level) return;
    auto* map = getDialog<CBattleStageChooseLayer>();
    if (map) map->HighlightDLevelStage(level->ID, errand);
    openBattleStageChooseDialog();
}

}  // namespace

void CMissionTrackLayer::onMissionTrackUnitClicked(unsigned missionId) {
    const auto* mission = theAtt.table<MissionAttribute>().find(missionId);
    const auto log = leadSubject(&HeroParts::missionSubject);
    if (!mission || !log) return;
    if (int(mission->minLevel) > leadHero()->get_Level())
        return toastWith(translateFormat("%d级可接此任务", int(mission->minLevel)));

    const auto held = log->LookforMission(missionId);
    if (held && !log->IsPayable(held.get()) && leadToFeature(missionId)) return;
    navigate(wayOfMission(*mission, *log));
}

// False for a mission that teaches none.
bool CMissionTrackLayer::leadToFeature(unsigned missionId) {
    const Lesson* lesson = std::ranges::find(kLessons, missionId, &Lesson::mission);
    if (lesson == std::end(kLessons)) return false;
    switch (lesson->feature) {
        case Feature::FamousPerson:
            if (auto* famous = getDialog<CFamousLayer>()) famous->OpenFamousInfoDialog(lesson->id);
            break;
        case Feature::FamousVisit:
            CFamousLayer::openVisits();
            break;
        case Feature::Pets:
            openPetDialog(0);
            break;
        case Feature::PetElixirs:
        case Feature::GatherElixir: {
            openPetDialog(0);
            auto* pets = getDialog<CPetLayer>();
            if (!pets) break;
            pets->setChoosedLayer(CPetLayer::kInternalDanTab);
            auto* elixirs = static_cast<PetInternalDanLayer*>(pets->getPage(CPetLayer::kInternalDanTab));
            if (elixirs && lesson->feature == Feature::GatherElixir) elixirs->openGatherInternalDanLayer();
            break;
        }
        case Feature::Activity:
            leadToActivity(lesson->id, missionId);
            break;
    }
    return true;
}

void CMissionTrackLayer::leadToActivity(unsigned activityId, unsigned missionId) {
    if (!leadHero()->functions->IsFuncOpened(OpenMainBtn_Activity)) return toast("该功能尚未开放");
    const auto activities = leadSubject<QXGameActivity>();
    const QXGameActivity::Entry* entry = activities ? activities->GetGameActivity(activityId) : nullptr;
    if (!entry) return;
    activities->EnterGameActivity(activityId);
    navigate({.target = entry->record->navigateNpc, .value = int32_t(missionId)});
}

void CMissionTrackLayer::navigate(NavigateRefPopulace way) {
    if (gameApp().mainScene) gameApp().mainScene->NavigateToNpc(way);
    setMini(true, 0, false);
}

void CMissionTrackLayer::ShowDungeon(const BattleStageDLevelAttribute* level) {
    showStage(level, CBattleStageChooseLayer::kForMission);
}

void CMissionTrackLayer::ShowMaterial(const BattleStageDLevelAttribute* level) {
    showStage(level, CBattleStageChooseLayer::kForMaterial);
}

void CMissionTrackLayer::ShowQianneng(const BattleStageDLevelAttribute* level) {
    showStage(level, CBattleStageChooseLayer::kForPotential);
}

}  // namespace Tarnhold
