// Three lines of parts that get time (timers, actions, per-frame updates), each in its own step of the frame.
#include "engine/scheduler.h"

#include <algorithm>
#include <chrono>
#include <optional>

#include "foundation/log.h"

namespace engine {

// ---- the clock

namespace {

std::optional<double> drivenClock;  // milliseconds

double systemClock() {
    using namespace std::chrono;
    return double(duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count());
}

}  // namespace

int64_t clockMilliseconds() {
    return std::llround(drivenClock.value_or(systemClock()));
}

void advanceClock(double seconds) {
    drivenClock = drivenClock.value_or(systemClock()) + seconds * 1000;
}

// ---- parts

// Something that gets time on behalf of one object.
struct Scheduler::Part {
    Part(Line& line, Object* target) : line(line), target(target), node(target->asNode()) {}
    virtual ~Part() = default;
    virtual void pass(float seconds) = 0;
    // Lets go of all that it holds.
    virtual void end() = 0;

    Line& line;
    Object* const target;
    Node* const node;  // the target again, or null
    const uint64_t number = ++lastNumber;
    bool paused = false;
    bool offStageToo = false;
    bool running = false;
    bool listed = false;  // the line knows it; one that stands still stays there until the line settles
    bool fresh = false;   // no time passes for it in the first frame in which it takes part
    bool late = false;    // it was drawn before its first step, so it gets the time of that frame afterwards

    inline static uint64_t lastNumber = 0;
};

// All that gets time on one node: from the first action, timer or pause to the node's cleanup.
struct NodeTime {
    Node* node;
    Scheduler::Parts parts = {};
    bool paused = false;
    std::list<NodeTime>::iterator place = {};
};

struct Scheduler::Timer : Part {
    Timer(Line& line, Object* target, TimerMethod method) : Part(line, target), method(method) {
        if (!node) held = target;
    }

    void pass(float seconds) override {
        sinceCall += seconds;
        waited += seconds;
        float due = delay >= 0 ? delay : interval;
        if (!hasPassed(waited, due)) return;

        waited = std::min<double>(waited - due, interval);
        delay = -1;
        float dt = float(sinceCall);
        sinceCall = 0;
        Held<Object> heldInCall = target;
        // It ends before its last call, which may schedule it anew.
        if (calls != kForever && --calls == 0) {
            scheduler().drop(target, [this](const Part& part) { return &part == this; });
        }
        (heldInCall.get()->*method)(dt);
    }
    void end() override { held = nullptr; }

    const TimerMethod method;
    float interval = 0, delay = -1;
    int calls = kForever;
    double waited = 0, sinceCall = 0;
    Held<Object> held;  // none for a node
};

struct Scheduler::RunningAction : Part {
    RunningAction(Line& line, Node* node, Action* action) : Part(line, node), action(action) {}

    void pass(float seconds) override {
        Held<Action> heldInStep = action;
        Held<Node> nodeInStep = node;
        heldInStep->step(seconds);
        if (!action || !action->isDone()) return;
        scheduler().drop(node, [this](const Part& part) { return &part == this; });
    }
    void end() override {
        Held<Node> freed = std::move(heldNode);
        if (Held<Action> ended = std::move(action)) ended->stop();
    }

    Held<Action> action;  // none when it has ended
    Held<Node> heldNode;  // only a free one
};

Scheduler& scheduler() {
    static Scheduler& instance = *new Scheduler;
    return instance;
}

// ---- the frame

// Takes in what has come and lets go of what has ended or stands still.
void Scheduler::Line::settle() {
    if (arrivals.empty() && !someLeft) return;
    someLeft = false;
    std::move(arrivals.begin(), arrivals.end(), std::back_inserter(parts));
    arrivals.clear();
    std::erase_if(parts, [](const auto& part) { return !(part->listed = part->running); });
    auto isOlder = [](const auto& a, const auto& b) { return a->number < b->number; };
    if (!std::is_sorted(parts.begin(), parts.end(), isOlder)) std::sort(parts.begin(), parts.end(), isOlder);
}

void Scheduler::Line::pass(float real, float stage) {
    settle();
    for (const auto& part : parts) {
        bool first = part->running && std::exchange(part->fresh, false);
        if (first) part->pass(0);
        if (part->running && (!first || part->late)) part->pass(part->node ? stage : real);
    }
}

void Scheduler::stepTimers(float real, float stage) {
    timers_.pass(real, stage * timeScale_);
}

void Scheduler::stepActions(float stage) {
    actions_.pass(0, stage * timeScale_);
}

void Scheduler::stepUpdates(float stage) {
    updates_.pass(0, stage * timeScale_);
}

void Scheduler::startNewActions() {
    if (actions_.arrivals.empty()) return;
    actions_.settle();
    actions_.startsLate = true;
    for (const auto& part : actions_.parts) {
        if (part->running && std::exchange(part->fresh, false)) part->pass(0);
    }
    actions_.startsLate = false;
}

void Scheduler::setTimeScale(float scale) {
    if (scale > 0) timeScale_ = scale;
}

// ---- what belongs to an object

bool Scheduler::mayStart(Object* target) const {
    return target && !target->isDying() && !ending_;
}

NodeTime& Scheduler::makeTime(Node* node) {
    if (!node->time_) {
        node->time_ = &nodeTimes_.emplace_back(NodeTime{node});
        node->time_->place = std::prev(nodeTimes_.end());
    }
    return *node->time_;
}

Scheduler::Parts* Scheduler::partsOf(Object* target) {
    Node* node = target ? target->asNode() : nullptr;
    if (!node) return &objectTimers_;
    return node->time_ ? &node->time_->parts : nullptr;
}

void Scheduler::add(const std::shared_ptr<Part>& part) {
    if (part->node) part->paused |= makeTime(part->node).paused;
    partsOf(part->target)->push_back(part);
    refresh(part);
}

// It runs or stands still, as its pauses and its node's place say.
void Scheduler::refresh(const std::shared_ptr<Part>& part) {
    bool runs = !part->paused && (!part->node || part->offStageToo || part->node->isOnStage());
    if (runs == part->running) return;
    part->running = runs;
    if (!runs) {
        part->line.someLeft = true;
    } else if (!part->listed) {
        part->listed = part->fresh = true;
        part->late = part->line.startsLate;
        part->line.arrivals.push_back(part);
    }
}

void Scheduler::finish(Part& part) {
    part.running = false;
    part.line.someLeft = true;
    part.end();
}

// Ends some parts of an object for good.
template <class Which>
void Scheduler::drop(Object* target, Which which) {
    Parts* parts = partsOf(target);
    if (!parts) return;
    Held<Object> held = target;
    Parts dropped;
    std::erase_if(*parts, [&](const auto& part) {
        if (part->target != target || !which(*part)) return false;
        dropped.push_back(part);
        return true;
    });
    for (const auto& part : dropped) {
        finish(*part);
    }
}

void Scheduler::stageChanged(Node* node) {
    for (const auto& part : node->time_->parts) {
        refresh(part);
    }
}

void Scheduler::end(Node* node) {
    NodeTime* time = std::exchange(node->time_, nullptr);
    if (!time) return;
    Held<Node> held = node;
    Parts parts = std::move(time->parts);
    nodeTimes_.erase(time->place);
    for (const auto& part : parts) {
        finish(*part);
    }
}

void Scheduler::endAll() {
    ending_ = true;
    while (!nodeTimes_.empty()) {
        end(nodeTimes_.front().node);
    }
    for (const auto& part : std::exchange(objectTimers_, {})) {
        finish(*part);
    }
    ending_ = false;
    timeScale_ = 1;
    drivenClock.reset();
}

void Scheduler::setPaused(Object* target, bool paused) {
    if (!mayStart(target)) return;
    if (Node* node = target->asNode()) makeTime(node).paused = paused;
    for (const auto& part : *partsOf(target)) {
        if (part->target != target) continue;
        part->paused = paused;
        refresh(part);
    }
}

void Scheduler::pause(Object* target) {
    setPaused(target, true);
}

void Scheduler::resume(Object* target) {
    setPaused(target, false);
}

// ---- timers and updates

void Scheduler::schedule(Line& line, Object* target, TimerMethod method, float interval, int count,
                         float delay, bool paused) {
    if (!mayStart(target) || !method || count <= 0) return;
    interval = std::max(0.0f, interval);
    if (Timer* timer = findTimer(line, target, method)) {
        timer->interval = interval;
        return;
    }
    auto timer = std::make_shared<Timer>(line, target, method);
    timer->interval = interval;
    timer->calls = count;
    timer->delay = delay;
    timer->paused = paused;
    add(timer);
}

Scheduler::Timer* Scheduler::findTimer(const Line& line, Object* target, TimerMethod method) {
    const Parts* parts = partsOf(target);
    if (!parts) return nullptr;
    for (const auto& part : *parts) {
        if (part->target != target || &part->line != &line) continue;
        auto* timer = static_cast<Timer*>(part.get());
        if (timer->method == method) return timer;
    }
    return nullptr;
}

void Scheduler::schedule(Object* target, TimerMethod method, float interval, int count, float delay,
                         bool paused) {
    schedule(timers_, target, method, interval, count, delay, paused);
}

void Scheduler::unschedule(Object* target, TimerMethod method) {
    const Timer* timer = findTimer(timers_, target, method);
    if (timer) drop(target, [=](const Part& part) { return &part == timer; });
}

void Scheduler::unscheduleAll(Object* target) {
    drop(target, [this](const Part& part) { return &part.line != &actions_; });
}

void Scheduler::scheduleUpdate(Node* node) {
    schedule(updates_, node, &Object::update, 0, kForever, -1, false);
}

void Scheduler::unscheduleUpdate(Node* node) {
    drop(node, [this](const Part& part) { return &part.line == &updates_; });
}

// ---- actions

void Scheduler::run(Node* node, Action* action, bool free) {
    if (!mayStart(node)) return;
    if (!action || action->getTarget()) {
        return logLine("runAction: %s", action ? "the action runs already" : "no action");
    }
    auto part = std::make_shared<RunningAction>(actions_, node, action);
    part->offStageToo = free;
    if (free) part->heldNode = node;
    add(part);
    action->startWithTarget(node);
}

void Scheduler::runAction(Node* node, Action* action) {
    run(node, action, false);
}

void Scheduler::runFreeAction(Node* node, Action* action) {
    run(node, action, true);
}

void Scheduler::stopAction(Node* node, const Action* action) {
    drop(node, [=, this](const Part& part) {
        return &part.line == &actions_ && static_cast<const RunningAction&>(part).action.get() == action;
    });
}

void Scheduler::stopAction(Node* node, int tag) {
    stopAction(node, findAction(node, tag));
}

void Scheduler::stopAllActions(Node* node) {
    drop(node, [this](const Part& part) { return &part.line == &actions_; });
}

Action* Scheduler::findAction(const Node* node, int tag) const {
    if (!node || !node->time_) return nullptr;
    for (const auto& part : node->time_->parts) {
        if (&part->line != &actions_) continue;
        Action* action = static_cast<const RunningAction&>(*part).action;
        if (action->getTag() == tag) return action;
    }
    return nullptr;
}

}  // namespace engine
