#include "Classes/UI/Dialog/battle/fight_clock.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Dialog/battle/battle_begin_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/map/call_invoke_action.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kBeginTag = 1300;

}  // namespace

void FightClock::findControls(const CommonLayer& hud) {
    time_ = hud.find<TimeCountCtl>(1063);
    short_ = hud.find(1066);
    hurry_ = hud.find(1067);
    begin_ = hud.find(kBeginTag);
}

// The calls belong to the whole fight: on its next map, and after a lost line, they go by the time left.
void FightClock::setBattleCounter(int seconds) {
    const auto battle = gameApp().get_Battle();
    const int whole = battle ? int(battle->GetTimeCondition()) : 0;
    const bool begins = seconds == whole;
    if (begins || seconds <= 0) stopBattleCounter();
    if (!time_ || seconds <= 0) return;
    time_->setVisible(true);
    time_->countDown(seconds);
    hurries_ |= begins;
    if (hurries_) announceTimeShort(seconds, whole);
}

void FightClock::haltBattleCounter() {
    if (!time_ || !time_->isVisible()) return;
    time_->stopAllActions();
    time_->setSecs(time_->getLastSecs(), TimeCountCtl::kStill, TimeCountCtl::kClock);
}

void FightClock::stopBattleCounter() {
    if (!time_) return;
    time_->stopAllActions();
    time_->setSecs(0, TimeCountCtl::kStill, TimeCountCtl::kClock);
    time_->setVisible(false);
    hurries_ = false;
    if (short_) short_->setVisible(false);
}

// A mark comes with the last fifth of the time, and two calls before its end.
void FightClock::announceTimeShort(int seconds, int whole) {
    time_->stopAllActions();
    const int lastFifth = whole - int(float(whole) * 0.8f);
    time_->runAction(callAfter(float(std::max(seconds - lastFifth, 0)), {this, &FightClock::onTimeShort}));
    for (const int left : {30, 10}) {
        if (seconds > left) time_->runAction(callAfter(float(seconds - left), {this, &FightClock::hurry}));
    }
}

void FightClock::onTimeShort() {
    if (short_) short_->setVisible(true);
}

// It comes from far in front of the screen, and hides nothing of the fight on its way.
void FightClock::hurry() {
    if (!hurry_) return;
    hurry_->stopAllActions();
    hurry_->setScale(50);
    if (auto* tinted = dynamic_cast<Tintable*>(hurry_)) tinted->setOpacity(0);
    hurry_->setVisible(true);
    hurry_->runAction(Sequence::create(Group::create(ScaleTo::create(1, 1), Ease::in(FadeIn::create(1), 4)),
                                       Delay::create(0.5f), Hide::create()));
}

void FightClock::ShowBattleBeginTimer() {
    if (!begin_) return;
    constexpr int kSteps = 4;
    constexpr float kEach = 0.9f, kLast = 1;
    for (int i = 0; i < kSteps; ++i) {
        const float seconds = i + 1 < kSteps ? kEach : kLast;
        callOut(findControl(getParent(), kBeginTag + 1 + i), kEach * float(i), seconds, seconds);
    }
    begin_->stopAllActions();
    begin_->runAction(Sequence::create(Show::create(), Delay::create(4), Hide::create()));
}

}  // namespace Tarnhold
