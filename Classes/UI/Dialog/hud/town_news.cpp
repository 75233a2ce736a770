#include "Classes/UI/Dialog/hud/town_news.h"

#include <algorithm>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/hero/level_up_info_layer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/guide_choice.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/message/AchievementPopupLayer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/screen_tables.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/director.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

constexpr int kLastFunction = 49;

// New functions to which the guide points. A tab has no button of its own.
constexpr int kGuidedButtons[] = {2, 3, 8, 12, 17, 20, 21}, kGuidedTabs[] = {9, 10, 11, 40};

// Steps of the guide that are shown like a new function when they fall due.
constexpr struct { unsigned step, newFunction; } kAnnouncedSteps[] = {{320, 2322}, {550, 4}, {152, 4}};

constexpr unsigned kNewFunctionStep = 1000, kPendingStepBase = 2000;
constexpr unsigned kFirstGiftFunction = 24, kLastGiftFunction = 31;

XString levelEffect() {
    return gameApp().configDoc.FindAttribValueEx("Scene/LvUpEffect");
}

void playLevelEffectInBattle() {
    constexpr int kAboveAll = 0x0A000000;
    engine::Node* battle = engine::director().getRunningScene();
    if (battle && !levelEffect().IsEmpty())
        ShapeFunction::AddDelayRemoveShape(battle, levelEffect(), {640, 420}, kAboveAll, 1, false);
}

bool isOpenedBy(int function, MissionEvent event, unsigned missionId) {
    const MainBtnOpenRuleAtt* rule = rowOrLast(screenTables().mainButtonRules, function);
    if (!rule) return false;
    return unsigned(event == MissionEvent::Accepted ? rule->acceptedMission : rule->completedMission) ==
           missionId;
}

InteractiveLayer* visibleTalk(const CMainGameLayer& hud) {
    InteractiveLayer* talk = hud.getTalkDialog();
    return talk && talk->isVisible() ? talk : nullptr;
}

}  // namespace

bool TownNews::init(CMainGameLayer* hud) {
    hud_ = hud;
    return true;
}

void TownNews::listenToHero() {
    const auto hero = leadHero();
    if (!hero) return;
    level_ = hero->get_Level();
    subscriptions_.listen(hero->singleValueEvent, [this](auto... news) { OnSingleValueChanged(news...); });
    if (!hero->missionSubject) return;
    subscriptions_.listen(
        hero->missionSubject->event,
        [this](QXMissionSubject*, MissionEvent event, unsigned id, int) { onMissionChanged(event, id); });
}

// ---- Missions

void TownNews::onMissionChanged(MissionEvent event, unsigned missionId) {
    if (event == MissionEvent::Accepted || event == MissionEvent::Completed) {
        pendingNewFunction_ = 0;
        openFunctionOfMission(event, missionId);
        for (const auto [step, newFunction] : kAnnouncedSteps) {
            if (CLeadInfoLayer::CheckShow(step, hud_) > 0) announceNewFunction(newFunction);
        }
        tellInTurn();
    } else if (event == MissionEvent::Deleted && !hud_->getTopmostUI() && CLeadInfoLayer::HideStepOf(hud_)) {
        CLeadInfoLayer::Close(nullptr);  // it may lead to a mission that he doesn't have any more
        offerGuideInTurn();
    }
    hud_->missions->updateMainMissionTrack();
}

// A mission opens one function at most.
void TownNews::openFunctionOfMission(MissionEvent event, unsigned missionId) {
    for (int function = 1; function <= kLastFunction; ++function) {
        const bool isTab = std::ranges::count(kGuidedTabs, function);
        const bool hasButton = hud_->buttons->showMainBtn(OpenMainBtnClassify(function), event, missionId, 0);
        if (!hasButton && !(isTab && isOpenedBy(function, event, missionId))) continue;
        if (!hasButton) hud_->buttons->setMainBtnEffect(OpenMainBtnClassify(function), true);
        if (isTab ? !hasButton : std::ranges::count(kGuidedButtons, function) > 0)
            announceNewFunction(unsigned(function));
        return;
    }
}

void TownNews::announceNewFunction(unsigned function) {
    pendingNewFunction_ = function;
    if (InteractiveLayer* talk = visibleTalk(*hud_)) hud_->popTopmostUI(talk);
    offerGuideInTurn();
}

// ---- What comes unasked: first what he gains, then whom he meets, his level, the week's gift, the guide

void TownNews::tellAfterGains(const std::function<void()>& story) {
    pendingStories_.push_back(story);
    tellInTurn();
}

// Not at once: the mission's effect and the server's awards may still be to come.
void TownNews::tellInTurn() {
    isTelling_ = true;
    schedule(&TownNews::tellNext, 0.1f);
}

void TownNews::offerGuideInTurn() {
    guideIsDue_ = true;
    tellInTurn();
}

void TownNews::tellNext(float) {
    const MainGameScene* town = gameApp().mainScene.get();
    CMainGameFuncLayer* overlay = town ? town->m_pMainFuncLayer : nullptr;
    if (hud_->isDialogLeaving() || AchievementPopupLayer::isShown()) return;
    if (holdsNews() || (overlay && overlay->isTellingGains())) return;
    if (std::exchange(levelEffectPending_, false) && overlay && overlay->hasRoomForEffects())
        return overlay->showEffect(levelEffect(), 1);
    // He reads what he has won, or is about to.
    if ((overlay && overlay->isAwardItemLayerShow()) || unansweredRequests().hasAction()) return;
    if (!pendingStories_.empty()) {
        const auto story = std::move(pendingStories_.front());
        pendingStories_.pop_front();
        return story();
    }
    if (levelUpPending_) return openLevelUpInfoDialog();
    if (isReading()) return;
    if (isWeeksGiftDue()) return openWeeksGift();
    // He may have begun to talk, or opened a small dialog, or the buttons that the guide's words would cover.
    if (hud_->getTopmostUI() || (pendingNewFunction_ == 0 && hud_->rows->areOpen())) return;
    if (hud_->rows->isTurning()) return;  // the guide's frame would lie beside the toggle
    if (leadHero() && leadHero()->unit().unitMove.IsMoving()) return;  // or set out by himself
    unschedule(&TownNews::tellNext);
    isTelling_ = false;
    if (std::exchange(guideIsDue_, false) || isBeginner()) openLeadLayerForMainMissionTrack(0, 0);
}

bool TownNews::isInStory() const {
    const engine::Node* top = hud_->getTopmostUI();
    return top &&
           (dynamic_cast<const MissionAnimateLayer*>(top) || top == hud_->findDialog("CFamousMeetLayer"));
}

bool TownNews::holdsNews() const {
    return isInStory() || hud_->showsDialog("ChestsOpenLayer");
}

// ---- The guide

void TownNews::openLeadLayerForMainMissionTrack(int step, int mode) {
    if (!hud_->isOnStage()) return;
    if (step != 0) {
        CLeadInfoLayer::ShowLead(unsigned(step), hud_, nullptr);
    } else if (isTelling_ || levelUpPending_ || hud_->isDialogLeaving()) {
        offerGuideInTurn();
    } else if (!isReading(mode)) {
        pendingNewFunction_ != 0 ? showNewFunctionGuide() : showNextGuideStep();
    }
}

bool TownNews::isReading(int mode) const {
    if (hud_->showsDialog("ChestsOpenLayer")) return true;
    if (mode != CLevelUpInfoLayer::kGuideAsItCloses && hud_->showsDialog("CLevelUpInfoLayer")) return true;
    const MainGameScene* town = gameApp().mainScene.get();
    if (town && town->m_pMainFuncLayer && town->m_pMainFuncLayer->isAwardItemLayerShow()) return true;
    return hud_->isFullscreenUIShowed();
}

// It stays pending: the function buttons show the rest of this guide when they unfold.
void TownNews::showNewFunctionGuide() {
    const unsigned pending = pendingNewFunction_;
    if (InteractiveLayer* talk = visibleTalk(*hud_)) {
        hud_->popTopmostUI(talk);
        talk->stopAllActions();  // its picture goes at once: the guide takes its place
    }
    constexpr OpenMainBtnClassify kNoBanner{};
    if (pending >= kPendingStepBase) {
        CLeadInfoLayer::ShowNewFuncLead(kNoBanner, pending - kPendingStepBase, hud_, nullptr);
    } else if (pending >= kFirstGiftFunction && pending <= kLastGiftFunction) {
        CLeadInfoLayer::ShowNewFuncLead(kNoBanner, kNewFunctionStep + pending, hud_, nullptr);
    } else {
        CLeadInfoLayer::ShowNewFuncLead(OpenMainBtnClassify(pending), kNewFunctionStep, hud_, nullptr);
    }
}

// The guide has pointed to the toggle; now it points to the button.
void TownNews::continueNewFunctionGuide() {
    CLeadInfoLayer::Close(nullptr);
    const unsigned pending = std::exchange(pendingNewFunction_, 0);
    if (pending == 0) return;
    const unsigned step =
        pending < kPendingStepBase ? kNewFunctionStep + pending : pending - kPendingStepBase + 1;
    CLeadInfoLayer::ShowNewFuncLead(OpenMainBtnClassify{}, step, hud_, nullptr);
}

void TownNews::showNextGuideStep() {
    if (hud_->missions->tracker && !hud_->missions->tracker->isMini())
        return;  // he reads what lies where the words would
    for (int row : dueGuideRows(hud_->getTag())) {
        CLeadInfoLayer* guide = CLeadInfoLayer::Ref(nullptr, true);
        if (guide && guide->OpenDialog(row, hud_, false)) return logLine("lead-------main:index=%d", row);
    }
}

// ---- A new level

void TownNews::OnSingleValueChanged(SingleValueClassify classify, int value, int unitId) {
    if (classify == SingleValue_LevelAward) hud_->buttons->showLevelGiftDot();
    if (classify != SingleValue_Level || unitId != 0) return;
    hud_->buttons->showLevelGiftDot();
    if (value > std::exchange(level_, value)) {
        levelUpPending_ = true;
        levelEffectPending_ = hud_->isOnStage();
        if (!levelEffectPending_) playLevelEffectInBattle();
        tellInTurn();
    }
    for (int function = 1; function <= kLastFunction; ++function)
        hud_->buttons->showMainBtn(OpenMainBtnClassify(function), MissionEvent(1), 0, value);
    hud_->buttons->UpdataSortBtnShow();
}

// These two come unasked, so their lack is no news to the player.
void TownNews::openLevelUpInfoDialog() {
    levelUpPending_ = false;
    CommonLayer* dialog = hud_->getDialog("CLevelUpInfoLayer");
    if (auto* levelUp = dynamic_cast<CLevelUpInfoLayer*>(dialog)) levelUp->RefreshData();
    hud_->pushFullscreenUI(dialog, DialogStack::kNoArea);
}

bool TownNews::isWeeksGiftDue() const {
    const auto week = leadSubject(&HeroParts::loginSevenSubject);
    return !MainGameScene::bshow && week && week->isGetReward();
}

void TownNews::offerSevenLoginOnce() {
    if (!isWeeksGiftDue()) return;
    tellInTurn();
    tellNext(0);
}

void TownNews::openWeeksGift() {
    MainGameScene::bshow = true;
    hud_->pushFullscreenUI(hud_->getDialog("CLoginSevenDayActivityLayer"), DialogStack::kNoArea);
}

}  // namespace Tarnhold
