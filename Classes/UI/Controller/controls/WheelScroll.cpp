// Turns the wheel: by the finger, by a fling, and to the nearest unit.
#include "Classes/UI/Controller/controls/WheelScroll.h"

#include "engine/actions.h"
#include "engine/renderer.h"
#include "engine/scheduler.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr int kUnitZ = 1000;
constexpr int kTurnTag = 1;

constexpr int64_t kFreshSlide = 21;  // ms after its last move in which a lifted finger still flings
// A fling goes on at a third of the finger's speed, and the longer the faster it is.
constexpr float kSlowestFling = 150, kFastestFling = 3000;  // points a second
constexpr float kShortestFling = 0.3f, kLongestFling = 1.8f;
constexpr float kSnapTime = 0.3f;  // for half a unit

// From 0 up to the period, also below 0.
float wrap(float value, float period) {
    return value - period * std::floor(value / period);
}

}  // namespace

class WheelScroll::MoveWheelScrollAction : public TimedAction {
public:
    bool init(float seconds, float from, float distance) {
        from_ = from;
        distance_ = distance;
        return initWithDuration(seconds);
    }
    void update(float t) override { static_cast<WheelScroll*>(getTarget())->placeAt(from_ + distance_ * t); }

private:
    float from_ = 0, distance_ = 0;
};

WheelScroll::WheelScroll() {
    setTouchFlags(kPickerWord);
}

bool WheelScroll::initAfterCreate() {
    sortChildren();
    return true;
}

// ---- the units

bool WheelScroll::AddUnit(Node* unit, Node* copy) {
    if (!unit || !copy) return false;
    for (Node* node : {unit, copy}) {
        node->setAnchorPoint({});
        addChild(node, kUnitZ);
    }
    units_.emplace_back(unit);
    copies_.emplace_back(copy);
    placeAt(0);
    return true;
}

Node* WheelScroll::GetUnit(int index) const {
    return nodeAt(units_, index);
}

Node* WheelScroll::GetCopy(int index) const {
    return nodeAt(copies_, index);
}

void WheelScroll::placeAt(float origin) {
    float revolution = GetUnitCount() * unitWidth_;
    origin_ = canTurn() ? -wrap(-origin, revolution) : 0;
    for (int i = 0; i < GetUnitCount(); ++i) {
        units_[i]->setPosition({origin_ + i * unitWidth_, 0});
        copies_[i]->setPosition({origin_ + i * unitWidth_ + revolution, 0});
    }
}

void WheelScroll::visit() {
    if (!isVisible()) return;
    renderer().pushClip(getTransform()(Rect({}, getContentSize())));
    CommonLayer::visit();
    renderer().popClip();
}

// ---- choosing

// Where the unit in the centre begins: on a whole point, so that its texts stay sharp.
float WheelScroll::centreSlot() const {
    return int(getContentSize().width) / 2 - unitWidth_ / 2;
}

void WheelScroll::SetChoose(int index) {
    if (!GetUnit(index)) return;
    stopTurning();
    chosen_ = index;
    placeAt(centreSlot() - index * unitWidth_);
}

void WheelScroll::SetChoose() {
    if (canTurn()) {
        float nearest = std::ceil((centreSlot() - origin_) / unitWidth_ - 0.5f);
        SetChoose(int(wrap(nearest, GetUnitCount())));
    }
    listener_(this);
}

void WheelScroll::ResetPos() {
    placeAt(0);
    SetChoose();
}

// ---- turning

void WheelScroll::Move(float dx) {
    placeAt(origin_ + dx);
}

void WheelScroll::AnimateBySpeed(float speed) {
    if (!canTurn()) return;
    float pace = std::min(std::abs(speed) / 3, kFastestFling);
    if (pace < kSlowestFling) {
        float way = wrap(centreSlot() - origin_, unitWidth_);
        if (way > unitWidth_ / 2) way -= unitWidth_;
        return turn(way, 2 * std::abs(way) / unitWidth_ * kSnapTime);
    }
    float seconds =
        std::lerp(kShortestFling, kLongestFling, (pace - kSlowestFling) / (kFastestFling - kSlowestFling));
    float way = std::copysign(seconds * pace / 2, speed);
    // On to the next unit in the same direction.
    float rest = wrap(centreSlot() - origin_ - way, unitWidth_);
    turn(way + (speed < 0 ? rest - unitWidth_ : rest), seconds);
}

void WheelScroll::turn(float distance, float seconds) {
    stopTurning();
    auto* move = Ease::out(make<MoveWheelScrollAction>(seconds, origin_, distance), 2);
    auto* settle = Call::create(this, static_cast<void (WheelScroll::*)()>(&WheelScroll::SetChoose));
    runAction(Sequence::create(move, settle))->setTag(kTurnTag);
}

void WheelScroll::stopTurning() {
    stopActionByTag(kTurnTag);
}

// ---- the finger

uint32_t WheelScroll::qmOnNativeTouchEvent(Point point, uint32_t event, Touch*) {
    if (!canTurn()) return 0;
    if (event == touch::kLeave) slides_ = 0;
    if (event == touch::kPress) press();
    if (event == touch::kSlide) slide(point.x);
    if (event == touch::kClick && !unsettled_) tap(point.x);
    if ((event == touch::kSlideEnd || event == touch::kLeave) && std::exchange(unsettled_, false)) {
        bool flung = event == touch::kSlideEnd && clockMilliseconds() - slidAt_ < kFreshSlide;
        AnimateBySpeed(flung ? speed_ : 0);
    }
    return event & getTouchFlags();
}

void WheelScroll::press() {
    slides_ = 0;
    speed_ = 0;
    unsettled_ = getActionByTag(kTurnTag);
    stopTurning();
}

// The first two events span the distance that makes a touch a slide: the wheel would jump by it.
void WheelScroll::slide(float x) {
    int64_t now = clockMilliseconds(), passed = now - std::exchange(slidAt_, now);
    float dx = x - std::exchange(lastX_, x);
    if (slides_ == 0) press();  // a control above the wheel may have taken the real one
    unsettled_ = true;
    if (++slides_ <= 2) return;
    Move(dx);
    if (passed > 0) speed_ = dx / passed * 1000;
}

// A unit at the side turns to the centre.
void WheelScroll::tap(float x) {
    float half = getContentSize().width / 2, way = half - x;
    float steps = std::ceil((std::abs(way) - unitWidth_ / 2) / unitWidth_);
    if (steps > 0) turn(std::copysign(steps * unitWidth_, way), steps * unitWidth_ * 0.5f / half);
}

}  // namespace Tarnhold
