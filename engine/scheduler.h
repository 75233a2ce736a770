// Lets time pass: timers, actions and per-frame updates, each in its own step of the frame.
#pragma once

#include <list>
#include <memory>
#include <vector>

#include "engine/action.h"
#include "engine/node.h"

namespace engine {

// Milliseconds since 1970.
int64_t clockMilliseconds();
// For whoever drives the frames himself, as tests do: from now on the clock moves by these seconds only,
// until the scheduler has ended everything.
void advanceClock(double seconds);

class Scheduler {
public:
    // One function of one object = one timer; scheduling it again only changes its interval. Interval 0 =
    // every frame. Without a delay (below 0) the first call comes after one interval. Objects that are no
    // nodes are held by their timers, run from launch on and know neither time scale nor stage.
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
    // The action is only compared: it may have ended and gone.
    void stopAction(Node* node, const Action* action);
    void stopAction(Node* node, int tag);
    void stopAllActions(Node* node);
    Action* findAction(const Node* node, int tag) const;

    // All actions and timers of one object. A node stays paused on and off the stage, and so does what is
    // started on it meanwhile.
    void pause(Object* target);
    void resume(Object* target);

    // One value for all nodes; values of 0 or less are ignored.
    float getTimeScale() const { return timeScale_; }
    void setTimeScale(float scale);

    // The director's. `stage` is the time that nodes get before scaling, `real` that of all other objects.
    void stepTimers(float real, float stage);
    void stepActions(float stage);
    void stepUpdates(float stage);
    void startNewActions();
    // The tree's: the node came on stage or left it; everything on it ends for good.
    void stageChanged(Node* node);
    void end(Node* node);
    // At the end of the program: stops every action and drops every timer.
    void endAll();

private:
    friend struct NodeTime;
    struct Part;
    struct Timer;
    struct RunningAction;
    using Parts = std::vector<std::shared_ptr<Part>>;

    // The parts that get time in one step of the frame, in the order in which they were first started. What
    // stands still is not among them and costs nothing.
    struct Line {
        void settle();
        void pass(float real, float stage);

        Parts parts, arrivals;
        bool someLeft = false;
        bool startsLate = false;  // what comes now gets its first step after it was drawn
    };

    bool mayStart(Object* target) const;
    void schedule(Line& line, Object* target, TimerMethod method, float interval, int count, float delay,
                  bool paused);
    void run(Node* node, Action* action, bool free);
    void setPaused(Object* target, bool paused);
    Timer* findTimer(const Line& line, Object* target, TimerMethod method);

    NodeTime& makeTime(Node* node);
    Parts* partsOf(Object* target);
    void add(const std::shared_ptr<Part>& part);
    static void refresh(const std::shared_ptr<Part>& part);
    static void finish(Part& part);
    template <class Which>
    void drop(Object* target, Which which);

    Line timers_, actions_, updates_;
    Parts objectTimers_;  // of all objects that are no nodes
    std::list<NodeTime> nodeTimes_;
    float timeScale_ = 1;
    bool ending_ = false;
};

Scheduler& scheduler();

}  // namespace engine
