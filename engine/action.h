// What all actions share: a step a frame on one node, and the virtual operations that composites drive them
// by.
#pragma once

#include "engine/node.h"

namespace engine {

class Action : public Object {
public:
    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    // Null unless it runs.
    Node* getTarget() const { return target_; }

    virtual void startWithTarget(Node* target) { target_ = target; }
    // Passes time on; ends in update(t).
    virtual void step(float dt) = 0;
    // t from 0 to 1; the last call has exactly 1.
    void update(float t) override = 0;
    // At every end: done, stopped early, cleanup, the node's destruction, the end of the program.
    virtual void stop() { target_ = nullptr; }
    virtual bool isDone() const = 0;

    // Both autoreleased, unstarted, or null where there is none. A copy keeps the tag.
    virtual Action* reverse() { return nullptr; }
    virtual Action* copy() { return nullptr; }
    virtual bool isEqual(const Action* other) const { return this == other; }

private:
    Node* target_ = nullptr;
    int tag_ = kNoTag;
};

// Its work is one update when it is reached.
class InstantAction : public Action {
public:
    void startWithTarget(Node* target) override;
    void step(float dt) override;
    void stop() override;
    bool isDone() const override { return done_; }

private:
    bool done_ = false;
};

class TimedAction : public Action {
public:
    virtual bool initWithDuration(float seconds);
    float getDuration() const { return duration_; }
    void setDuration(float seconds) { duration_ = seconds; }
    float getElapsed() const { return elapsed_; }
    void restart();

    void startWithTarget(Node* target) override;
    void step(float dt) override;
    bool isDone() const override;

private:
    float duration_ = 0, elapsed_ = 0;
    bool firstStep_ = true;
};

}  // namespace engine
