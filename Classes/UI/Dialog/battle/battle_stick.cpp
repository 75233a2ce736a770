#include "Classes/UI/Dialog/battle/battle_stick.h"

#include <cmath>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/battle/battle_keys.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr float kStepSeconds = 0.05f;  // between two words to the hero, and of the knob's way back

}  // namespace

void BattleStick::findControls(const CommonLayer& hud) {
    base_ = hud.find(1000);
    knob_ = hud.find(1106);
    hint_ = hud.find(1107);
    beginArea = hud.find(1120);
    slidingArea = hud.find(1121);
    if (!base_) return;
    const Size size = base_->getContentSize();
    centre_ = {size.width / 2, size.height / 2};
    if (knob_) radius_ = (size.width - knob_->getContentSize().width) / 2;
}

void BattleStick::startJoystick(Point point) {
    isHeld_ = true;
    for (Node* part : {knob_, base_, hint_}) {
        if (part) part->stopAllActions();
    }
    onSliding(point);
    continueMove(0);
    schedule(&BattleStick::continueMove, kStepSeconds);
}

void BattleStick::onSliding(Point point) {
    if (base_) point = base_->toNode(point);
    touch_ = point;
    const Point way = point - centre_;
    angle_ = std::atan2(way.y, way.x);
    show();
    onWalk();
}

void BattleStick::show() {
    if (!base_ || !knob_) return;
    const Point way = touch_ - centre_;
    const float distance = std::min(std::hypot(way.x, way.y), radius_);
    knob_->setPosition(centre_ + Point{std::cos(angle_), std::sin(angle_)} * distance);
    base_->setVisible(true);
    if (hint_) hint_->setVisible(false);
}

// A finger that rests keeps him walking. While the fight is halted he would run on the spot.
void BattleStick::continueMove(float) {
    const auto controller = heroController();
    if (!controller || isFightHalted()) return;
    controller->HeroMove(angle_, false);
    onWalk();  // he may have arrived
}

void BattleStick::stopJoystick() {
    isHeld_ = false;
    unschedule(&BattleStick::continueMove);
    if (const auto controller = heroController()) controller->HeroStopMove();
}

// Where the finger still pushes, the stick stays under it.
void BattleStick::releaseStick() {
    if (isHeld_) return;
    const auto restart = [](Node* node, Action* action) {
        if (!node) return;
        node->stopAllActions();
        node->runAction(action);
    };
    restart(knob_, MoveTo::create(kStepSeconds, centre_));
    restart(base_, Sequence::create(Delay::create(kStepSeconds), Hide::create()));
    restart(hint_, Sequence::create(Delay::create(kStepSeconds), Show::create()));
}

}  // namespace Tarnhold
