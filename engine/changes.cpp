// Scaling by factors, jumps, curves, and the percentage of a progress timer.
#include "engine/changes.h"

#include "engine/progress_timer.h"

namespace engine {

void property::Percentage::bind(Node* node) {
    side = dynamic_cast<ProgressTimer*>(node);
}

float property::Percentage::get() const {
    return side->getPercentage();
}

void property::Percentage::set(float value) const {
    side->setPercentage(value);
}

// ---- scale

bool ScaleBy::init(float seconds, Value factors) {
    factors_ = factors;
    return initWithDuration(seconds);
}

void ScaleBy::startWithTarget(Node* target) {
    ChangeBy::startWithTarget(target);
    change_ = {start_.x * (factors_.x - 1), start_.y * (factors_.y - 1)};
}

Action* ScaleBy::reverse() {
    if (factors_.x == 0 || factors_.y == 0) return nullptr;
    return create(getDuration(), {1 / factors_.x, 1 / factors_.y});
}

// ---- jumps

namespace {

Point hop(float height, int jumps, float t) {
    float jump = t * float(jumps), part = jump - std::floor(jump);
    return {0, height * 4 * part * (1 - part)};
}

}  // namespace

bool JumpTo::init(float seconds, Point end, float height, int jumps) {
    height_ = height;
    jumps_ = jumps;
    return MoveTo::init(seconds, end);
}

void JumpTo::update(float t) {
    property_.set(t == 1 ? end_ : start_ + difference_ * t + hop(height_, jumps_, t));
}

bool JumpBy::init(float seconds, Point change, float height, int jumps) {
    height_ = height;
    jumps_ = jumps;
    return MoveBy::init(seconds, change);
}

void JumpBy::update(float t) {
    apply(change_ * t + hop(height_, jumps_, t));
}

// ---- curves

Point Cubic::at(float t) const {
    float rest = 1 - t;
    return control1 * (3 * t * rest * rest) + control2 * (3 * t * t * rest) + end * (t * t * t);
}

bool CubicMoveTo::init(float seconds, const Cubic& path) {
    path_ = path;
    return MoveTo::init(seconds, path.end);
}

void CubicMoveTo::startWithTarget(Node* target) {
    MoveTo::startWithTarget(target);
    fromStart_ = {path_.control1 - start_, path_.control2 - start_, difference_};
}

void CubicMoveTo::update(float t) {
    property_.set(t == 1 ? end_ : start_ + fromStart_.at(t));
}

bool CubicMoveBy::init(float seconds, const Cubic& path) {
    path_ = path;
    return MoveBy::init(seconds, path.end);
}

Action* CubicMoveBy::reverse() {
    return create(getDuration(), {path_.control2 - path_.end, path_.control1 - path_.end, path_.end * -1});
}

}  // namespace engine
