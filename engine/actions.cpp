// Calls, waits and blinking.
#include "engine/actions.h"

namespace engine {

// Holds actions that call back, wait, blink and fade. The Call::create() variants wrap their
// callback into one function that takes the node. Blink and Dissolve write the node's drawnShare_
// in each update, and their stop() resets it before the base clears the target, which would be
// null afterwards.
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
    // Without a duration the first step sends 0 and the second sends 1 and ends it, so even an
    // empty wait lasts until the next frame.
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
    // Once per start, so that a node hidden by others later on stays hidden.
    if (!std::exchange(shown_, true)) node->setVisible(true);
    float blink = t * float(times_);
    // The second half of each blink is hidden: with 2 blinks that is t from 0.25 to 0.5 and from
    // 0.75 on. At 1 the node shows again.
    node->drawnShare_ = t < 1 && blink - std::floor(blink) >= 0.5f ? 0 : Node::kAsVisible;
}

void Blink::stop() {
    getTarget()->drawnShare_ = Node::kAsVisible;
    TimedAction::stop();
}

// ---- fading away

void Dissolve::show(Node& node, bool visible, float seconds) {
    if (node.isVisible() != visible) during([&] { node.setVisible(visible); }, node, seconds);
}

void Dissolve::during(const std::function<void()>& change, Node& node, float seconds) {
    constexpr int kDissolveTag = 0x0d155017;
    const bool wasVisible = node.isVisible();
    // Read before the change and before an older fade is stopped, as that resets it. The new fade
    // thus goes on from what is on the screen.
    const int share = node.getDrawnShare();
    change();
    if (node.isVisible() == wasVisible || !node.isOnStage()) return;
    node.stopActionByTag(kDissolveTag);
    node.runAction(make<Dissolve>(seconds, share))->setTag(kDissolveTag);
}

bool Dissolve::init(float seconds, int from) {
    from_ = from;
    return initWithDuration(seconds);
}

void Dissolve::startWithTarget(Node* target) {
    TimedAction::startWithTarget(target);
    // Sets the starting share at once, without waiting for the first step.
    update(0);
}

void Dissolve::update(float t) {
    Node* node = getTarget();
    const bool comes = node->isVisible();
    // Halfway, a node coming from 0 has 0.75 of its way behind it and one leaving from 255 has
    // 0.25: both are drawn with 191.
    const float part = comes ? t * (2 - t) : t * t;  // more there than not
    node->drawnShare_ = int16_t(std::lround(float(from_) + float((comes ? 255 : 0) - from_) * part));
}

void Dissolve::stop() {
    getTarget()->drawnShare_ = Node::kAsVisible;
    TimedAction::stop();
}

}  // namespace engine
