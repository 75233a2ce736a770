// The stick, the strokes of the burst, and who gets a touch.
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/icons/BuffUnitCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/battle/battle_manager.h"
#include "engine/actions.h"
#include "engine/menu.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr float kStepSeconds = 0.05f;      // between two words to the hero, and of the knob's way back
constexpr float kStrokeOfTheWidth = 0.4f;  // that makes him strike

void logTouch(const char* literal) {
    logLine("%s", translate(literal));
}

bool contains(const Node& control, Point world) {
    return Rect({}, control.getContentSize()).contains(control.toNode(world));
}

Node* findAt(const std::vector<Weak<Node>>& controls, Point world) {
    for (const Weak<Node>& control : controls) {
        if (control && control->isVisible() && contains(*control.get(), world)) return control.get();
    }
    return nullptr;
}

}  // namespace

// ---- The stick

void CBattleMainLayer::findStick() {
    stick_ = {.base = find(kStickTag), .knob = find(kKnobTag), .hint = find(kStickHintTag)};
    touchBeginArea_ = find(kTouchBeginTag);
    m_pSlidingArea = find(kSlidingTag);
    if (!stick_.base) return;
    const Size size = stick_.base->getContentSize();
    stick_.centre = {size.width / 2, size.height / 2};
    if (stick_.knob) stick_.radius = (size.width - stick_.knob->getContentSize().width) / 2;
}

void CBattleMainLayer::startJoystick(Point point) {
    m_bTouchBegin = true;
    swipe_.free = false;
    for (Node* part : {stick_.knob, stick_.base, stick_.hint}) {
        if (part) part->stopAllActions();
    }
    onSliding(point);
    continueMove(0);
    schedule(&CBattleMainLayer::continueMove, kStepSeconds);
}

void CBattleMainLayer::onSliding(Point point) {
    if (stick_.base) point = stick_.base->toNode(toWorld(point));
    stick_.touch = point;
    const Point way = point - stick_.centre;
    stick_.angle = std::atan2(way.y, way.x);
    showStick();
    guideMove();
}

void CBattleMainLayer::showStick() {
    if (!stick_.base || !stick_.knob) return;
    const Point way = stick_.touch - stick_.centre;
    const float distance = std::min(std::hypot(way.x, way.y), stick_.radius);
    stick_.knob->setPosition(stick_.centre +
                             Point{std::cos(stick_.angle), std::sin(stick_.angle)} * distance);
    stick_.base->setVisible(true);
    if (stick_.hint) stick_.hint->setVisible(false);
}

// A finger that rests keeps him walking. While the fight is halted he would run on the spot.
void CBattleMainLayer::continueMove(float) {
    const auto controller = heroController();
    if (!controller || isHalted()) return;
    controller->HeroMove(stick_.angle, false);
    guideMove();  // he may have arrived
}

void CBattleMainLayer::stopJoystick() {
    m_bTouchBegin = false;
    unschedule(&CBattleMainLayer::continueMove);
    if (const auto controller = heroController()) controller->HeroStopMove();
}

// The hero stands. Where the finger still pushes, the stick stays under it.
void CBattleMainLayer::releaseStick() {
    if (m_bTouchBegin) return;
    const auto restart = [](Node* node, Action* action) {
        if (!node) return;
        node->stopAllActions();
        node->runAction(action);
    };
    restart(stick_.knob, MoveTo::create(kStepSeconds, stick_.centre));
    restart(stick_.base, Sequence::create(Delay::create(kStepSeconds), Hide::create()));
    restart(stick_.hint, Sequence::create(Delay::create(kStepSeconds), Show::create()));
}

// ---- The strokes of the burst

void CBattleMainLayer::setBurstMode(int value) {
    swipe_ = {.allowed = value != 0};
    if (Node* hint = find(kBurstHintTag)) {
        hint->stopAllActions();
        hint->setVisible(value == 1);
        if (value == 1) hint->runAction(RepeatForever::create(Blink::create(1, 1)));
    }
    if (auto* key = find<MenuItem>(kBurstTag); key && value != 1) resumeButton(*key);
}

bool CBattleMainLayer::beginSwipe(Point point) {
    logTouch("TouchBegin 界面-不在区域内");
    if (!swipe_.allowed) return false;
    swipe_ = {.allowed = true, .free = true, .last = point};
    return true;
}

// Only what leads on in one direction counts.
bool CBattleMainLayer::swipe(Point point) {
    if (!swipe_.allowed || !swipe_.free) return false;
    const Point way = point - swipe_.last;
    if (swipe_.rightwards ? way.x < 0 : way.x > 0) {
        swipe_.distance = 0;
        swipe_.rightwards = !swipe_.rightwards;
    }
    swipe_.distance += std::hypot(way.x, way.y);
    swipe_.last = point;
    if (swipe_.distance < kStrokeOfTheWidth * getContentSize().width) return true;
    swipe_.distance = 0;
    if (const auto controller = heroController()) controller->XPSkillAttack();
    return true;
}

// ---- As an engine delegate

void CBattleMainLayer::addControl(Controls& controls, Node* control) {
    std::erase_if(controls, [control](const Weak<Node>& other) { return !other || other.get() == control; });
    if (control) controls.emplace_back(control);
}

// The stick's area lies over the keys, but under what must never be missed.
Node* CBattleMainLayer::getTouchedCtl(Point world) const {
    if (Node* control = findAt(priorityControls_, world)) return control;
    if (m_pSlidingArea && contains(*m_pSlidingArea, world)) return m_pSlidingArea;
    return findAt(keyControls_, world);
}

bool CBattleMainLayer::began(Touch* touch) {
    const Point world = touch->getLocation();
    const Held<Node> control = getTouchedCtl(world);
    if (!control) return beginSwipe(toNode(world));
    if (control == m_pSlidingArea) {
        logLine("TouchBegin m_pSlidingArea");
        if (m_bTouchBegin) return true;  // by the other hand
        stick_.finger = touch->getId();
        startJoystick(toNode(world));
    } else if (dynamic_cast<SkillKeyCtl*>(control.get())) {
        holdKey(size_t(touch->getId()), control);
    } else if (dynamic_cast<BuffUnitCtl*>(control.get())) {
        onBuffGridTouched(control);
    } else if (auto* item = dynamic_cast<MenuItem*>(control.get())) {
        item->activate();
    } else if (dynamic_cast<CTabControlButton*>(control.get())) {
        control->qmOnNativeTouchEvent(control->toNode(world), touch::kPress, touch);
        return false;
    }
    return true;
}

// The finger on the stick steers wherever it goes. Any other presses the keys under it, and lets go of those
// that it leaves.
void CBattleMainLayer::moved(Touch* touch) {
    const Point world = touch->getLocation();
    if (m_bTouchBegin && stick_.finger == touch->getId()) return onSliding(toNode(world));
    if (swipe(toNode(world))) return;
    const auto finger = size_t(touch->getId());
    auto* key = dynamic_cast<SkillKeyCtl*>(getTouchedCtl(world));
    heldKeys_[finger].get() == key ? pressAgain(key) : holdKey(finger, key);
}

void CBattleMainLayer::ended(Touch* touch) {
    if (m_bTouchBegin && stick_.finger == touch->getId()) return stopJoystick();
    swipe_.free = false;
    holdKey(size_t(touch->getId()), nullptr);
}

void CBattleMainLayer::holdKey(size_t finger, Node* key) {
    Weak<Node>& held = heldKeys_[finger];
    if (held.get() == key) return;
    const Held<Node> before = std::exchange(held, nullptr).get();
    if (before) onKeyReleased(before);
    held = key;
    if (key) onKeyPressed(key);
}

// A thumb trembles: it pays for no second potion, nor for a blow after the one that it has asked for.
void CBattleMainLayer::pressAgain(Node* key) {
    if (!key || key->getTag() == kPotionTag) return;
    const Wish wish = wish_;
    onKeyPressed(key);
    wish_ = wish;
}

void CBattleMainLayer::pressHeldKeys() {
    for (const Weak<Node>& held : heldKeys_) {
        if (held && held->getTag() != kPotionTag) onKeyPressed(held.get());
    }
}

void CBattleMainLayer::onPadButton(unsigned slot, bool down) {
    Node* key = find(kSkillTag + int(slot));
    if (down || heldKeys_[kPad].get() == key) holdKey(kPad, down ? key : nullptr);
}

// ---- As gestures

uint32_t CBattleMainLayer::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) {
    if (event & touch::kKeys) return CommonLayer::qmOnNativeTouchEvent(point, event, touch);
    const uint32_t answer = event & getTouchFlags();
    const auto isInside = [world = toWorld(point)](const Node* area) {
        return area && contains(*area, world);
    };
    if (!touchBeginArea_) return answer;
    const auto end = [this](const char* ofStick, const char* ofNothing) {
        logTouch(m_bTouchBegin ? ofStick : ofNothing);
        if (m_bTouchBegin) stopJoystick();
    };
    switch (event) {
        case touch::kPress:
            if (!isInside(touchBeginArea_)) {
                beginSwipe(point);
                break;
            }
            logTouch("TouchBegin 界面");
            startJoystick(point);
            break;
        case touch::kSlide:
            if (m_bTouchBegin) {
                if (m_pSlidingArea && !isInside(m_pSlidingArea)) return 0;
                onSliding(point);
            } else if (!swipe(point)) {
                logTouch("Sliding 界面-无m_bTouchBegin");
                return 0;
            }
            break;
        case touch::kSlideEnd:
            end("SlidingEnd 界面", "SlidingEnd 界面-无m_bTouchBegin");
            break;
        case touch::kClick:
            end("Click 界面", "Click 界面-无m_bTouchBegin");
            break;
        case touch::kFree:
            logTouch("TouchMove 界面");
            break;
        case touch::kLeave:
            if (m_bTouchBegin && !isInside(m_pSlidingArea)) {
                logTouch("TouchLeave 界面-右侧");  // he walks on
                break;
            }
            end("TouchLeave 界面-左侧", "TouchLeave 界面-无m_bTouchBegin");
            break;
    }
    return answer;
}

}  // namespace Tarnhold
