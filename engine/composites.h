// Actions made of others: one after the other, side by side, again and again, and with an easing. They hold
// what they are given and never copy it; nothing given (null) is left out. They last as long as their parts
// do; only an easing can be given another duration.
#pragma once

#include <vector>

#include "engine/action.h"

namespace engine {

// Every step runs once, in order, and begins when the one before it ends, with the time that was left.
class Sequence : public TimedAction {
public:
    template <std::derived_from<Action>... A>
    static Sequence* create(A*... steps) {
        return create(std::vector<Action*>{steps...});
    }
    static Sequence* create(const std::vector<Action*>& steps) { return make<Sequence>(steps, 1); }
    bool init(const std::vector<Action*>& steps, int passes);

    void setDuration(float) override {}
    void startWithTarget(Node* target) override;
    void step(float dt) override;
    void update(float t) override;
    void stop() override;
    bool isDone() const override { return done_; }
    Action* reverse() override;

protected:
    Action* makeCopy() override;

private:
    void beginNext();
    void endCurrent();

    std::vector<Held<Action>> steps_;
    int passes_ = 1;
    size_t lastTimed_ = 0;  // of all steps in all passes the last one that has a length
    size_t next_ = 0;
    Action* current_ = nullptr;
    double passed_ = 0;  // the length of the steps that have ended; easings count with it
    bool done_ = false;
};

// The same step n times.
struct Repeat {
    static Sequence* create(Action* step, int times) {
        return make<Sequence>(std::vector<Action*>{step}, times);
    }
};

// All at once. Each ends at its own time, the group with the longest.
class Group : public TimedAction {
public:
    template <std::derived_from<Action>... A>
    static Group* create(A*... members) {
        return create(std::vector<Action*>{members...});
    }
    static Group* create(const std::vector<Action*>& members) { return make<Group>(members); }
    bool init(const std::vector<Action*>& members);

    void setDuration(float) override {}
    void startWithTarget(Node* target) override;
    void step(float dt) override;
    void update(float t) override;
    void stop() override;
    bool isDone() const override { return done_; }
    Action* reverse() override;

protected:
    Action* makeCopy() override;

private:
    void endMember(size_t index);

    std::vector<Held<Action>> members_;
    std::vector<Action*> running_;
    bool done_ = false;
};

// Last in a sequence, or beside others. A pass that takes no time runs once a frame.
class RepeatForever : public Action {
public:
    static RepeatForever* create(Action* pass) { return make<RepeatForever>(pass); }
    bool init(Action* pass);
    float getDuration() const override;

    void startWithTarget(Node* target) override;
    void step(float dt) override;
    void update(float t) override {
        if (passRuns_) pass_->update(t);
    }
    void stop() override;
    bool isDone() const override { return false; }
    Action* reverse() override;

protected:
    Action* makeCopy() override;

private:
    void beginPass();
    void endPass();

    Held<Action> pass_;
    bool passRuns_ = false;
};

// Changes the pace of a timed action, not its length. Back easings leave 0..1 between the ends.
class Ease : public TimedAction {
public:
    static Ease* in(TimedAction* action, float rate) { return make<Ease>(action, power, Side::In, rate); }
    static Ease* out(TimedAction* action, float rate) { return make<Ease>(action, power, Side::Out, rate); }
    static Ease* sineIn(TimedAction* action) { return make<Ease>(action, sine, Side::In); }
    static Ease* sineOut(TimedAction* action) { return make<Ease>(action, sine, Side::Out); }
    static Ease* backIn(TimedAction* action) { return make<Ease>(action, back, Side::In); }
    static Ease* backOut(TimedAction* action) { return make<Ease>(action, back, Side::Out); }
    static Ease* backInOut(TimedAction* action) { return make<Ease>(action, back, Side::Both); }

    using Curve = float (*)(float t, float rate);
    enum class Side { In, Out, Both };
    bool init(TimedAction* action, Curve curve, Side side, float rate = 1);

    void startWithTarget(Node* target) override;
    void update(float t) override {
        if (innerRuns_) inner_->update(ease(t));
    }
    void stop() override;
    Action* reverse() override;

protected:
    Action* makeCopy() override;

private:
    Ease* around(Action* inner, Side side) const;
    static float power(float t, float rate);
    static float sine(float t, float);
    static float back(float t, float);
    float ease(float t) const;

    Held<TimedAction> inner_;
    bool innerRuns_ = false;
    Curve curve_ = nullptr;  // as it eases in; out is the same backwards
    Side side_ = Side::In;
    float rate_ = 1;
};

}  // namespace engine
