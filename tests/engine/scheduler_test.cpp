// Timers, per-frame updates, pauses, the time scale and the clock, frame by frame.
#include "engine/scheduler.h"

#include <functional>

#include "engine_test.h"

using namespace engine;

namespace {

using Calls = std::vector<int>;  // the milliseconds that each call got

// Writes down its calls, and may do something in each.
template <class Base>
class Ticker : public Base {
public:
    void tick(float dt) { note(dt); }
    void tock(float dt) { note(dt); }
    void update(float dt) override { updates.push_back(int(std::lround(dt * 1000))); }

    Calls calls, updates;
    std::function<void()> inCall;

private:
    void note(float dt) {
        calls.push_back(int(std::lround(dt * 1000)));
        if (inCall) inCall();
    }
};
using NodeTicker = Ticker<Node>;
using PlainTicker = Ticker<Object>;

struct SchedulerTest : EngineTest {
    NodeTicker* addTicker() {
        auto* node = make<NodeTicker>();
        scene->addChild(node);
        return node;
    }
    static PlainTicker* makePlainTicker() {
        auto* object = new PlainTicker;
        object->autorelease();
        return object;
    }
};

TEST_F(SchedulerTest, ATimerCountsItsIntervalFromItsFirstFrame) {
    struct Case {
        float interval;
        int count;
        float delay;
        std::vector<int> callsAfterFrame;  // frames of 0.1 s; none passes in the first
    };
    const Case cases[] = {
        {0, kForever, -1, {1, 2, 3, 4, 5, 6}},    {0, 2, -1, {1, 2, 2, 2, 2, 2}},
        {0.2f, kForever, -1, {0, 0, 1, 1, 2, 2}}, {0.3f, 1, -1, {0, 0, 0, 1, 1, 1}},
        {0.2f, kForever, 0, {1, 1, 2, 2, 3, 3}},  {0.1f, 2, 0.3f, {0, 0, 0, 1, 2, 2}},
        {0.1f, 0, 0, {0, 0, 0, 0, 0, 0}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << c.interval << " s, " << c.count << " calls, first " << c.delay);
        NodeTicker* node = addTicker();
        node->schedule(&NodeTicker::tick, c.interval, c.count, c.delay);
        std::vector<int> calls;
        for (size_t i = 0; i < c.callsAfterFrame.size(); ++i) {
            frame(0.1f);
            calls.push_back(int(node->calls.size()));
        }
        EXPECT_EQ(calls, c.callsAfterFrame);
        node->removeFromParent();
    }
}

}  // namespace
