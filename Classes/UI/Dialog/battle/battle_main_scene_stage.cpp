// A battle comes on stage, runs, is steered by a game pad, and leaves.
#include <cmath>

#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_begin_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/UI/Dialog/stages/gear_for_fight.h"
#include "Classes/UI/Dialog/town/game_link.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/sounds.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_battleunit.h"
#include "engine/input.h"
#include "engine/scheduler.h"

namespace Tarnhold {

namespace {

void sayReady() {
    sendRequest(kReadyToFight());
}

// After a lost line. The boss can't be seen before the server has let the hero in.
void joinBossFightAgain() {
    const auto battle = gameApp().get_Battle();
    const auto boss = battle ? battle->FindBattleUnit(1, BattleUnitsManager::kMonsters) : nullptr;
    if (boss && !boss->isVisible()) battle->OnEnterScene();
}

}  // namespace

// ---- coming and going

void CBattleScene::onEnter() {
    TipInfoLayer::closeTip();
    CommonScene::onEnter();
    gameApp().battleScene = this;
    gameApp().battleRuns = true;
    constexpr float kSlidingDistance = 5;
    if (auto* gestures = QuarrymoorTouchDispatcher::installed())
        gestures->setSlidingDistance(kSlidingDistance);
    // Without a HUD the back key is the only way out.
    setTouchFlags(engine::touch::kItemWord | (hud ? 0 : engine::touch::kBackKey));

    PreloadBattleSource();
    if (isAgainstWorldBoss()) {
        takeTouches();
    } else {
        SetBattlePhase(true);
    }
    LoadingLayer::m_bRand = false;  // it takes up where the page on the way here has ended
    gameApp().afterLoading([self = engine::Weak<CBattleScene>(this)](int&, int&) {
        if (self) self->ReInit();
        return true;
    });
}

void CBattleScene::onExit() {
    stopAction(countdown_.get());
    messages_.clear();
    ready_ = false;
    // In the tower he may stand on the next floor by now.
    if (const auto hero = leadHero(); map && hero && hero->unit().scene == map.get()) {
        hero->unit().battleMove.Stop();
        hero->unit().ClearShow();
    }
    cast.forgetAll();
    unitsManager.reset();
    if (hud) engine::input().removeDelegate(hud);
    restoreControls();
    CommonScene::onExit();
    if (gameApp().battleScene.get() == this) gameApp().battleScene = nullptr;
    gameApp().battleRuns = false;
    screens<BattleSceneScreens>().OnBattleSceneExit();
}

// A battle may end at any moment: in the middle of a fight, or of a slow motion.
void CBattleScene::restoreControls() {
    engine::scheduler().setTimeScale(1);
    if (!engine::input().getDispatcher()) engine::input().setDispatcher(QuarrymoorTouchDispatcher::create());
}

// What the line has swallowed is asked again, or the fight would stand still for ever.
void CBattleScene::onNetEvent(int link, int event) {
    if (link == kGameLink && event != kConnected) haltTime();
    if (!followGameLink(link, event)) return;
    goOnCounting();
    if (unitsManager) unitsManager->restoreLives();
    if (askedToGoOn_) askedToGoOn_();
}

void CBattleScene::askToGoOn(void (*request)()) {
    askedToGoOn_ = request;
    request();
}

uint32_t CBattleScene::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    if (event == engine::touch::kBackKey && unitsManager) unitsManager->LeaveBattle();
    return event & getTouchFlags();
}

// ---- the fight begins, pauses and goes on

void CBattleScene::ReInit() {
    if (!unitsManager) return;
    offerToReconnectIfLost();
    updateSucCondition(0);
    gameApp().StopPlayMusic();
    stopAction(countdown_.get());
    if (isAgainstWorldBoss()) {
        takeFingers();  // he may have risen while it loaded
        unitsManager->OnEnterScene();
        askedToGoOn_ = joinBossFightAgain;
        return gameApp().PlayMusic(map->Music, false);
    }
    if (hud && isStoryDue(sceneRecord_->openingStory) &&
        hud->ending->PlayMissionAnimate(sceneRecord_->openingStory, 0))
        return;
    BattleBeginTimerStart();
}

void CBattleScene::BattleBeginTimerStart() {
    constexpr float kSeconds = 2.1f;
    takeFingers();
    tellOfNewGear();
    auto* calls = countsDown_
                      ? UIXMLMgr::createLayerWithXmlByPath<BattleBeginLayer>(BattleBeginLayer::kLayout, this)
                      : nullptr;
    if (!calls) return askToGoOn(sayReady);
    playConfiguredSound("Sound/BattleBegin");
    calls->doAction();
    beginCalls_ = calls;
    countdown_ = runAction(callAfter(kSeconds, [this] { askToGoOn(sayReady); }));
}

// Whoever gives up before the calls are over may hear of his defeat before the beginning. The chests need
// gestures.
void CBattleScene::SetBattlePhase(bool halted) {
    const bool wasHalted = std::exchange(halted_, halted);
    if (halted) return;
    askedToGoOn_ = nullptr;
    if (unitsManager->isOver) return;
    if (startSecond_ == 0) startSecond_ = secondsNow();
    showTimeLeft();
    if (hud) hud->buffs->setPetDisapper();
    if (beginCalls_) beginCalls_->removeFromParent();
    gameApp().PlayMusic(map->Music, false);
    takeFingers();
    if (hud && wasHalted) hud->keys->pressHeldKeys();
    if (bossToAnnounce_) warnOfBoss();
}

void CBattleScene::warnOfBoss() {
    bossToAnnounce_ = halted_ || !isOnStage();
    if (!bossToAnnounce_ && hud) hud->ShowBossWarning();
}

void CBattleScene::showTimeLeft() {
    const auto limit = int64_t(unitsManager->GetTimeCondition());
    if (hud) hud->setBattleCounter(int(limit - (secondsNow() - startSecond_)));
}

// The time of a fight stands still with it while the line is dead.
void CBattleScene::haltTime() {
    if (isAgainstWorldBoss() || lostSecond_ != 0) return;
    lostSecond_ = secondsNow();
    if (hud) hud->clock->haltBattleCounter();
}

void CBattleScene::goOnCounting() {
    const int64_t lost = std::exchange(lostSecond_, 0);
    if (lost == 0 || startSecond_ == 0 || !unitsManager) return;
    startSecond_ += secondsNow() - lost;
    if (!halted_ && !unitsManager->isOver) showTimeLeft();
}

// From now on they make no gestures, but hold the stick and the keys. Who takes the stick early need not take
// it again when the fight begins. Who lies dead needs the gestures for his way back to life, and who has won
// while the map still loaded, for his chests.
void CBattleScene::takeFingers() {
    if (!hud) return;
    if (!hud->waits->isHeroDown() && !unitsManager->isOver) engine::input().setDispatcher(nullptr);
    takeTouches();
}

void CBattleScene::takeTouches() {
    constexpr int kPriority = 10;
    if (hud && !engine::input().hasDelegate(hud)) engine::input().addDelegate(hud, kPriority, true);
}

// Which runs all the time, whoever comes and goes.
bool CBattleScene::isAgainstWorldBoss() const {
    return unitsManager && unitsManager->kind == BattleKind::worldBoss;
}

bool CBattleScene::isHalted() const {
    return halted_ || (!gameApp().gameClient.isConnected() && !isAgainstWorldBoss());
}

// Who updates may end the battle. The HUD's keys cool down while the fight is halted, and so do the skills.
void CBattleScene::update(float dt) {
    if (isHalted()) {
        if (const auto hero = heroController()) hero->CoolDownSkills(dt);
        return map->Scene::update(dt);
    }
    // On a slow phone a frame is longer than many a blow, and an arrow would fly past whom it meets.
    constexpr float kLongestStep = 0.05f;
    const int steps = std::max(1, int(std::ceil(dt / kLongestStep)));
    for (int i = 0; i < steps && !isHalted(); ++i) {
        const auto battle = unitsManager;
        map->update(dt / float(steps));
        if (battle) battle->update(dt / float(steps));
    }
}

// ---- the game pad

namespace {

enum Key { kUp = 100, kDown = 101, kLeft = 102, kRight = 103, kFirstButton = 104, kLastButton = 108 };

bool isDirection(int key) {
    return key >= kUp && key <= kRight;
}

bool isButton(int key) {
    return key >= kFirstButton && key <= kLastButton;
}

}  // namespace

void CBattleScene::OnMoveByKeyboard(int key) {
    constexpr float kAngles[] = {1.575f, 4.725f, 3.15f, 0};
    if (isButton(key) && hud) hud->keys->onPadButton(unsigned(key - kFirstButton), true);
    const auto hero = heroController();
    if (!hero || isHalted() || !unitsManager || unitsManager->isOver || !isDirection(key)) return;
    directionKey_ = key;
    hero->HeroMove(kAngles[key - kUp], false);
    if (hud) hud->guide->guideMove();
}

void CBattleScene::OnMoveStopByKeyboard(int key) {
    if (isButton(key) && hud) hud->keys->onPadButton(unsigned(key - kFirstButton), false);
    const auto hero = heroController();
    if (hero && key == directionKey_) hero->HeroStopMove();
}

}  // namespace Tarnhold
