// What the models' news bring up on the HUD: new buttons, the guide, the level-up dialog, the chat's flash.
#include <algorithm>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/chat/ChatPrivateLayer.h"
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
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/global_data.h"
#include "Classes/common/player_name.h"
#include "Classes/map/shape_function.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "engine/director.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

// Turns changes in the hero's data into what the player sees on the HUD. Subscriptions bring
// missions, levels, chat lines, notices and gold totals to handlers, which light buttons at once
// and set flags for what must wait its turn: levelEffectPending_, pendingStory_, levelUpPending_
// and guideIsDue_. tellNext runs on a timer, serves those flags one per call, and waits while
// something else holds the player's attention. pendingNewFunction_ carries one number from the
// mission handler to the two guide methods, which turn it into steps of the guide.
constexpr int kLastFunction = 49;

// New functions to which the guide points. A tab has no button of its own.
constexpr int kGuidedButtons[] = {2, 3, 8, 12, 17, 20, 21}, kGuidedTabs[] = {9, 10, 11, 40};

// Steps of the guide that are shown like a new function when they fall due.
constexpr struct {
    // A newFunction of 2000 or more is a step in disguise: when step 320 falls due, 2322 leads to
    // step 2322 - 2000 = 322. Smaller values, like the 4, are plain function numbers.
    unsigned step, newFunction;
} kAnnouncedSteps[] = {{320, 2322}, {550, 4}, {152, 4}};

// A function's own guide step is 1000 plus its number, so function 12 has step 1012. Pending
// numbers from 2000 up carry a step instead, so function numbers must stay below 2000.
constexpr unsigned kNewFunctionStep = 1000, kPendingStepBase = 2000;
constexpr unsigned kFirstGiftFunction = 24, kLastGiftFunction = 31;

XString levelEffect() {
    return gameApp().configDoc.FindAttribValueEx("Scene/LvUpEffect");
}

// Draws on the running scene instead of the HUD, because it is called when the HUD is not on
// stage. Without a scene or a configured effect nothing is drawn.
void playLevelEffectInBattle() {
    constexpr int kAboveAll = 0x0A000000;
    engine::Node* battle = engine::director().getRunningScene();
    if (battle && !levelEffect().IsEmpty())
        ShapeFunction::AddDelayRemoveShape(battle, levelEffect(), {640, 420}, kAboveAll, 1, false);
}

// Asks the rule table alone, so it also works for a tab, which has no button that showMainBtn
// could bring up. Any event but Accepted is compared with the completed mission.
bool isOpenedBy(int function, MissionEvent event, unsigned missionId) {
    const MainBtnOpenRuleAtt* rule = rowOrLast(theAtt.global().mainButtonRules, function);
    if (!rule) return false;
    return unsigned(event == MissionEvent::Accepted ? rule->acceptedMission : rule->completedMission) ==
           missionId;
}

}  // namespace

// Needs the hero to exist already: without him it returns before the first subscription, and even
// the screen events at the end stay unheard. His missions, notices and private chat may each be
// missing without harm to the others.
void CMainGameLayer::subscribeReactions() {
    const auto hero = leadHero();
    if (!hero) return;
    subscriptions_.listen(hero->singleValueEvent, [this](auto... news) { OnSingleValueChanged(news...); });
    if (hero->missionSubject) {
        subscriptions_.listen(
            hero->missionSubject->event,
            [this](QXMissionSubject*, MissionEvent event, unsigned id, int) { onMissionChanged(event, id); });
    }
    if (hero->tipinfo)
        subscriptions_.listen(hero->tipinfo->event, [this](auto... news) { onTipInfoChanged(news...); });
    if (const auto chat = hero->get_Chat(Chat_Private)) {
        subscriptions_.listen(
            chat->event, [this](ChatEvent event, ChatType channel, int, const XString&, const XString& sender,
                                const auto&...) { onChatChanged(event, channel, sender); });
    }
    subscriptions_.listen(screens<HeroScreens>().totalGoldChanged, [this] {
        swapFirstPayForRecharge();
        setMainBtnEffect(OpenMainBtn_Fashion, true);  // there may be an outfit for his new VIP level
    });
    subscriptions_.listen(screens<LevelScreens>().levelComes, [this](int level) {
        // The two buttons light up only if the coming level opens an activity that still has
        // entries left today.
        if (!testisOpenActivityEffect(level)) return;
        setMainBtnEffect(OpenMainBtn_Daily, true);
        setMainBtnEffect(OpenMainBtn_Events, true);
    });
}

// ---- Chat and mail

void CMainGameLayer::onChatChanged(ChatEvent event, ChatType channel, const XString& sender) {
    const auto hero = leadHero();
    if (event != ChatEvent::LineAdded || channel != Chat_Private || !chatButton_) return;
    // Lines under his own name must not flash the button.
    if (!hero || isSameName(sender, hero->get_ShowName())) return;
    // The open chat counts as reading only while it shows the private channel.
    if (chatDialog_ && chatDialog_->isVisible() && chatDialog_->getChannel() == Chat_Private) return;
    const auto* talk = dynamic_cast<ChatPrivateLayer*>(findDialog("ChatPrivateLayer"));
    // A private talk silences only its own partner, so a message from a second person still
    // flashes the button.
    if (talk && talk->isVisible() && isSameName(sender, talk->getTargetName())) return;
    // stopChatAnimate compares names with this one, so a later sender replaces the earlier as the
    // one whose reading ends the flash.
    chatSender_ = sender;
    runChatAnimate();
}

void CMainGameLayer::onTipInfoChanged(TipInfoEvent event, long long id, const XString& kindName) {
    updateTipInfos(event, id, kindName);
}

// ---- Missions

void CMainGameLayer::onMissionChanged(MissionEvent event, unsigned missionId) {
    if (event == MissionEvent::Accepted || event == MissionEvent::Completed) {
        // A guide still pending from an earlier mission is dropped, even if this mission opens
        // nothing.
        pendingNewFunction_ = 0;
        openFunctionOfMission(event, missionId);
        // Comes after the mission's own function, and announceNewFunction keeps a single number,
        // so the last due step in the table wins.
        for (const auto [step, newFunction] : kAnnouncedSteps) {
            if (CLeadInfoLayer::CheckShow(step, this) > 0) announceNewFunction(newFunction);
        }
        tellInTurn();
    } else if (event == MissionEvent::Deleted && isEmpty() && CLeadInfoLayer::HideStepOf(this)) {
        CLeadInfoLayer::Close(nullptr);  // it may lead to a mission that he doesn't have any more
        offerGuideInTurn();
    }
    updateMainMissionTrack();
}

// A mission opens one function at most.
void CMainGameLayer::openFunctionOfMission(MissionEvent event, unsigned missionId) {
    // Goes upwards and stops at the first match, so if two functions shared a mission, the lower
    // number would win.
    for (int function = 1; function <= kLastFunction; ++function) {
        const bool isTab = std::ranges::count(kGuidedTabs, function);
        // The last two arguments are a mission and a level. Here the level is 0;
        // OnSingleValueChanged passes a level and 0 for the mission.
        const bool hasButton = showMainBtn(OpenMainBtnClassify(function), event, missionId, 0);
        if (!hasButton && !(isTab && isOpenedBy(function, event, missionId))) continue;
        // Without a button this can only be a tab whose rule names the mission, so its effect is
        // lit here.
        if (!hasButton) setMainBtnEffect(OpenMainBtnClassify(function), true);
        // A tab is announced if no button came up for it, a button if it is among kGuidedButtons.
        // Function 12 gets a guide, while function 5 opens without one.
        if (isTab ? !hasButton : std::ranges::count(kGuidedButtons, function) > 0)
            announceNewFunction(unsigned(function));
        return;
    }
}

void CMainGameLayer::announceNewFunction(unsigned function) {
    pendingNewFunction_ = function;
    // tellNext holds the guide back as long as the talk is visible, so the talk has to go first.
    if (talkDialog_ && talkDialog_->isVisible()) popTopmostUI(talkDialog_);
    offerGuideInTurn();
}

// ---- What comes unasked: first what he gains, then whom he meets, his level, the week's gift, the guide

void CMainGameLayer::tellAfterGains(const std::function<void()>& story) {
    // There is room for one story: a second one given before the first is told replaces it.
    pendingStory_ = story;
    tellInTurn();
}

// Not at once: the mission's effect and the server's awards may still be to come.
void CMainGameLayer::tellInTurn() {
    // While this is set, openLeadLayerForMainMissionTrack queues the guide instead of showing it.
    isTelling_ = true;
    schedule(&CMainGameLayer::tellNext, 0.1f);
}

void CMainGameLayer::offerGuideInTurn() {
    guideIsDue_ = true;
    tellInTurn();
}

// Tells one thing per call, in the order effect, story, level-up dialog, week's gift, guide. An
// early return leaves the timer running, so a later call goes on with the flags that remain; only
// the last lines end the turn.
void CMainGameLayer::tellNext(float) {
    const MainGameScene* town = gameApp().mainScene.get();
    CMainGameFuncLayer* overlay = town ? town->m_pMainFuncLayer : nullptr;
    // These waits come before any flag is touched, so nothing is lost by them.
    if (isDialogLeaving() || AchievementPopupLayer::isShown()) return;
    if (isInStory() || (overlay && overlay->isTellingGains())) return;
    // The flag is cleared before the overlay is asked for room, so an effect that finds none is
    // skipped and not put off.
    if (std::exchange(levelEffectPending_, false) && overlay && overlay->hasRoomForEffects())
        return overlay->showEffect(levelEffect(), 1);
    // The member is emptied before the story runs, so the story itself may queue another one.
    if (const auto story = std::exchange(pendingStory_, nullptr)) return story();
    if (levelUpPending_) return openLevelUpInfoDialog();
    // From here on things wait until he has finished reading; the story and the level-up dialog
    // above do not.
    if (isReading()) return;
    if (isWeeksGiftDue()) return openWeeksGift();
    if (talkDialog_ && talkDialog_->isVisible()) return;        // he may have begun the next talk
    if (leadHero() && leadHero()->unitMove.IsMoving()) return;  // or set out by himself
    unschedule(&CMainGameLayer::tellNext);
    // Must be cleared before the guide is asked for, otherwise the call below would find a turn
    // still running and queue the guide again.
    isTelling_ = false;
    // A beginner is offered the guide after each turn, whether it was due or not.
    if (std::exchange(guideIsDue_, false) || isBeginner()) openLeadLayerForMainMissionTrack(0, 0);
}

bool CMainGameLayer::isInStory() const {
    const engine::Node* top = getTopmostUI();
    // Only the topmost dialog counts. The test of top also keeps a null top from matching a
    // meeting dialog that was not found.
    return top && (dynamic_cast<const MissionAnimateLayer*>(top) || top == findDialog("CFamousMeetLayer"));
}

bool CMainGameLayer::holdsNews() const {
    return isInStory() || showsDialog("ChestsOpenLayer");
}

// ---- The guide

void CMainGameLayer::openLeadLayerForMainMissionTrack(int step, int mode) {
    if (!isOnStage()) return;
    if (step != 0) {
        CLeadInfoLayer::ShowLead(unsigned(step), this, nullptr);
    } else if (isTelling_ || levelUpPending_ || isDialogLeaving()) {
        // Something is still to be told, so the guide joins the queue.
        offerGuideInTurn();
    } else if (!isReading(mode)) {
        // A new function goes before the mission's guide. If he is reading, neither appears and
        // the request is not queued, though pendingNewFunction_ stays as it is.
        pendingNewFunction_ != 0 ? showNewFunctionGuide() : showNextGuideStep();
    }
}

// With kGuideAsItCloses a level-up dialog that still shows is no obstacle; the other tests hold in
// that mode too.
bool CMainGameLayer::isReading(int mode) const {
    if (showsDialog("ChestsOpenLayer")) return true;
    if (mode != CLevelUpInfoLayer::kGuideAsItCloses && showsDialog("CLevelUpInfoLayer")) return true;
    const MainGameScene* town = gameApp().mainScene.get();
    if (town && town->m_pMainFuncLayer && town->m_pMainFuncLayer->isAwardItemLayerShow()) return true;
    return isFullscreenUIShowed();
}

// It stays pending: the function buttons show the rest of this guide when they unfold.
void CMainGameLayer::showNewFunctionGuide() {
    const unsigned pending = pendingNewFunction_;
    if (talkDialog_ && talkDialog_->isVisible()) {
        talkDialog_->firstHide = true;
        popTopmostUI(talkDialog_);
    }
    constexpr OpenMainBtnClassify kNoBanner{};
    // For example, 2322 shows step 322 and 26 shows step 1026, both without a banner. A plain 12
    // shows step 1000 with function 12, and step 1012 is left to continueNewFunctionGuide.
    if (pending >= kPendingStepBase) {
        CLeadInfoLayer::ShowNewFuncLead(kNoBanner, pending - kPendingStepBase, this, nullptr);
    } else if (pending >= kFirstGiftFunction && pending <= kLastGiftFunction) {
        CLeadInfoLayer::ShowNewFuncLead(kNoBanner, kNewFunctionStep + pending, this, nullptr);
    } else {
        CLeadInfoLayer::ShowNewFuncLead(OpenMainBtnClassify(pending), kNewFunctionStep, this, nullptr);
    }
}

// The guide has pointed to the toggle; now it points to the button.
void CMainGameLayer::continueNewFunctionGuide() {
    CLeadInfoLayer::Close(nullptr);
    // Taken and cleared at once, so unfolding the buttons again does not repeat the guide.
    const unsigned pending = std::exchange(pendingNewFunction_, 0);
    if (pending == 0) return;
    // 12 gives step 1012; 2322 gives 2322 - 2000 + 1 = 323, the step after the one already shown.
    const unsigned step =
        pending < kPendingStepBase ? kNewFunctionStep + pending : pending - kPendingStepBase + 1;
    CLeadInfoLayer::ShowNewFuncLead(OpenMainBtnClassify{}, step, this, nullptr);
}

void CMainGameLayer::showNextGuideStep() {
    if (missionTrack_ && !missionTrack_->isMini()) return;  // he reads what lies where the words would
    // The first row whose dialog opens ends the search, so the order of the rows is their
    // priority.
    for (int row : dueGuideRows(getTag())) {
        CLeadInfoLayer* guide = CLeadInfoLayer::Ref(nullptr, true);
        if (guide && guide->OpenDialog(row, this, false)) return logLine("lead-------main:index=%d", row);
    }
}

// ---- A new level

void CMainGameLayer::OnSingleValueChanged(SingleValueClassify classify, int value, int unitId) {
    if (classify == SingleValue_LevelAward) showLevelGiftDot();
    if (classify != SingleValue_Level || unitId != 0) return;
    showLevelGiftDot();
    // A flag and not a count: two levels gained before the turn comes bring up one dialog.
    levelUpPending_ = true;
    // On stage the effect waits for its turn in tellNext; otherwise it plays at once on the
    // running scene.
    levelEffectPending_ = isOnStage();
    if (!levelEffectPending_) playLevelEffectInBattle();
    tellInTurn();
    // One level may open several functions, so unlike openFunctionOfMission this doesn't stop at
    // the first.
    for (int function = 1; function <= kLastFunction; ++function)
        showMainBtn(OpenMainBtnClassify(function), MissionEvent(1), 0, value);
    UpdataSortBtnShow();
}

// These two come unasked, so their lack is no news to the player.
void CMainGameLayer::openLevelUpInfoDialog() {
    // Cleared first, or tellNext would open the dialog again on its next call.
    levelUpPending_ = false;
    CommonLayer* dialog = getDialog("CLevelUpInfoLayer");
    if (auto* levelUp = dynamic_cast<CLevelUpInfoLayer*>(dialog)) levelUp->RefreshData();
    pushFullscreenUI(dialog, kNoArea);
}

// bshow is a static member, so a new HUD still knows that the gift has been shown.
bool CMainGameLayer::isWeeksGiftDue() const {
    const auto week = leadSubject(&QXHeroUnit::loginSevenSubject);
    return !MainGameScene::bshow && week && week->isGetReward();
}

void CMainGameLayer::offerSevenLoginOnce() {
    if (!isWeeksGiftDue()) return;
    // The timer is started first and then one call is made by hand: the gift opens at once if
    // nothing stands before it, otherwise the timer tries again.
    tellInTurn();
    tellNext(0);
}

void CMainGameLayer::openWeeksGift() {
    // Set even if the dialog can't be had; otherwise the gift would stay due and hold up the guide
    // behind it.
    MainGameScene::bshow = true;
    pushFullscreenUI(getDialog("CLoginSevenDayActivityLayer"), kNoArea);
}

// Looks for activities that open above his present level and no higher than the given one. From 9
// to 10, one that opens at 10 counts and one that opens at 9 doesn't. It can only be true while
// get_Level() is still below the level asked about.
bool CMainGameLayer::testisOpenActivityEffect(int level) const {
    const auto activities = leadSubject(&QXHeroUnit::activitySubject);
    if (!activities) return false;
    const int present = leadHero()->get_Level();
    return std::ranges::any_of(activities->get_Activities(), [&](const QXGameActivity::Entry& activity) {
        const CounterpartData& record = *activity.record;
        // 0 entries per day means no limit, so such an activity is never used up.
        const bool usedUp = record.entriesPerDay != 0 && activity.entriesToday >= record.entriesPerDay;
        return present < int(record.openingLevel) && int(record.openingLevel) <= level && !usedUp;
    });
}

}  // namespace Tarnhold
