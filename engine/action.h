// What all actions share: a step a frame on one node, and the virtual operations that composites drive them
// by. Overrides of startWithTarget, step and stop call the base.
#pragma once

#include "engine/node.h"

namespace engine {

class Action : public Object {
public:
    bool init() { return true; }

    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    // Null unless it runs.
    Node* getTarget() const { return target_; }
    // 0 for what happens at once, infinite for what never ends.
    virtual float getDuration() const = 0;

    virtual void startWithTarget(Node* target);
    // Passes time on; ends in update(t).
    virtual void step(float dt) = 0;
    // t from 0 to 1; the last call has exactly 1.
    void update(float t) override = 0;
    // Called at every end: done, stopped early, cleanup, the node's destruction, the end of the program. To
    // end an action there is Node::stopAction().
    virtual void stop();
    virtual bool isDone() const = 0;
    // What the last step did not need of its time; the next one in a sequence gets it.
    float getSpareTime() const { return spareTime_; }

    // Both autoreleased, unstarted, or null where there is none. A copy keeps the tag.
    virtual Action* reverse() { return nullptr; }
    Action* copy();
    virtual bool isEqual(const Action* other) const { return this == other; }

protected:
    virtual Action* makeCopy() { return nullptr; }
    void setSpareTime(float seconds) { spareTime_ = seconds; }
    // Changes with every start and stop: whoever calls out in the middle of his work sees by it whether he
    // may go on.
    int getRun() const { return run_; }

private:
    Node* target_ = nullptr;
    int tag_ = kNoTag, run_ = 0;
    float spareTime_ = 0;
};

// Its work is one update when it is reached.
class InstantAction : public Action {
public:
    float getDuration() const override { return 0; }
    void startWithTarget(Node* target) override;
    void step(float dt) override;
    bool isDone() const override { return done_; }
    // What happens at once happens the same way backwards, unless it has an opposite.
    Action* reverse() override { return copy(); }

private:
    bool done_ = false;
};

class TimedAction : public Action {
public:
    virtual bool initWithDuration(float seconds);
    float getDuration() const override { return duration_; }
    virtual void setDuration(float seconds) { duration_ = seconds; }
    void restart();

    void startWithTarget(Node* target) override;
    void step(float dt) override;
    bool isDone() const override;

private:
    float duration_ = 0;
    double elapsed_ = 0;
    bool stepped_ = false;
};

// Sums of frame times miss a round number by their rounding errors: without some tolerance a wait of 0.3 s
// would need four frames of 0.1 s.
inline bool hasPassed(double elapsed, float length) {
    return !(elapsed < length * (1 - 1e-6));  // not-a-number counts as no length
}

}  // namespace engine
