// The bases of all actions.
#include "engine/action.h"

#include <algorithm>

namespace engine {

void Action::startWithTarget(Node* target) {
    target_ = target;
    spareTime_ = 0;
    ++run_;
}

void Action::stop() {
    target_ = nullptr;
    ++run_;
}

Action* Action::copy() {
    Action* copy = makeCopy();
    if (copy) copy->tag_ = tag_;
    return copy;
}

void InstantAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    done_ = false;
}

// Nothing is touched after the update: it may have stopped this action and started it anew.
void InstantAction::step(float dt) {
    done_ = true;
    setSpareTime(dt);
    update(1);
}

bool TimedAction::initWithDuration(float seconds) {
    duration_ = seconds;
    return true;
}

void TimedAction::restart() {
    elapsed_ = 0;
    stepped_ = false;
}

void TimedAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    restart();
}

// Whether it is done may be up to a subclass, which waits for something: t still ends at 1.
void TimedAction::step(float dt) {
    stepped_ = true;
    elapsed_ += dt;
    bool over = hasPassed(elapsed_, duration_);
    setSpareTime(over ? std::clamp(float(elapsed_ - std::max(0.0f, duration_)), 0.0f, dt) : 0);
    update(over ? 1 : float(elapsed_ / duration_));
}

bool TimedAction::isDone() const {
    return stepped_ && hasPassed(elapsed_, duration_);
}

}  // namespace engine
