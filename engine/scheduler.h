// Lets time pass: timers, actions and per-frame updates, each in its own step of the frame.
#pragma once

#include "engine/action.h"
#include "engine/node.h"

namespace engine {

// Milliseconds since 1970. While a test drives the frames, it advances by exactly their time.
int64_t clockMilliseconds();

class Scheduler {
public:
    // One function of one object = one timer; scheduling it again only changes its interval. Objects that are
    // no nodes are held by their timers, run from launch on and know neither time scale nor stage.
    void schedule(Object* target, TimerMethod method, float interval = 0, int count = kForever,
                  float delay = -1, bool paused = false);
    template <class T, class C>
    requires std::derived_from<T, C> && std::derived_from<C, Object>
    void schedule(T* target, void (C::*method)(float), float interval = 0, int count = kForever,
                  float delay = -1, bool paused = false) {
        schedule(static_cast<Object*>(target), static_cast<TimerMethod>(method), interval, count, delay,
                 paused);
    }
    void unschedule(Object* target, TimerMethod method);
    template <class T, class C>
    requires std::derived_from<T, C> && std::derived_from<C, Object>
    void unschedule(T* target, void (C::*method)(float)) {
        unschedule(static_cast<Object*>(target), static_cast<TimerMethod>(method));
    }
    void unscheduleAll(Object* target);
    void scheduleUpdate(Node* node);
    void unscheduleUpdate(Node* node);

    void runAction(Node* node, Action* action);
    // On a node in no scene: advances whatever scene is shown, and holds the node until it ends.
    void runFreeAction(Node* node, Action* action);
    void stopAction(Action* action);
    void stopAction(Node* node, int tag);
    void stopAllActions(Node* node);
    Action* findAction(const Node* node, int tag) const;

    void pause(Node* node);
    void resume(Node* node);

    // One value for all nodes; values of 0 or less are ignored.
    float getTimeScale() const { return timeScale_; }
    void setTimeScale(float scale);

    // The director's. `stage` is the time that nodes get before scaling, `real` that of all other objects.
    void stepTimers(float real, float stage);
    void stepActions(float stage);
    void stepUpdates(float stage);
    void startNewActions();
    // The tree's: everything on this node starts again, stands still, or ends for good.
    void enter(Node* node);
    void leave(Node* node);
    void end(Node* node);
    // At the end of the program: stops every action and drops every timer.
    void endAll();

private:
    float timeScale_ = 1;
};

Scheduler& scheduler();

}  // namespace engine
