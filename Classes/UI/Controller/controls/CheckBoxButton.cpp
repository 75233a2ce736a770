// What clicks and slides do to switches and radio buttons.
#include "Classes/UI/Controller/controls/CheckBoxButton.h"

#include "engine/application.h"
#include "engine/changes.h"

namespace Tarnhold {

using namespace engine::touch;

namespace {

constexpr float kKnobTime = 0.4f;
constexpr int kKnobMoveTag = 1;
constexpr float kLeastSlide = 0.0001f;

}  // namespace

void CheckedButton::playOwnClickSound() const {
    engine::Application* application = engine::Application::get();
    if (application && !ownClickSound_.IsEmpty()) application->PlaySound(ownClickSound_, false);
}

// ---- the switch

CheckBoxButton::CheckBoxButton() {
    setTouchFlags(kHitTestable | kLeave | kFree | kPress | kSlideEnd | kSlide | kClick);
}

bool CheckBoxButton::activateBtn(bool checked, bool fire, bool animate) {
    checked_ = checked;
    if (Node* mark = getChildByTag(kMarkTag)) mark->setRotation(checked ? 0 : 180);
    moveKnob(animate);
    if (fire) activate();
    return true;
}

void CheckBoxButton::moveKnob(bool animate) {
    Node* knob = getChildByTag(kKnobTag);
    if (!knob) return;
    Node* place = getChildByTag(checked_ ? kOnPlaceTag : kOffPlaceTag);
    engine::Point target = place ? place->getPosition() : engine::Point{};
    knob->stopActionByTag(kKnobMoveTag);
    if (!animate) return knob->setPosition(target);
    engine::Action* move = engine::MoveTo::create(kKnobTime, target);
    move->setTag(kKnobMoveTag);
    knob->runAction(move);
}

uint32_t CheckBoxButton::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch* touch) {
    uint32_t answer = event & getTouchFlags();
    // A finger is mostly lifted where its last move ended, so the direction is noted on the way.
    if (touch && (event & (kSlide | kSlideEnd))) {
        float step = touch->getLocation().x - touch->getPreviousLocation().x;
        if (std::abs(step) >= kLeastSlide) slide_ = step;
    } else {
        slide_ = 0;
    }
    if (event & (kClick | kSlideEnd)) {
        playOwnClickSound();
        activateBtn(slide_ == 0 ? !checked_ : slide_ > 0, true, true);
    }
    return answer;
}

// ---- the radio button

void CRadioBtn::setChecked(bool checked) {
    checked_ = checked;
    if (Node* mark = getChildByTag(kMarkTag)) mark->setVisible(checked);
}

bool CRadioBtn::activateBtn(bool checked, bool fire) {
    setChecked(checked);
    if (fire) activate();
    return true;
}

uint32_t CRadioBtn::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    uint32_t answer = event & getTouchFlags();
    if (event & kClick) {
        playOwnClickSound();
        activateBtn(true, true);
    }
    return answer;
}

}  // namespace Tarnhold
