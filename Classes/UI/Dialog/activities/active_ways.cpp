// The way to each task of the day: a dialog, or somebody to whom the hero walks.
#include "Classes/UI/Dialog/activities/active_ways.h"

#include "Classes/UI/Controller/game/rows/offer_rows.h"
#include "Classes/UI/Dialog/activities/game_everyday_activity_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/famous/famous_layer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/world_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/content.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

using Dialog = CommonFullScreenFuncLayer;
using Kind = NavigateRefPopulace::Kind;

constexpr unsigned kWorship = 16, kGhostKing = 17;  // activities

void close(Dialog& dialog) {
    dialog.btnCloseCallback(nullptr);
}

void walk(NavigateRefPopulace way, Dialog& dialog) {
    if (gameApp().NavigateToNpc(way)) close(dialog);
}

template <auto opener, auto... arguments>
void opens(Dialog& dialog) {
    close(dialog);
    opener(arguments...);
}

// A battle activity, at its host's.
template <unsigned id>
void enters(Dialog& dialog) {
    const auto activities = leadSubject(&HeroParts::activitySubject);
    if (activities && activities->EnterGameActivity(id))
        walk({.target = activities->GetGameActivity(id)->record->navigateNpc}, dialog);
}

// As from the list of activities.
template <unsigned id>
void entersFromList(Dialog& dialog) {
    auto* list = getDialog<CGameActivityLayer>();
    if (!list) return;
    close(dialog);
    list->btnEnterActivity(int(id), GameActivityCtl::kEnter);
}

void worships(Dialog& dialog) {
    const auto worship = leadSubject(&HeroParts::expActivitySubject);
    if (worship && worship->TestSynchInfo()) entersFromList<kWorship>(dialog);
}

// The list of the day's events takes him there once the server lets him in.
void meetsGhostKing(Dialog& dialog) {
    const auto activities = leadSubject(&HeroParts::activitySubject);
    if (!getDialog<CGameEveryDayActivityLayer>() || !activities) return;
    if (!activities->EnterGameActivity(kGhostKing)) return;
    close(dialog);
    WaitingNote::awaitDialog();
}

void drinksTea(Dialog&) {
    const auto tea = leadSubject(&HeroParts::fixTimeSubject);
    tea && tea->running ? openFixTimeActivity() : toast("不到开放时间");
}

void entersTower(Dialog& dialog) {
    constexpr unsigned kTower = 1;
    const auto* tower = theAtt.table<CounterpartData>().find(kTower);
    if (!tower || leadHero()->get_Level() < int(tower->openingLevel)) return toast("该功能尚未开放");
    opens<openTimePrisionDialog>(dialog);
}

void opensVisits(Dialog& dialog) {
    close(dialog);
    CFamousLayer::openVisits();
}

void gathersElixir(Dialog& dialog) {
    opens<openPetDialog, 0>(dialog);
    if (auto* pets = getDialog<CPetLayer>()) pets->setChoosedLayer(CPetLayer::kInternalDanTab);
}

void seesEvents(Dialog&) {
    openEveryDayGameActivity();
}

// ---- Stages

unsigned firstLevelOf(const BattleStageAttribute& stage) {
    return stage.levels.empty() ? 0 : stage.levels.front();
}

std::vector<uint32_t> stagesOn(const GlobalMapAttribute& map) {
    std::vector<uint32_t> stages;
    XmlParse scene;
    if (LoadXmlFromFile(scene, map.scene, true, true)) XmlFields(scene, true)("BattleStages", stages);
    return stages;
}

// The farthest comes last.
std::vector<const GlobalMapAttribute*> reachedMaps(const HeroParts& hero) {
    constexpr unsigned kLastMap = 8;
    std::vector<const GlobalMapAttribute*> reached;
    for (unsigned id = 1; id <= kLastMap; ++id) {
        const auto* map = theAtt.table<GlobalMapAttribute>().find(id);
        if (!map) continue;
        if (map->minLevel > hero.get_Level() ||
            (map->mission && !(hero.missionSubject && hero.missionSubject->IsCompleted(map->mission))))
            break;
        reached.push_back(map);
    }
    return reached;
}

// Of the last stage that he has won, else of the first.
unsigned nextLevelOn(const GlobalMapAttribute& map, const HeroParts& hero) {
    const std::vector<uint32_t> stages = stagesOn(map);
    unsigned level = 0;
    for (const uint32_t id : stages) {
        const auto* stage = theAtt.table<BattleStageAttribute>().find(id);
        if (!stage) continue;
        const bool won = hero.battleSchedule->IsBattleCompleted(firstLevelOf(*stage));
        if (won || (id == stages.front() && hero.stages->TestBattleStageVisible(id)))
            level = firstLevelOf(*stage);
    }
    return level;
}

// Some towns have no stages, or none for him yet: those before them have.
void goesOnWithTheStory(Dialog& dialog) {
    const auto hero = leadHero();
    if (!hero->missionSubject || !hero->battleSchedule) return;
    auto maps = reachedMaps(*hero);
    if (maps.empty()) return;
    close(dialog);
    unsigned level = 0;
    for (; level == 0 && !maps.empty(); maps.pop_back())
        level = nextLevelOn(*maps.back(), *hero);
    NavigateRefPopulace way{.kind = Kind::KillInStage, .value = int32_t(level)};
    if (level) gameApp().NavigateToNpc(way);
}

// To the last one that he has won in a row.
void replaysStage(Dialog& dialog) {
    const auto schedule = leadSubject(&HeroParts::battleSchedule);
    unsigned last = 0;
    for (const BattleStageAttribute& stage : theAtt.table<BattleStageAttribute>()) {
        const unsigned level = firstLevelOf(stage);
        if (!level) continue;
        if (!schedule || !schedule->IsBattleCompleted(level)) break;
        last = level;
    }
    if (last) walk({.kind = Kind::PassStage, .value = int32_t(last)}, dialog);
}

// ---- All of them

struct Way {
    void (*lead)(Dialog&);                              // null: the function's own dialog
    OpenMainBtnClassify function = OpenMainBtn_Always;  // that must be open
    int level = 0;
    const char* tooYoung = "该功能尚未开放";
    unsigned activity = 0;  // the row names its level, too, but it refuses the young itself
};

template <unsigned id>
constexpr Way fights(int level = 0) {
    return {.lead = &enters<id>, .function = OpenMainBtn_Activity, .level = level, .activity = id};
}

// In the order of ActiveKind.
constexpr Way kWays[] = {
    {&goesOnWithTheStory},
    fights<8>(),
    fights<9>(22),
    fights<10>(24),
    fights<15>(),
    {&entersTower, OpenMainBtn_Activity, 28},
    {&drinksTea, OpenMainBtn_Daily},
    {&opens<openTotalLoginAwardDialog>, OpenMainBtn_Activity},
    fights<12>(),
    {.lead = &meetsGhostKing, .function = OpenMainBtn_Daily, .activity = kGhostKing},
    {nullptr, OpenMainBtn_Lottery},
    {nullptr, OpenMainBtn_Store},
    {nullptr, OpenMainBtn_Arena},
    {nullptr, OpenMainBtn_CultureGod},
    {nullptr, OpenMainBtn_CultureGod},
    {nullptr, OpenMainBtn_Pet},
    {&gathersElixir, OpenMainBtn_Pet},
    {nullptr, OpenMainBtn_ComposeGem},
    {nullptr, OpenMainBtn_Famous},
    {&opensVisits, OpenMainBtn_Famous},
    {.lead = &worships, .activity = kWorship},
    {&entersFromList<13>, OpenMainBtn_Always, 25, "摸金25级开启"},
    {nullptr, OpenMainBtn_ExchangeCoin},
    {&seesEvents, OpenMainBtn_Always, 20},
    {&replaysStage},
    {&entersFromList<19>, OpenMainBtn_Always, 30},
};

int openingLevelOf(const Way& way) {
    const auto* activity = theAtt.table<CounterpartData>().find(way.activity);
    return std::max(way.level, activity ? int(activity->openingLevel) : 0);
}

}  // namespace

XString whyTaskIsClosed(unsigned kind) {
    const auto hero = leadHero();
    if (kind >= std::size(kWays) || !hero) return {};
    const Way& way = kWays[kind];
    const int ownLevel = openingLevelOf(way);
    const bool isFunctionOpen = hero->functions->IsFuncOpened(way.function);
    if (isFunctionOpen && hero->get_Level() >= ownLevel) return {};
    const auto* rule = rowOrNothing(screenTables().mainButtonRules, way.function);
    const int level = std::max(ownLevel, !isFunctionOpen && rule ? int(rule->heroLevel) : 0);
    return level > hero->get_Level() ? translateFormat("%d级开启", level) : XString(translate("未开启"));
}

void leadToTask(unsigned kind, CommonFullScreenFuncLayer& dialog) {
    const auto hero = leadHero();
    if (kind >= std::size(kWays) || !hero) return;
    const Way& way = kWays[kind];
    if (!hero->functions->IsFuncOpened(way.function) || hero->get_Level() < way.level)
        return toast(way.tooYoung);
    if (way.lead) return way.lead(dialog);
    close(dialog);
    openFunction(way.function);
}

}  // namespace Tarnhold
