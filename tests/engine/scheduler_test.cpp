// Timers, per-frame updates, pauses, the time scale and the clock, frame by frame.
#include "engine/scheduler.h"

#include <functional>

#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

using Calls = std::vector<int>;  // the milliseconds that each call got

// Writes down its calls, and may do something in each.
template <class Base>
class Ticker : public Base {
public:
    void tick(float dt) {
        ticks.push_back(int(std::lround(dt * 1000)));
        if (inTick) inTick();
    }
    void tock(float dt) { tocks.push_back(int(std::lround(dt * 1000))); }
    void update(float dt) override { updates.push_back(int(std::lround(dt * 1000))); }

    Calls ticks, tocks, updates;
    std::function<void()> inTick;
};
using NodeTicker = Ticker<Node>;
class PlainTicker : public Ticker<Object> {
public:
    bool init() { return true; }
};

struct SchedulerTest : EngineTest {
    NodeTicker* addTicker() {
        auto* node = make<NodeTicker>();
        scene->addChild(node);
        return node;
    }
};

TEST_F(SchedulerTest, ATimerCountsItsIntervalFromItsFirstFrame) {
    struct Case {
        float interval;
        int count;
        float delay;
        std::vector<size_t> callsAfterFrame;  // frames of 0.1 s; none passes in the first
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
        std::vector<size_t> calls;
        for (size_t i = 0; i < c.callsAfterFrame.size(); ++i) {
            frame(0.1f);
            calls.push_back(node->ticks.size());
        }
        EXPECT_EQ(calls, c.callsAfterFrame);
        node->removeFromParent();
    }
}

TEST_F(SchedulerTest, ACountdownSkipsNoSecondAndGetsTheTimeSinceItsLastCall) {
    NodeTicker* node = addTicker();
    node->schedule(&NodeTicker::tick, 1);
    frame(0);
    frame(0.7f, 2);  // 1.4 s: one call, 0.4 s count for the next
    frame(0.7f);
    EXPECT_EQ(node->ticks, (Calls{1400, 700}));
    frame(10);  // one call a frame, and one second at most is caught up
    frame(0.1f, 5);
    EXPECT_EQ(node->ticks, (Calls{1400, 700, 10000, 100}));
}

TEST_F(SchedulerTest, SchedulingAgainOnlyChangesTheInterval) {
    NodeTicker* node = addTicker();
    node->schedule(&NodeTicker::tick, 1);
    frame(0);
    frame(0.25f);
    node->schedule(&NodeTicker::tick, 0.5f);
    frame(0.25f);
    EXPECT_EQ(node->ticks, Calls{500});

    node->inTick = [=] { node->schedule(&NodeTicker::tick, 0.25f); };
    frame(0.5f);
    frame(0.25f, 2);
    EXPECT_EQ(node->ticks, (Calls{500, 500, 250, 250}));
    node->inTick = [=] { node->unschedule(&NodeTicker::tick); };
    frame(0.25f, 4);
    EXPECT_EQ(node->ticks.size(), 5u);
    node->unschedule(&NodeTicker::tick);
}

TEST_F(SchedulerTest, TheLastCallMayScheduleItselfAnew) {
    NodeTicker* node = addTicker();
    node->inTick = [=] { node->schedule(&NodeTicker::tick, 0.1f, 1); };
    node->schedule(&NodeTicker::tick, 0.1f, 1);
    frame(0.1f, 6);
    EXPECT_EQ(node->ticks.size(), 3u) << "no time passes for a new timer in its first frame";
}

TEST_F(SchedulerTest, TimersRunInTheOrderInWhichTheyWereFirstScheduled) {
    std::string diary;
    Held<NodeTicker> nodes[] = {addTicker(), addTicker(), addTicker()};
    for (int i = 0; i < 3; ++i) {
        nodes[i]->inTick = [&diary, i] { diary += char('a' + i); };
        nodes[i]->schedule(&NodeTicker::tick);
    }
    frame();
    nodes[0]->removeFromParent(false);
    frame();
    scene->addChild(nodes[0].get());
    frame();
    EXPECT_EQ(diary, "abcbcabc");
}

TEST_F(SchedulerTest, ATimerMayDestroyItsNodeOrAnotherThatIsDueInTheSameFrame) {
    NodeTicker* first = addTicker();
    NodeTicker* second = addTicker();
    Weak<Node> destroyed = second;
    int laterCalls = 0;
    first->inTick = [&] {
        second->removeFromParent();
        first->removeFromParent();
        EXPECT_EQ(first->ticks.size(), 1u) << "its members still live";
    };
    second->inTick = [&] { ++laterCalls; };
    first->schedule(&NodeTicker::tick);
    second->schedule(&NodeTicker::tick);
    frame();
    EXPECT_FALSE(destroyed);
    frame();
    EXPECT_EQ(laterCalls, 0);
}

TEST_F(SchedulerTest, TimersStandStillOffStageAndEndWithCleanup) {
    class Careless : public NodeTicker {
        void cleanup() override {}
    };
    Held<Careless> node = make<Careless>();
    scene->addChild(node.get());
    node->setVisible(false);
    node->schedule(&NodeTicker::tick, 0.3f);
    node->scheduleUpdate();
    node->scheduleUpdate();
    frame(0.1f, 2);
    node->removeFromParent(false);
    frame(0.1f, 5);
    EXPECT_EQ(node->updates, (Calls{0, 100}));
    scene->addChild(node.get());
    frame(0.1f, 3);
    EXPECT_EQ(node->ticks, Calls{300}) << "none of the time off stage counts";
    EXPECT_EQ(node->updates, (Calls{0, 100, 0, 100, 100}));

    node->removeFromParent();
    scene->addChild(node.get());
    frame(0.1f, 5);
    EXPECT_EQ(node->ticks.size(), 1u);
    EXPECT_EQ(node->updates.size(), 5u);
}

TEST_F(SchedulerTest, APauseOutlastsLeavingAndEnteringTheStage) {
    NodeTicker* node = addTicker();
    node->schedule(&NodeTicker::tick);
    node->pauseTime();
    node->pauseTime();
    node->schedule(&NodeTicker::tock);
    node->removeFromParent(false);
    scene->addChild(node);
    frame(0.1f, 2);
    EXPECT_EQ(node->ticks.size() + node->tocks.size(), 0u);
    node->resumeTime();
    node->resumeTime();
    frame(0.1f, 2);
    EXPECT_EQ(node->ticks, (Calls{0, 100}));
    EXPECT_EQ(node->tocks, (Calls{0, 100}));
}

TEST_F(SchedulerTest, PlainObjectsGetRealTimeWithoutAScene) {
    director().end();
    auto* pump = new PlainTicker;
    Weak<Object> watched = pump;
    scheduler().schedule(pump, &PlainTicker::tick);
    scheduler().schedule(pump, &PlainTicker::tock, 0, kForever, -1, true);
    pump->release();  // its timer holds it
    scheduler().setTimeScale(0.2f);
    director().frame(0, 0);
    director().frame(5, 0.03);  // after a stall
    EXPECT_EQ(pump->ticks, (Calls{0, 5000}));
    EXPECT_EQ(pump->tocks, Calls{}) << "it began with a pause";
    scheduler().resume(pump);

    director().frame(0.1, 0.1);
    EXPECT_EQ(pump->tocks, Calls{0});
    pump->inTick = [&] {
        scheduler().unscheduleAll(pump);
        EXPECT_EQ(pump->ticks.size(), 4u) << "it lives until the call returns";
    };
    director().frame(0.1, 0.1);
    EXPECT_FALSE(watched);
}

TEST_F(SchedulerTest, NodesShareOneTimeScaleAndASceneSwitchSetsItBack) {
    scheduler().setTimeScale(0.2f);
    scheduler().setTimeScale(0);
    scheduler().setTimeScale(-1);
    NodeTicker* node = addTicker();
    node->schedule(&NodeTicker::tick, 0.6f, 1);
    node->scheduleUpdate();
    frame(0.1f, 30);
    EXPECT_EQ(node->ticks, Calls{});
    frame(0.1f);
    EXPECT_EQ(node->ticks, Calls{600});
    EXPECT_EQ(node->updates.back(), 20);

    director().runScene(Scene::create());
    frame();
    EXPECT_EQ(scheduler().getTimeScale(), 1);
}

TEST_F(SchedulerTest, TheClockFollowsWhoeverDrivesTheFrames) {
    frame(0);
    int64_t before = clockMilliseconds();
    frame(1 / 60.0f, 60);
    EXPECT_EQ(clockMilliseconds() - before, 1000);
}

TEST_F(SchedulerTest, NothingStartsOnADyingNode) {
    class Stubborn : public NodeTicker {
    public:
        ~Stubborn() override {
            scheduleUpdate();
            pauseTime();
            schedule(&NodeTicker::tick);
        }
    };
    scene->addChild(make<Stubborn>());
    scene->removeAllChildren();
    frame(0.1f, 2);
}

}  // namespace
