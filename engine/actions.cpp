// Calls, waits and blinking.
#include "engine/actions.h"

namespace engine {

Action* Show::reverse() {
    return Hide::create();
}

// ---- calls

Call* Call::create(const Callback<>& call) {
    return make<Call>([call](Node*) { call(); });
}

Call* Call::create(const Callback<Node*>& call) {
    return make<Call>([call](Node* node) { call(node); });
}

Call* Call::create(const Callback<Node*, void*>& call, void* data) {
    return make<Call>([call, data](Node* node) { call(node, data); });
}

bool Call::init(Function call) {
    call_ = std::move(call);
    return true;
}

// ---- waits

void Delay::startWithTarget(Node* target) {
    TimedAction::startWithTarget(target);
    steps_ = 0;
}

// The one frame uses up its time.
void Delay::step(float dt) {
    if (getDuration() > 0) return TimedAction::step(dt);
    ++steps_;
    update(steps_ > 1 ? 1 : 0);
}

bool Delay::isDone() const {
    return getDuration() > 0 ? TimedAction::isDone() : steps_ > 1;
}

// ---- blinking

bool Blink::init(float seconds, int times) {
    times_ = times;
    return initWithDuration(seconds);
}

void Blink::startWithTarget(Node* target) {
    TimedAction::startWithTarget(target);
    shown_ = false;
}

void Blink::update(float t) {
    Node* node = getTarget();
    if (!std::exchange(shown_, true)) node->setVisible(true);
    float blink = t * float(times_);
    node->blinkedOff_ = t < 1 && blink - std::floor(blink) >= 0.5f;
}

void Blink::stop() {
    getTarget()->blinkedOff_ = false;
    TimedAction::stop();
}

}  // namespace engine
