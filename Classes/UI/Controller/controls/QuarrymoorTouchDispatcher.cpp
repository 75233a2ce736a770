// From fingers to gestures, and from gestures to nodes.
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <ranges>

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/view.h"

using namespace engine;
using namespace engine::touch;

namespace Tarnhold {

namespace {

// A thumb is never quite still, and it covers more pixels on a finer screen.
constexpr float kLeastSlidingDistance = 16, kSlidingShareOfDiagonal = 0.025f;
constexpr int64_t kDoubleClickMilliseconds = 300, kLongPressMilliseconds = 1000;
constexpr uint32_t kIdle = 0;
constexpr int kChildrenFirst = 0, kSelfFirst = 1;

Held<Touch> makeTouch(int id) {
    Held<Touch> touch = makeHeld<Touch>();
    touch->setId(id);
    return touch;
}

void tell(Node* node, uint32_t event, Touch* touch) {
    const Held<Node> alive = node;
    node->qmOnNativeTouchEvent(node->toNode(touch->getLocation()), event, touch);
}

// A dialog may close under the finger that holds one of its buttons: that button is out of reach then.
Node* dispatch(Node* from, uint32_t event, Touch* touch, int method) {
    if (!NodeUtil::isShown(from)) return nullptr;
    return from->qmDisptchTouchEvent(from->toNode(touch->getLocation()), event, touch, method);
}

const Node* findClickable(Point framePosition) {
    Node* scene = director().getRunningScene();
    if (!scene) return nullptr;
    const Point point = scene->toNode(view().toDesign(framePosition));
    return scene->qmGetChildNodeFromPoint(point, kSearchChildren | kClick);
}

// Buttons and switches, tabs, and boxes to type in: what a finger aims at.
const Node* findAim(Point framePosition) {
    const Node* node = findClickable(framePosition);
    if (const auto* tabs = dynamic_cast<const CTabControlButton*>(node))
        return tabs->getUnit(tabs->getIndexAt(tabs->toNode(view().toDesign(framePosition))));
    const bool isAim = dynamic_cast<const MenuItem*>(node) || dynamic_cast<const CTextField*>(node);
    return isAim ? node : nullptr;
}

float distanceTo(const Rect& box, Point place) {
    return std::hypot(std::max({box.x - place.x, 0.0f, place.x - box.right()}),
                      std::max({box.y - place.y, 0.0f, place.y - box.top()}));
}

// A finger is broader than its tip: what comes down beside a button, on nothing but its ground, means the
// button. Its ground is the panel, or the row of a list, that has its middle. Only the nearest button counts:
// where that one lies but half on the ground, or wants to be hit itself, none is meant. The land of a scene
// is no ground: it is walked on. From the tip to the button, in frame pixels.
Point aimOf(Point tip) {
    const Node *aim = findAim(tip), *under = aim ? aim : findClickable(tip);
    if (dynamic_cast<const Scene*>(under)) return {};
    constexpr float kReach = 14, kSlant = 0.7f;
    constexpr Point kWays[] = {{0, 1},           {0, -1},           {1, 0},            {-1, 0},
                               {kSlant, kSlant}, {kSlant, -kSlant}, {-kSlant, kSlant}, {-kSlant, -kSlant}};
    const float pixels = view().getFrameSize().height / view().getDesignSize().height;
    Point found;
    float least = std::numeric_limits<float>::max();
    for (float reach : {kReach / 3, kReach * 2 / 3, kReach}) {
        for (Point way : kWays) {
            const Point step = way * (reach * pixels);
            const Node* button = findAim(tip + step);
            if (!button || button == under) continue;
            const Rect box = NodeUtil::boxOf(*button), ground = under ? NodeUtil::boxOf(*under) : box;
            const float distance = distanceTo(box, view().toDesign(tip));
            // What the tip is on already, something else covers there.
            if (distance == 0 || distance >= least || ground.intersection(box).isEmpty()) continue;
            least = distance;
            const bool isMeant = ground.contains(box.origin() + Point{box.width, box.height} * 0.5f) &&
                                 !(button->getTouchFlags() & kOnlyItself);
            found = isMeant ? step : Point{};
        }
    }
    return found;
}

bool takesDoubleClick(Point framePosition) {
    const Node* node = findClickable(framePosition);
    return node && (node->getTouchFlags() & kDoubleClick);
}

}  // namespace

QuarrymoorTouchDispatcher* QuarrymoorTouchDispatcher::installed() {
    return dynamic_cast<QuarrymoorTouchDispatcher*>(input().getDispatcher());
}

bool QuarrymoorTouchDispatcher::init() {
    fingers_[0].touch = makeTouch(0);
    fingers_[1].touch = makeTouch(1);
    keyTouch_ = makeTouch(0);
    return true;
}

// ---- fingers

void QuarrymoorTouchDispatcher::handleTouchesBegin(int count, int ids[], float xs[], float ys[]) {
    scheduler().schedule(this, &QuarrymoorTouchDispatcher::update);
    forEachFinger(&QuarrymoorTouchDispatcher::begin, count, ids, xs, ys);
}

void QuarrymoorTouchDispatcher::handleTouchesMove(int count, int ids[], float xs[], float ys[]) {
    forEachFinger(&QuarrymoorTouchDispatcher::move, count, ids, xs, ys);
}

void QuarrymoorTouchDispatcher::handleTouchesEnd(int count, int ids[], float xs[], float ys[]) {
    forEachFinger(&QuarrymoorTouchDispatcher::end, count, ids, xs, ys);
}

void QuarrymoorTouchDispatcher::handleTouchesCancel(int count, int ids[], float xs[], float ys[]) {
    if (count > 0) return forEachFinger(&QuarrymoorTouchDispatcher::cancel, count, ids, xs, ys);
    leaveTouch();
    for (TouchInfo& finger : fingers_)
        finger.state = kIdle;
    scheduler().unschedule(this, &QuarrymoorTouchDispatcher::update);
}

// The engine numbers the fingers 0 and 1.
void QuarrymoorTouchDispatcher::forEachFinger(Step step, int count, const int ids[], const float xs[],
                                              const float ys[]) {
    for (int i = 0; i < count; ++i) {
        if (size_t(ids[i]) >= fingers_.size()) continue;
        TouchInfo& finger = fingers_[size_t(ids[i])];
        const Point tip{xs[i], ys[i]};
        if (step == &QuarrymoorTouchDispatcher::begin) finger.aim = aimOf(tip);
        (this->*step)(finger, tip + finger.aim);
    }
}

bool QuarrymoorTouchDispatcher::takesTapAt(Point framePosition) {
    return guard_.takesPress(framePosition, clockMilliseconds());
}

bool QuarrymoorTouchDispatcher::isHurrying() {
    const QuarrymoorTouchDispatcher* touches = installed();
    return touches && touches->guard_.isHurrying();
}

void QuarrymoorTouchDispatcher::turnPage(const Node& page, bool mustBeRead) {
    scheduler().schedule(this, &QuarrymoorTouchDispatcher::update);  // perhaps before the first finger
    guard_.turnPage(page, mustBeRead);
}

void QuarrymoorTouchDispatcher::begin(TouchInfo& finger, Point position) {
    const int64_t time = input().getEventTime();
    const TouchInfo& other = fingers_[&finger == fingers_.data() ? 1 : 0];
    // A flat hand comes down on a button at two places, and means it once.
    const bool isSameHand = other.state == kPress && time - other.time <= TapGuard::kSameHandMilliseconds;
    const Node* aim = isSameHand ? findAim(position) : nullptr;
    const bool isMeant = guard_.takesPress(position, time) && !(aim && aim == findAim(other.position));
    const bool clickWaits = finger.state == kClick;
    const bool isDouble =
        clickWaits && other.state == kIdle && findClickable(position) == findClickable(finger.position);
    // Two quick taps on two buttons are a click for each.
    if (clickWaits && !isDouble) invokeTouchEvent(finger, kClick, capturedBy(finger));
    finger.position = position;
    finger.time = time;
    guard_.watch(finger.touch->getId(), position, time);
    if (!isMeant) {
        finger.state = kIdle;  // it may still slide
        return;
    }
    invokeTouchEvent(finger, isDouble ? kDoubleClick : kPress);
}

// The first event of a slide or drag is told where the finger came down, so that the node there gets it.
void QuarrymoorTouchDispatcher::move(TouchInfo& finger, Point position) {
    uint32_t gesture = finger.state;
    if (gesture != kSlide && gesture != kDrag) {
        if (!isSliding(finger, position)) return;
        if (gesture == kLongPressHeld) {
            invokeTouchEvent(finger, kLongPressMoved, capturedBy(finger));
            gesture = capturedBy(finger) ? kDrag : kSlide;
        } else {
            gesture = kSlide;
            invokeTouchEvent(finger, kSlide);
        }
    }
    finger.position = position;
    invokeTouchEvent(finger, gesture, gesture == kSlide ? capturedBy(finger) : nullptr);
}

void QuarrymoorTouchDispatcher::end(TouchInfo& finger, Point position) {
    Node* captured = capturedBy(finger);
    finger.position = position;
    finger.time = clockMilliseconds();
    switch (finger.state) {
        case kLongPressHeld:
            invokeTouchEvent(finger, kLongPressEnd, captured);
            break;
        case kSlide:
            if (captured) invokeTouchEvent(finger, kSlideEnd, captured);
            break;
        case kDrag:
            invokeTouchEvent(finger, kDragEnd);
            break;
        case kPress:
            if (takesDoubleClick(position) &&
                guard_.takesClick(finger.touch->getId(), finger.taker.get(), captured)) {
                finger.state = kClick;  // it waits for a second one
                return;
            }
            invokeTouchEvent(finger, kClick, captured);
            break;
    }
    finger.state = kIdle;
}

void QuarrymoorTouchDispatcher::cancel(TouchInfo& finger, Point) {
    Node* captured = capturedBy(finger);
    invokeTouchEvent(finger, kLeave, captured);
    if (captured) captured_ = nullptr;
    finger.state = kIdle;
}

bool QuarrymoorTouchDispatcher::isSliding(const TouchInfo& finger, Point position) const {
    const Size frame = view().getFrameSize();
    const float distance = (position - finger.position).length(),
                least = std::max(kLeastSlidingDistance,
                                 kSlidingShareOfDiagonal * std::hypot(frame.width, frame.height));
    return distance > least || (sceneSlidingDistance_ > 0 && distance > sceneSlidingDistance_);
}

void QuarrymoorTouchDispatcher::update(float) {
    std::erase_if(hooks_, [](const Hook& hook) { return !hook.mask || !hook.node; });
    guard_.passFrame();
    for (TouchInfo& finger : fingers_) {
        if (finger.state == kIdle) continue;
        const int64_t waited = clockMilliseconds() - finger.time;
        Node* captured = capturedBy(finger);
        if (finger.state == kClick && waited > kDoubleClickMilliseconds) {
            invokeTouchEvent(finger, kClick, captured);
            finger.state = kIdle;
        } else if (finger.state == kPress && waited > kLongPressMilliseconds && captured &&
                   (captured->getTouchFlags() & (kLongPressHeld | kLongPressReached)) &&
                   NodeUtil::isShown(captured)) {
            invokeTouchEvent(finger, kLongPressReached, captured);
            finger.state = kLongPressHeld;
        }
    }
}

// ---- delivery

void QuarrymoorTouchDispatcher::invokeTouchEvent(TouchInfo& finger, uint32_t event, Node* target) {
    const Held<Node> node = target ? target : director().getRunningScene();
    Touch* touch = finger.touch;
    finger.state = event;
    touch->setFramePosition(finger.position.x, finger.position.y);
    tellHooks(event, touch);
    if (!node) return;
    switch (event) {
        case kClick:
        case kDoubleClick:
            if (!guard_.takesClick(touch->getId(), finger.taker.get(), target)) return leaveTouch();
            // Who has taken the press for a slide or a long one leaves the click to the one behind him. But a
            // button without a click is only deaf for a moment.
            if (!dispatch(node, event, touch, kChildrenFirst) && target && NodeUtil::isShown(target) &&
                !(target->getTouchFlags() & event) && !dynamic_cast<const MenuItem*>(target))
                dispatch(director().getRunningScene(), event, touch, kChildrenFirst);
            return leaveTouch();
        case kSlide: {  // a list takes it before its rows do
            Node* taker = dispatch(node, event, touch, kSelfFirst);
            guard_.slide(touch->getId(), taker);
            return capture(taker, finger);
        }
        case kPress: {
            if (std::exchange(hasClosed_, false) && onlyCloses(finger)) {
                finger.state = kIdle;
                return;
            }
            Node* taker = dispatch(node, event, touch, kChildrenFirst);
            finger.taker = taker ? taker : node.get();
            return capture(taker, finger);
        }
        case kDrag:
        case kDragEnd:
            return capture(dispatch(node, event, touch, kChildrenFirst), finger);
        case kSlideEnd:
            if (NodeUtil::isShown(node)) tell(node, event, touch);
            return leaveTouch();
        default:
            return tell(node, event, touch);
    }
}

void QuarrymoorTouchDispatcher::noteClosing(Node* described) {
    hasClosed_ = true;
    described_ = described;
}

// Who closes a description hasn't meant what costs something, unless he hits the button of what he has read.
bool QuarrymoorTouchDispatcher::onlyCloses(const TouchInfo& finger) const {
    const Node* taker = findClickable(finger.position);
    if (!taker || !(taker->getTouchFlags() & kCostly)) return false;
    const bool isHit = finger.aim.length() == 0;
    for (const Node* node = taker; node && isHit; node = node->getParent()) {
        if (node == described_.get()) return false;
    }
    return true;
}

// Lifting one finger must not press the button that the other one holds.
Node* QuarrymoorTouchDispatcher::capturedBy(const TouchInfo& finger) const {
    return capturer_ == &finger ? captured_.get() : nullptr;
}

void QuarrymoorTouchDispatcher::capture(Node* node, const TouchInfo& finger) {
    Touch* touch = std::exchange(capturer_, &finger)->touch;
    const Held<Node> former = std::exchange(captured_, node);
    if (former && former != node && former->isVisible()) tell(former, kLeave, touch);
}

// ---- hooks

QuarrymoorTouchDispatcher::Hook* QuarrymoorTouchDispatcher::findHook(const Node* node) {
    const auto found = std::ranges::find(hooks_, node, [](const Hook& hook) { return hook.node.get(); });
    return found == hooks_.end() ? nullptr : &*found;
}

void QuarrymoorTouchDispatcher::hookEvents(Node* node, uint32_t mask) {
    if (!node || !mask) return;
    if (Hook* hook = findHook(node)) {
        hook->mask = mask;
    } else {
        hooks_.push_back({node, mask});
    }
}

void QuarrymoorTouchDispatcher::unhookEvents(Node* node) {
    if (Hook* hook = findHook(node)) hook->mask = 0;
}

// By index: whoever is told may hook others, and those wait for the next event.
void QuarrymoorTouchDispatcher::tellHooks(uint32_t event, Touch* touch) {
    for (size_t i = 0, count = hooks_.size(); i < count; ++i) {
        Node* node = hooks_[i].node.get();
        if (node && node->isOnStage() && (hooks_[i].mask & event)) tell(node, event | kThroughHook, touch);
    }
}

// ---- keys

void QuarrymoorTouchDispatcher::handleKeypad(int type) {
    const Held<Node> scene = director().getRunningScene();
    if (!scene || (type != kKeypadBack && type != kKeypadMenu)) return;
    keyTouch_->setId(type);
    offerKey(scene, type == kKeypadBack ? kBackKey : kMenuKey, true);
}

// One press closes one thing. So hooked nodes do not come first here, but in their place from top to bottom:
// a pop-up before the dialog under it, a message box before both. They need no way through the touch flags.
bool QuarrymoorTouchDispatcher::offerKey(Node* node, uint32_t key, bool reachable) {
    if (!node->isVisible() || !node->isOnStage()) return false;
    node->sortChildren();
    const auto children = node->getChildren();
    const bool searched = reachable && (node->getTouchFlags() & kSearchChildren);
    for (Node* child : *children | std::views::reverse) {
        if (offerKey(child, key, searched && (child->getTouchFlags() & kHitTestable))) return true;
    }
    if (const Hook* hook = findHook(node); hook && (hook->mask & key)) {
        tell(node, key | kThroughHook, keyTouch_);
        return true;
    }
    if (!reachable || !(node->getTouchFlags() & key)) return false;
    const bool taken = node->qmOnNativeTouchEvent(node->toNode(keyTouch_->getLocation()), key, keyTouch_);
    return taken || !node->isVisible() || !node->isOnStage();  // whatever it answers: it has closed
}

}  // namespace Tarnhold
