// The ready-made actions. They change a node through its virtual setters and read their start values when
// they begin.
#pragma once

#include <functional>

#include "engine/changes.h"
#include "engine/composites.h"

namespace engine {

// ---- at once

class Show : public InstantAction {
public:
    static Show* create() { return make<Show>(); }
    void update(float) override { getTarget()->setVisible(true); }
    Action* reverse() override;

protected:
    Action* makeCopy() override { return create(); }
};

class Hide : public InstantAction {
public:
    static Hide* create() { return make<Hide>(); }
    void update(float) override { getTarget()->setVisible(false); }
    Action* reverse() override { return Show::create(); }

protected:
    Action* makeCopy() override { return create(); }
};

class Place : public InstantAction {
public:
    static Place* create(Point position) { return make<Place>(position); }
    bool init(Point position) {
        position_ = position;
        return true;
    }
    void update(float) override { getTarget()->setPosition(position_); }

protected:
    Action* makeCopy() override { return create(position_); }

private:
    Point position_;
};

// Removes the node with cleanup: steps behind this one on the same node never run.
class Remove : public InstantAction {
public:
    static Remove* create() { return make<Remove>(); }
    void update(float) override { getTarget()->removeFromParent(); }

protected:
    Action* makeCopy() override { return create(); }
};

// Calls back with nothing, with the node, or with the node and a data pointer.
class Call : public InstantAction {
public:
    using Function = std::function<void(Node*)>;

    template <class T, class C, class... Args>
    static Call* create(T* target, void (C::*method)(Args...)) {
        return create(Callback<Args...>(target, method));
    }
    template <class T, class C>
    static Call* create(T* target, void (C::*method)(Node*, void*), void* data) {
        return create(Callback<Node*, void*>(target, method), data);
    }
    static Call* create(const Callback<>& call);
    static Call* create(const Callback<Node*>& call);
    static Call* create(const Callback<Node*, void*>& call, void* data);
    bool init(Function call);
    void update(float) override { call_(getTarget()); }

protected:
    Action* makeCopy() override { return make<Call>(call_); }

private:
    Function call_;
};

// ---- in time

// A wait of 0 s or less still lets one frame be drawn before what follows: the shortest effects rely on it.
class Delay : public TimedAction {
public:
    static Delay* create(float seconds) { return make<Delay>(seconds); }
    bool init(float seconds) { return initWithDuration(seconds); }

    void startWithTarget(Node* target) override;
    void step(float dt) override;
    void update(float) override {}
    bool isDone() const override;
    Action* reverse() override { return copy(); }

protected:
    Action* makeCopy() override { return create(getDuration()); }

private:
    int steps_ = 0;
};

// Shows the node; then only its drawing blinks, n times, and it is drawn at the end and after a stop.
class Blink : public TimedAction {
public:
    static Blink* create(float seconds, int times) { return make<Blink>(seconds, times); }
    bool init(float seconds, int times);

    void startWithTarget(Node* target) override;
    void update(float t) override;
    void stop() override;
    Action* reverse() override { return copy(); }

protected:
    Action* makeCopy() override { return create(getDuration(), times_); }

private:
    int times_ = 0;
    bool shown_ = false;
};

// Lets only the eye follow slowly when a node is shown or hidden: for fingers and for the game it is there or
// gone at once. Nothing happens when it was so already.
class Dissolve : public TimedAction {
public:
    static void show(Node& node, bool visible, float seconds);
    static void during(const std::function<void()>& change, Node& node, float seconds);
    bool init(float seconds, int from);

    void startWithTarget(Node* target) override;
    void update(float t) override;
    void stop() override;

private:
    int from_ = 0;
};

}  // namespace engine
