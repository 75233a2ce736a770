// The panels of the fight: what wins it and how long it may take, the boss's life, and the way back to life.
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/battle/battle_begin_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/boss_life_bar.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/shops/over_scene.h"
#include "Classes/app/GameApp.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/sounds.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/send_request.h"
#include "engine/actions.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag {
    kOnwardTag = 1016,
    kBossPanelTag = 1042,
    kConditionTag = 1062,
    kCountdownTag = 1063,
    kTimeShortTag = 1066,
    kHurryTag = 1067,
    kMiddleTextTag = 1102,
    kRevivalTag = 1100,
    kComboBesideRankingTag = 3010,
    kBossEndTag = 1130,
    kBeginTag = 1300,
    kBossWarningTag = 20000,
};

// Of the panels that end by themselves.
enum PanelTag { kSecondsTag = 1101, kMeaningTag = 1103, kPriceTag = 1105, kBuyTag = 1108, kRiseTag = 1109 };

// Without a time it stands at 0, hidden.
void showTimeLeft(const Node& panel, unsigned ms) {
    showPart(&panel, kSecondsTag, ms != 0);
    showPart(&panel, kMeaningTag, ms != 0);
    if (auto* clock = findControl<TimeCountCtl>(&panel, kSecondsTag))
        clock->countDown(ms / 1000, TimeCountCtl::kSeconds);
}

// Below 0 it is in copper.
void showPrice(const Node& panel, int gold) {
    showPart(&panel, kPriceTag, gold != 0);
    auto* price = findControl<IconValueCtl>(&panel, kPriceTag);
    if (price && gold) price->initData(gold < 0 ? ValueIcon_Copper : ValueIcon_Gold, std::abs(gold));
}

void leaveBattle() {
    sendRequest(kLeaveBattle());
}

}  // namespace

void CBattleMainLayer::initPanels() {
    bossLife_ = BossLifeBar::create(find(kBossPanelTag));
    const std::pair<int, void (CBattleMainLayer::*)()> clocks[] = {
        {kRevivalTag, &CBattleMainLayer::onRevivalTimeOver},
        {kBossEndTag, &CBattleMainLayer::onBossEndTimeOver}};
    for (const auto& [panel, onOver] : clocks) {
        if (auto* clock = findControl<TimeCountCtl>(find(panel), kSecondsTag))
            clock->setListener(this, onOver);
    }
}

void CBattleMainLayer::reset() {
    stopBattleCounter();
    setSucCondition({});
    showMiddleInfo({});
    showReviveInfo(false, 0, {}, false);
    showBossEndInfo(false, 0, {});
    ShowGotoNextAnime(false);
    stick_.angle = 0;
}

void CBattleMainLayer::setSucCondition(const XString& text) {
    setPartText(this, kConditionTag, text.IsEmpty() ? XString(translate("无")) : text);
}

void CBattleMainLayer::showMiddleInfo(const XString& text) {
    if (!text.IsEmpty()) setPartText(this, kMiddleTextTag, text);
    showPart(this, kMiddleTextTag, !text.IsEmpty());
}

void CBattleMainLayer::ShowGotoNextAnime(bool show) {
    showPart(this, kOnwardTag, show);
}

// ---- The time

void CBattleMainLayer::setBattleCounter(int seconds) {
    stopBattleCounter();
    auto* time = find<TimeCountCtl>(kCountdownTag);
    if (time && seconds > 0) {
        time->setVisible(true);
        time->countDown(seconds);
        const auto battle = gameApp().get_Battle();
        if (battle && unsigned(seconds) == battle->GetTimeCondition()) announceTimeShort(*time, seconds);
    }
    guideStart();
}

void CBattleMainLayer::haltBattleCounter() {
    auto* time = find<TimeCountCtl>(kCountdownTag);
    if (!time || !time->isVisible()) return;
    time->stopAllActions();
    time->setSecs(time->getLastSecs(), TimeCountCtl::kStill, TimeCountCtl::kClock);
}

void CBattleMainLayer::stopBattleCounter() {
    auto* time = find<TimeCountCtl>(kCountdownTag);
    if (!time) return;
    time->stopAllActions();
    time->setSecs(0, TimeCountCtl::kStill, TimeCountCtl::kClock);
    time->setVisible(false);
    showPart(this, kTimeShortTag, false);
}

// A mark comes with the last fifth of the time, and two calls before its end.
void CBattleMainLayer::announceTimeShort(TimeCountCtl& time, int seconds) {
    time.setSecsPassListenerEx(this, &CBattleMainLayer::onTimeShort, int(float(seconds) * 0.8f));
    for (const int left : {30, 10}) {
        if (seconds > left)
            time.runAction(callAfter(float(seconds - left), {this, &CBattleMainLayer::hurry}));
    }
}

void CBattleMainLayer::onTimeShort() {
    showPart(this, kTimeShortTag, true);
}

// It comes from far in front of the screen, and hides nothing of the fight on its way.
void CBattleMainLayer::hurry() {
    Node* call = find(kHurryTag);
    if (!call) return;
    call->stopAllActions();
    call->setScale(50);
    if (auto* tinted = dynamic_cast<Tintable*>(call)) tinted->setOpacity(0);
    call->setVisible(true);
    call->runAction(Sequence::create(Group::create(ScaleTo::create(1, 1), Ease::in(FadeIn::create(1), 4)),
                                     Delay::create(0.5f), Hide::create()));
}

void CBattleMainLayer::ShowBattleBeginTimer() {
    Node* panel = find(kBeginTag);
    if (!panel) return;
    constexpr int kSteps = 4;
    constexpr float kEach = 0.9f, kLast = 1;
    for (int i = 0; i < kSteps; ++i) {
        const float seconds = i + 1 < kSteps ? kEach : kLast;
        callOut(findControl(panel, kBeginTag + 1 + i), kEach * float(i), seconds, seconds);
    }
    panel->stopAllActions();
    panel->runAction(Sequence::create(Show::create(), Delay::create(4), Hide::create()));
}

// ---- The boss

void CBattleMainLayer::ShowBossWarning() {
    if (Node* warning = find(kBossWarningTag)) {
        warning->stopAllActions();
        warning->runAction(Sequence::create(Show::create(), Delay::create(2), Hide::create()));
    }
    playConfiguredSound("Sound/battle/boss_waring01.mp3");
}

void CBattleMainLayer::initBossShow(unsigned bossId, const XString& head, int life, int lifePerBar) {
    if (bossLife_) bossLife_->begin(bossId, head, life, lifePerBar);
}

void CBattleMainLayer::onHpBarChanged(int life) {
    if (bossLife_) bossLife_->setLife(life);
}

// ---- The hero is dead

void CBattleMainLayer::initDataByBattleClassify(BattleKind kind) {
    if (kind == BattleKind::timePrison) setPartText(find(kRevivalTag), kMeaningTag, translate("后战斗结束"));
    if (kind != BattleKind::worldBoss) return;
    setPartText(find(kRevivalTag), kMeaningTag, translate("后自动复活"));
    if (const Node* place = find(kComboBesideRankingTag); place && combo_) {
        placeOver(*combo_->getParent(), *place);
        comboRest_ = combo_->getParent()->getPosition();
    }
}

// Its buttons need gestures, which the fight does without.
void CBattleMainLayer::showReviveInfo(bool show, unsigned ms, const Done& done, bool timePrison) {
    logLine("showReviveInfo bShow=%d", show);
    Node* panel = find(kRevivalTag);
    if (!panel) return;
    if (show && !input().getDispatcher()) input().setDispatcher(QuarrymoorTouchDispatcher::create());
    if (!show && panel->isVisible()) {
        if (Node* scene = getParent()) closeAllOver(*scene);
        input().setDispatcher(nullptr);
    }
    panel->setVisible(show);
    revivalOver_ = done;
    showTimeLeft(*panel, ms);

    const auto controller = heroController();
    const bool forMoney = ms && !timePrison, forNothing = !ms && !timePrison;
    showPrice(*panel, show && forMoney && controller ? controller->GetReviveGold() : 0);
    showPart(panel, kBuyTag, forMoney);
    showPart(panel, kRiseTag, forNothing && !(controller && controller->autoFight));
}

bool CBattleMainLayer::offersToRise() const {
    const Node* button = findControl(find(kRevivalTag), kRiseTag);
    return button && button->isVisible();
}

void CBattleMainLayer::onRevivalTimeOver() {
    if (revivalOver_) revivalOver_();
}

bool CBattleMainLayer::isHeroDown() const {
    const Node* panel = find(kRevivalTag);
    return panel && panel->isVisible();
}

// He may lie there as long as he likes: only he gives up.
void CBattleMainLayer::OnHeroDead(int ms) {
    showReviveInfo(true, unsigned(ms), {}, false);
    stopJoystick();
}

// Nobody rises in the tower.
void CBattleMainLayer::OnHeroTimePrisonDead(int ms) {
    showReviveInfo(true, unsigned(ms), leaveBattle, true);
    stopJoystick();
}

void CBattleMainLayer::OnRevie() {
    showReviveInfo(false, 0, {}, false);
}

// ---- The world's boss is beaten, or gone

void CBattleMainLayer::showBossEndInfo(bool show, unsigned ms, const Done& done) {
    Node* panel = find(kBossEndTag);
    if (!panel) return;
    panel->setVisible(show);
    bossEndOver_ = done;
    showTimeLeft(*panel, ms);
}

void CBattleMainLayer::onBossEndTimeOver() {
    if (bossEndOver_) bossEndOver_();
}

void CBattleMainLayer::OnBossEnd(int ms) {
    showBossEndInfo(true, unsigned(ms), {});
}

void CBattleMainLayer::OnLeaveBossEnd() {
    btnLeaveCallback(nullptr);
}

}  // namespace Tarnhold
