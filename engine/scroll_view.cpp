// Drags, glides and clips the content of a scroll view.
#include "engine/scroll_view.h"

#include "engine/input.h"
#include "engine/renderer.h"
#include "engine/scheduler.h"
#include "foundation/log.h"

namespace engine {

namespace {

constexpr int64_t kTravelTime = 300;  // ms of an animated offset
constexpr int64_t kSpeedTime = 100;   // ms of dragging that the speed comes from
constexpr float kKept = 0.95f;        // of the speed, every 1/60 s
constexpr float kSlowest = 10;        // points a second

}  // namespace

ScrollView* ScrollView::create(Size window, Node* container) {
    return make<ScrollView>(window, container);
}

ScrollView::ScrollView() {
    setAnchorPoint({0.5f, 0.5f});
    ignoreAnchor(true);
    setTouchFlags(touch::kScrollWord);
    setContainer(nullptr);
}

bool ScrollView::init(Size window, Node* container) {
    setViewSize(window);
    setContainer(container);
    return FadingNode::init();
}

// ---- the container and what it holds

void ScrollView::setContainer(Node* container) {
    if (container && container == container_) return;
    if (container && container->getParent()) return logLine("the container of a scroll view has a parent");
    stopMoving();
    if (container_) FadingNode::removeChild(container_);
    container_ = container ? container : Node::create();
    if (!container) container_->setContentSize(getViewSize());
    container_->setAnchorPoint({});
    FadingNode::addChild(container_, container_->getZ(), container_->getTag());
}

Size ScrollView::getContentSize() const {
    return container_->getContentSize();
}

void ScrollView::setContentSize(Size size) {
    container_->setContentSize(size);
}

void ScrollView::addChild(Node* child, int z, int tag) {
    if (z < 0) {
        FadingNode::addChild(child, z, tag);
    } else {
        container_->addChild(child, z, tag);
    }
}

void ScrollView::removeChild(Node* child, bool cleanup) {
    if (child && child->getParent() == container_) {
        container_->removeChild(child, cleanup);
    } else {
        FadingNode::removeChild(child, cleanup);
    }
}

void ScrollView::removeAllChildren(bool cleanup) {
    container_->removeAllChildren(cleanup);
    auto children = getChildren();
    for (Node* child : *children) {
        if (child != container_) FadingNode::removeChild(child, cleanup);
    }
}

// ---- the offset

// Content that is smaller than the window lies at its top left.
Point ScrollView::getLowestOffset() const {
    Size window = getViewSize(), content = getContentSize();
    return {std::min(0.0f, window.width - content.width * container_->getScaleX()),
            window.height - content.height * container_->getScaleY()};
}

Point ScrollView::getHighestOffset() const {
    return {0, std::max(0.0f, getLowestOffset().y)};
}

Point ScrollView::limit(Point offset) const {
    Point low = getLowestOffset(), high = getHighestOffset();
    return {std::clamp(offset.x, low.x, high.x), std::clamp(offset.y, low.y, high.y)};
}

void ScrollView::setContentOffset(Point offset, bool animated) {
    stopMoving();
    if (animated) {
        from_ = getContentOffset();
        to_ = limit(offset);
        movedAt_ = clockMilliseconds();
        schedule(&ScrollView::travel);
        return;
    }
    Point before = getContentOffset();
    container_->setPosition(limit(offset));
    if (!dragging_) return;
    int64_t now = clockMilliseconds(), last = steps_.empty() ? now : steps_.back().to;
    std::erase_if(steps_, [=](const Step& step) { return step.to < now - kSpeedTime; });
    steps_.push_back({last, now, getContentOffset() - before});
}

void ScrollView::travel(float) {
    int64_t passed = clockMilliseconds() - movedAt_;
    bool arrived = passed < 0 || passed >= kTravelTime;  // somebody may set the clock back
    float part = arrived ? 1 : float(passed) / kTravelTime;
    container_->setPosition(limit(from_ + (to_ - from_) * part));
    if (arrived) unschedule(&ScrollView::travel);
}

void ScrollView::stopGliding() {
    speed_ = {};
    unschedule(&ScrollView::glide);
    if (auto* dispatcher = input().getDispatcher()) dispatcher->unhookEvents(this);
}

void ScrollView::stopMoving() {
    stopGliding();
    unschedule(&ScrollView::travel);
}

// ---- dragging and gliding

void ScrollView::setDragging(bool dragging) {
    if (dragging && !dragging_) {
        stopMoving();
        steps_.clear();
    }
    dragging_ = dragging;
}

void ScrollView::drag(Touch* touch) {
    setDragging(true);
    Point step = toNode(touch->getLocation()) - toNode(touch->getPreviousLocation());
    if (direction_ == Direction::none || direction_ == Direction::vertical) step.x = 0;
    if (direction_ == Direction::none || direction_ == Direction::horizontal) step.y = 0;
    setContentOffset(getContentOffset() + step);
}

// Of the oldest step only the part inside the time counts, or a flick would glide up to twice as far when
// frames are few.
void ScrollView::startGliding() {
    stopMoving();
    movedAt_ = clockMilliseconds();
    int64_t last = steps_.empty() ? 0 : steps_.back().to, since = last - kSpeedTime;
    if (last < movedAt_ - kSpeedTime) steps_.clear();  // the finger had come to rest
    Point way;
    for (const Step& step : steps_) {
        bool whole = step.from >= since;
        way = way + step.by * (whole ? 1 : float(step.to - since) / float(step.to - step.from));
    }
    speed_ = way * (1000.0f / kSpeedTime);
    schedule(&ScrollView::glide);
    // The press that stops it mostly falls on a button in a row.
    if (auto* dispatcher = input().getDispatcher()) dispatcher->hookEvents(this, touch::kPress);
}

void ScrollView::glide(float) {
    int64_t now = clockMilliseconds();
    int64_t passed = now - std::exchange(movedAt_, now);
    float sixtieths = float(std::max(passed, int64_t(0))) * 60 / 1000;
    float kept = std::pow(kKept, sixtieths);
    static const float kWay = -1 / (60 * std::log(kKept));  // that a speed of 1 has left
    Point wanted = getContentOffset() + speed_ * (kWay * (1 - kept));
    Point reached = limit(wanted);
    container_->setPosition(reached);
    speed_ = {reached.x == wanted.x ? speed_.x * kept : 0, reached.y == wanted.y ? speed_.y * kept : 0};
    if (speed_.length() < kSlowest) stopMoving();
}

uint32_t ScrollView::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) {
    if (event & touch::kPress && Rect({}, getViewSize()).contains(point)) stopGliding();
    if (event & touch::kSlide && touch) drag(touch);
    if (event & touch::kSlideEnd) {
        setDragging(false);
        startGliding();
    }
    if (event & touch::kLeave) setDragging(false);  // the system, or another finger, has taken it away
    return FadingNode::qmOnNativeTouchEvent(point, event, touch);
}

// ---- drawing

void ScrollView::visit() {
    if (!isVisible()) return;
    renderer().pushClip(getTransform()(Rect({}, getViewSize())));
    FadingNode::visit();
    renderer().popClip();
}

}  // namespace engine
