// Sequences, groups, repetition and easing. They drive their steps through the virtual operations only, and
// after every call to one of them look whether it has ended the whole.
#include "engine/composites.h"

#include <limits>
#include <numbers>

#include "foundation/log.h"

namespace engine {

namespace {

using Actions = std::vector<Action*>;
constexpr float kEndless = std::numeric_limits<float>::infinity();

float lengthOf(const Action* action) {
    return std::max(0.0f, action->getDuration());
}

std::vector<Held<Action>> hold(const Actions& actions) {
    std::vector<Held<Action>> held(actions.begin(), actions.end());
    std::erase(held, nullptr);
    return held;
}

Actions copy(const std::vector<Held<Action>>& actions) {
    Actions copies;
    for (const Held<Action>& action : actions) {
        copies.push_back(action->copy());
    }
    return copies;
}

// An action that runs already, here or elsewhere, is left out: it can't serve two.
bool begin(Action* action, Node* target) {
    if (action->getTarget()) {
        logLine("an action that runs already can't be a part of another");
        return false;
    }
    action->startWithTarget(target);
    return true;
}

// False when one of them has no backward action.
bool reverse(const std::vector<Held<Action>>& actions, Actions& reversed) {
    for (auto action = actions.rbegin(); action != actions.rend(); ++action) {
        reversed.push_back((*action)->reverse());
        if (!reversed.back()) return false;
    }
    return true;
}

}  // namespace

// ---- one after the other

bool Sequence::init(const Actions& steps, int passes) {
    steps_ = hold(steps);
    passes_ = std::max(0, passes);
    float length = 0;
    for (size_t i = 0; i < steps_.size(); ++i) {
        length += lengthOf(steps_[i]);
        if (lengthOf(steps_[i]) > 0) lastTimed_ = i;
    }
    if (passes_ > 1) lastTimed_ += steps_.size() * size_t(passes_ - 1);
    return initWithDuration(passes_ > 0 ? length * float(passes_) : 0);
}

void Sequence::startWithTarget(Node* target) {
    TimedAction::startWithTarget(target);
    next_ = 0;
    passed_ = 0;
    done_ = false;
    beginNext();
}

void Sequence::beginNext() {
    while (next_ < steps_.size() * size_t(passes_)) {
        current_ = steps_[next_++ % steps_.size()];
        if (begin(current_, getTarget())) return;
        current_ = nullptr;
    }
}

void Sequence::endCurrent() {
    const int run = getRun();
    passed_ += lengthOf(current_);
    std::exchange(current_, nullptr)->stop();
    if (run == getRun()) beginNext();
}

void Sequence::step(float dt) {
    const int run = getRun();
    while (current_) {
        current_->step(dt);
        if (run != getRun() || !current_->isDone()) return;
        dt = current_->getSpareTime();
        endCurrent();
        if (run != getRun()) return;
    }
    done_ = true;
    setSpareTime(dt);
}

// Only easings set a sequence to a place. What they overshoot belongs to the last step that has a length; all
// behind it waits for the very end.
void Sequence::update(float t) {
    const int run = getRun();
    while (current_) {
        const double length = lengthOf(current_), place = t * getDuration() - passed_;
        const bool isLast = next_ > lastTimed_;
        if (t != 1 && (isLast || place < length)) {
            if (length > 0) current_->update(float(place / length));
            return;
        }
        current_->update(1);
        if (run != getRun()) return;
        endCurrent();
        if (run != getRun()) return;
    }
}

void Sequence::stop() {
    if (Action* current = std::exchange(current_, nullptr)) current->stop();
    TimedAction::stop();
}

Action* Sequence::reverse() {
    Actions steps;
    return engine::reverse(steps_, steps) ? make<Sequence>(steps, passes_) : nullptr;
}

Action* Sequence::makeCopy() {
    return make<Sequence>(engine::copy(steps_), passes_);
}

// ---- side by side

bool Group::init(const Actions& members) {
    members_ = hold(members);
    float length = 0;
    for (const Held<Action>& member : members_) {
        length = std::max(length, lengthOf(member));
    }
    return initWithDuration(length);
}

void Group::startWithTarget(Node* target) {
    TimedAction::startWithTarget(target);
    done_ = false;
    const int run = getRun();
    for (const Held<Action>& member : members_) {
        running_.push_back(member);
        if (!begin(member, target)) running_.pop_back();
        if (run != getRun()) return;
    }
}

void Group::endMember(size_t index) {
    Action* member = running_[index];
    running_.erase(running_.begin() + ptrdiff_t(index));
    member->stop();
}

void Group::step(float dt) {
    const int run = getRun();
    float spare = dt;
    for (size_t i = 0; i < running_.size();) {
        running_[i]->step(dt);
        if (run != getRun()) return;
        if (!running_[i]->isDone()) {
            ++i;
            continue;
        }
        spare = std::min(spare, running_[i]->getSpareTime());
        endMember(i);
        if (run != getRun()) return;
    }
    done_ = running_.empty();
    setSpareTime(spare);
}

// Only easings set a group to a place. What they overshoot belongs to the longest.
void Group::update(float t) {
    const int run = getRun();
    const float place = t * getDuration();
    for (size_t i = 0; i < running_.size();) {
        const float length = lengthOf(running_[i]);
        const bool ends = t == 1 || (length < getDuration() && place >= length);
        running_[i]->update(ends ? 1 : length > 0 ? place / length : 0);
        if (run != getRun()) return;
        if (!ends) {
            ++i;
            continue;
        }
        endMember(i);
        if (run != getRun()) return;
    }
}

void Group::stop() {
    while (!running_.empty()) {
        endMember(0);
    }
    TimedAction::stop();
}

Action* Group::reverse() {
    Actions members;
    return engine::reverse(members_, members) ? create(members) : nullptr;
}

Action* Group::makeCopy() {
    return create(engine::copy(members_));
}

// ---- again and again

bool RepeatForever::init(Action* pass) {
    pass_ = pass;
    return pass != nullptr;
}

float RepeatForever::getDuration() const {
    return kEndless;
}

void RepeatForever::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    beginPass();
}

void RepeatForever::beginPass() {
    passRuns_ = true;
    if (!begin(pass_, getTarget())) passRuns_ = false;
}

void RepeatForever::endPass() {
    if (std::exchange(passRuns_, false)) pass_->stop();
}

void RepeatForever::step(float dt) {
    const int run = getRun();
    for (bool tookTime = true; tookTime && passRuns_;) {
        pass_->step(dt);
        if (run != getRun() || !pass_->isDone()) return;
        tookTime = pass_->getSpareTime() < dt;
        dt = pass_->getSpareTime();
        endPass();
        if (run != getRun()) return;
        beginPass();
        if (run != getRun()) return;
    }
}

void RepeatForever::stop() {
    endPass();
    Action::stop();
}

Action* RepeatForever::reverse() {
    return create(pass_->reverse());
}

Action* RepeatForever::makeCopy() {
    return create(pass_->copy());
}

// ---- easing

float Ease::power(float t, float rate) {
    return std::pow(t, rate);
}

float Ease::sine(float t, float) {
    return 1 - std::cos(t * std::numbers::pi_v<float> / 2);
}

float Ease::back(float t, float) {
    return t * t * (2.7f * t - 1.7f);
}

bool Ease::init(TimedAction* action, Curve curve, Side side, float rate) {
    if (!action) return false;
    if (action->getDuration() == kEndless) {
        logLine("an endless action can't be eased");
        return false;
    }
    inner_ = action;
    curve_ = curve;
    side_ = side;
    rate_ = rate;
    return initWithDuration(action->getDuration());
}

void Ease::startWithTarget(Node* target) {
    TimedAction::startWithTarget(target);
    innerRuns_ = true;
    if (!begin(inner_, target)) innerRuns_ = false;
}

// The ends stay as they are, and so does what an outer easing overshoots.
float Ease::ease(float t) const {
    if (t <= 0 || t >= 1) return t;
    if (side_ == Side::In) return curve_(t, rate_);
    if (side_ == Side::Out) return 1 - curve_(1 - t, rate_);
    return t <= 0.5f ? curve_(2 * t, rate_) / 2 : 1 - curve_(2 - 2 * t, rate_) / 2;
}

void Ease::stop() {
    if (std::exchange(innerRuns_, false)) inner_->stop();
    TimedAction::stop();
}

Ease* Ease::around(Action* inner, Side side) const {
    Ease* ease = make<Ease>(dynamic_cast<TimedAction*>(inner), curve_, side, rate_);
    if (ease) ease->setDuration(getDuration());
    return ease;
}

Action* Ease::reverse() {
    const Side side = side_ == Side::In ? Side::Out : side_ == Side::Out ? Side::In : Side::Both;
    return around(inner_->reverse(), side);
}

Action* Ease::makeCopy() {
    return around(inner_->copy(), side_);
}

}  // namespace engine
