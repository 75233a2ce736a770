// Actions on nodes: when they get time, when they end, and what composites make of them.
#include "engine/actions.h"

#include "engine/progress_timer.h"
#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// Writes down every t in percent, and its end.
class Recorder : public TimedAction {
public:
    static Recorder* create(float seconds, std::string& diary) { return make<Recorder>(seconds, diary); }
    bool init(float seconds, std::string& diary) {
        diary_ = &diary;
        return initWithDuration(seconds);
    }
    void update(float t) override { *diary_ += std::to_string(std::lround(t * 100)) + " "; }
    void stop() override {
        *diary_ += "stop ";
        TimedAction::stop();
    }

private:
    std::string* diary_ = nullptr;
};

// Counts how often it is drawn.
class Canvas : public Node {
public:
    static Canvas* create(int& drawings) {
        auto* node = make<Canvas>();
        node->drawings_ = &drawings;
        return node;
    }
    void draw() override { ++*drawings_; }

private:
    int* drawings_ = nullptr;
};

struct ActionTest : EngineTest {
    std::string takeDiary() { return std::exchange(diary, ""); }
    Call* call(Call::Function function) { return make<Call>(std::move(function)); }
    Call* note(const char* text) {
        return call([this, text](Node*) { diary += text; });
    }
    Recorder* record(float seconds) { return Recorder::create(seconds, diary); }

    std::string diary;
};

// ---- running and stopping

TEST_F(ActionTest, TheFirstStepShowsTheStartAndTheLastTheEnd) {
    scene->runAction(record(0.3f));
    frame(0.1f, 6);
    EXPECT_EQ(takeDiary(), "0 33 67 100 stop ");
    scene->runAction(record(0));
    scene->runAction(record(-1));
    scene->runAction(record(NAN));  // a way of 0 at a speed of 0
    frame(0.1f, 2);
    EXPECT_EQ(takeDiary(), "100 stop 100 stop 100 stop ");
}

// Waits for something, however long it was made.
class Wait : public Recorder {
public:
    bool isDone() const override { return over; }

    bool over = false;
};

TEST_F(ActionTest, ASubclassMaySayItselfWhenItIsDone) {
    auto* wait = make<Wait>(0, diary);
    scene->runAction(Sequence::create(wait, record(1)));
    frame(0.1f, 3);
    wait->over = true;
    frame(0.1f);
    EXPECT_EQ(takeDiary(), "100 100 100 100 stop 10 ") << "the time of waiting is not handed on";
}

TEST_F(ActionTest, ActionsWaitForTheStageAndStopWithTheirNode) {
    Held<Node> node = Node::create();
    node->runAction(record(0.2f));
    frame(0.1f, 3);
    EXPECT_EQ(takeDiary(), "");
    scene->addChild(node);
    frame(0.1f, 2);
    node->removeFromParent(false);
    frame(0.1f, 3);
    EXPECT_EQ(takeDiary(), "0 50 ");
    scene->addChild(node);
    node->removeFromParent();
    EXPECT_EQ(takeDiary(), "stop ");
    node->runAction(record(1));
    node = nullptr;
    frame();
    EXPECT_EQ(takeDiary(), "stop ");
    scene->runAction(record(1));
    director().end();
    EXPECT_EQ(takeDiary(), "stop ");
}

TEST_F(ActionTest, AScenePushedOverStandsStill) {
    scene->runAction(record(0.3f));
    frame(0.1f, 2);
    director().pushScene(Scene::create());
    frame(0.1f, 5);
    director().popScene();
    EXPECT_EQ(takeDiary(), "0 33 ");
    frame(0.1f, 3);
    EXPECT_EQ(takeDiary(), "33 67 100 stop ");
}

TEST_F(ActionTest, ActionsAreFoundAndStoppedByPointerAndByTag) {
    Held<Action> action = record(1);
    action->setTag(-7);
    scene->runAction(action);
    scene->runAction(action);
    Node::create()->runAction(action);
    scene->runAction(nullptr);
    EXPECT_EQ(scene->getActionByTag(-7), action);
    EXPECT_EQ(scene->getActionByTag(8), nullptr);
    scene->stopActionByTag(8);
    scene->stopActionByTag(-7);
    scene->stopActionByTag(-7);
    scene->stopAction(action);
    frame();
    EXPECT_EQ(takeDiary(), "stop ");

    scene->runAction(action);
    frame(1, 2);
    EXPECT_EQ(takeDiary(), "0 100 stop ") << "it may run again";
    EXPECT_TRUE(action->isDone());

    const Action* gone = action;
    action = nullptr;
    scene->stopAction(gone);
}

TEST_F(ActionTest, AFreeNodeLivesUntilItsActionEnds) {
    Weak<Node> node;
    {
        Node* free = Node::create();
        node = free;
        scheduler().runFreeAction(free, Sequence::create(Delay::create(0.2f), note("done ")));
        free->runAction(record(0.1f));
    }
    frame(0.1f);
    director().runScene(Scene::create());
    frame(0.1f);
    EXPECT_TRUE(node);
    frame(0.1f);
    EXPECT_EQ(takeDiary(), "done stop ") << "only the free action advances off stage";
    EXPECT_FALSE(node);
}

// ---- short actions

TEST_F(ActionTest, AShortEffectIsDrawnOnceWhicheverFrameStepStartsIt) {
    int drawings = 0;
    auto show = [&](Node*) {
        Node* effect = Canvas::create(drawings);
        scene->addChild(effect);
        effect->runAction(Sequence::create(Delay::create(-0.04f), Remove::create()));
    };
    class Starter : public Node {
    public:
        void tick(float) { function(this); }
        void update(float) override { function(this); }
        Call::Function function;
    };
    auto* starter = make<Starter>();
    scene->addChild(starter);

    const std::function<void()> starts[] = {
        [&] { show(nullptr); },  // like input
        [&] {
            starter->function = show;
            starter->schedule(&Starter::tick, 0, 1);
        },
        [&] { starter->runAction(call(show)); },
        [&] {
            starter->function = [&](Node* node) {
                show(node);
                node->unscheduleUpdate();
            };
            starter->scheduleUpdate();
        },
        [&] {  // in the first step of an action that begins after the others have advanced
            starter->function = [&](Node* node) {
                node->runAction(call(show));
                node->unscheduleUpdate();
            };
            starter->scheduleUpdate();
        },
    };
    for (const auto& start : starts) {
        SCOPED_TRACE(&start - starts);
        drawings = 0;
        start();
        frame(0.1f, 4);
        EXPECT_EQ(drawings, 1);
        EXPECT_EQ(scene->getChildCount(), 1);
    }
}

TEST_F(ActionTest, WhatIsHiddenFirstNeverFlashes) {
    int drawings = 0;
    Node* node = Canvas::create(drawings);
    scene->addChild(node);
    node->runAction(Sequence::create(Hide::create(), Delay::create(0.2f), Show::create(),
                                     MoveTo::create(0, {5, 5}), note("moved ")));
    frame(0.1f, 2);
    EXPECT_EQ(drawings, 0);
    frame(0.1f);
    EXPECT_EQ(drawings, 1) << "actions of a hidden node go on";
    EXPECT_EQ(node->getPosition(), Point(5, 5));
    EXPECT_EQ(takeDiary(), "moved ");
}

// ---- composites

TEST_F(ActionTest, OneLongFrameRunsEveryStepOnceAndInOrder) {
    Action* none = nullptr;
    scene->runAction(Sequence::create(note("a "), record(0.5f), note("b "), none, record(2), note("c ")));
    frame(0.1f);
    EXPECT_EQ(takeDiary(), "a 0 ");
    frame(10, 2);
    EXPECT_EQ(takeDiary(), "100 stop b 100 stop c ");
}

TEST_F(ActionTest, TimeLeftOverGoesToTheNextStepAndTheNextPass) {
    scene->runAction(Sequence::create(record(0.15f), Repeat::create(record(0.1f), 2), note("end ")));
    frame(0.1f, 3);
    EXPECT_EQ(takeDiary(), "0 67 100 stop 50 ");
    frame(0.1f, 2);
    EXPECT_EQ(takeDiary(), "100 stop 50 100 stop end ");

    Node* node = Node::create();
    scene->addChild(node);
    node->runAction(Sequence::create(note("once "), RepeatForever::create(record(0.15f))));
    frame(0.1f, 4);
    EXPECT_EQ(takeDiary(), "once 0 67 100 stop 33 100 stop 0 ");
    node->removeFromParent();
    EXPECT_EQ(takeDiary(), "stop ");
}

TEST_F(ActionTest, AGroupEndsEachMemberOnceAndItselfWithTheLongest) {
    scene->runAction(
        Sequence::create(Group::create(record(0.1f), note("call "), record(0.25f)), record(0.1f)));
    frame(0.1f, 2);
    EXPECT_EQ(takeDiary(), "0 call 0 100 stop 40 ");
    frame(0.1f, 2);
    EXPECT_EQ(takeDiary(), "80 100 stop 50 ");
}

TEST_F(ActionTest, APassWithoutLengthRunsOnceAFrame) {
    scene->runAction(
        Group::create(RepeatForever::create(note("a")), RepeatForever::create(Delay::create(0))));
    scene->runAction(RepeatForever::create(Sequence::create(note("b"), Delay::create(0))));
    frame(0.1f, 3);
    EXPECT_EQ(takeDiary(), "ababab");
}

TEST_F(ActionTest, TheLastStepMayReplaceItsOwnSequence) {
    Held<Action> running;
    running = Sequence::create(record(0.1f), call([&](Node* node) {
                                   node->stopAction(running);
                                   running = record(0.1f);
                                   node->runAction(running);
                               }));
    scene->runAction(running);
    frame(0.1f, 4);
    EXPECT_EQ(takeDiary(), "0 100 stop 0 100 stop ");
    EXPECT_TRUE(running->isDone());
}

TEST_F(ActionTest, AStepMayRemoveItsNode) {
    Node* node = Node::create();
    scene->addChild(node);
    node->runAction(Group::create(Sequence::create(Remove::create(), note("never ")), record(1)));
    node->runAction(record(1));
    frame(0.1f, 2);
    EXPECT_EQ(takeDiary(), "stop stop ");
}

TEST_F(ActionTest, AnActionServesOneAtATime) {
    Node* first = Node::create();
    Held<Node> second = Node::create();
    scene->addChild(first);
    scene->addChild(second);
    auto* move = MoveBy::create(0.2f, {10, 0});
    first->runAction(move);
    second->runAction(Sequence::create(move, note("sequence ")));
    second->runAction(Group::create(move, note("group ")));
    second->runAction(Ease::in(move, 2));
    second->runAction(RepeatForever::create(move));
    frame(0.1f);
    second->removeFromParent();
    frame(0.1f, 2);
    EXPECT_EQ(takeDiary(), "sequence group ");
    EXPECT_EQ(second->getPosition(), Point());
    EXPECT_EQ(first->getPosition(), Point(10, 0));
}

// A call that owns what it calls: it can't be copied.
class OwnedCall : public InstantAction {
public:
    static OwnedCall* create(std::string& diary) { return make<OwnedCall>(diary); }
    bool init(std::string& diary) {
        diary_ = &diary;
        return true;
    }
    void update(float) override { *diary_ += "called "; }

private:
    std::string* diary_ = nullptr;
};

TEST_F(ActionTest, ACopyLeavesOutWhatCannotBeCopied) {
    Held<Action> original = Sequence::create(MoveBy::create(0.1f, {10, 0}), OwnedCall::create(diary));
    original->setTag(5);
    Action* copy = original->copy();
    EXPECT_EQ(copy->getTag(), 5);
    scene->runAction(copy);
    frame(0.1f, 3);
    EXPECT_EQ(scene->getPosition(), Point(10, 0));
    EXPECT_EQ(takeDiary(), "");
    scene->runAction(original);
    frame(0.1f, 3);
    EXPECT_EQ(scene->getPosition(), Point(20, 0));
    EXPECT_EQ(takeDiary(), "called ");
}

TEST_F(ActionTest, ASequenceRunsBackwardsWhenAllItsStepsCan) {
    Held<Action> there =
        Sequence::create(Hide::create(), Ease::in(MoveBy::create(0.1f, {10, 0}), 2), note("call "));
    scene->setPosition({10, 0});
    scene->runAction(there->reverse());
    frame(0.1f);
    EXPECT_EQ(takeDiary(), "call ");
    frame(0.05f);
    EXPECT_FLOAT_EQ(scene->getPosition().x, 2.5f);
    frame(0.05f);
    EXPECT_EQ(scene->getPosition(), Point());
    EXPECT_TRUE(scene->isVisible());
    EXPECT_EQ(Sequence::create(there.get(), MoveTo::create(1, {}))->reverse(), nullptr);
}

// ---- easing

TEST_F(ActionTest, EasingsKeepTheirEndsAndFollowTheirCurves) {
    struct Case {
        const char* name;
        std::function<Ease*(TimedAction*)> make;
        float atQuarter, atThreeQuarters;
    };
    const Case cases[] = {
        {"in", [](TimedAction* a) { return Ease::in(a, 2); }, 0.0625f, 0.5625f},
        {"out", [](TimedAction* a) { return Ease::out(a, 2); }, 0.4375f, 0.9375f},
        {"sine in", Ease::sineIn, 0.07612f, 0.61732f},
        {"sine out", Ease::sineOut, 0.38268f, 0.92388f},
        {"back in", Ease::backIn, -0.06406f, 0.18281f},
        {"back out", Ease::backOut, 0.81719f, 1.06406f},
        {"back in-out", Ease::backInOut, -0.04375f, 1.04375f},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        scene->setPosition({});
        scene->runAction(c.make(MoveTo::create(1, {100, 0})));
        auto expectAfter = [&](float seconds, float x) {
            frame(seconds);
            EXPECT_NEAR(scene->getPosition().x, x, 0.01f);
        };
        expectAfter(0, 0);
        expectAfter(0.25f, c.atQuarter * 100);
        expectAfter(0.5f, c.atThreeQuarters * 100);
        frame(0.25f);
        EXPECT_EQ(scene->getPosition().x, 100);
        EXPECT_EQ(scene->getActionByTag(kNoTag), nullptr);
    }
}

TEST_F(ActionTest, AnEasedCompositeRunsEveryStepOnceAndOvershootsWithItsLast) {
    Action* group = Group::create(MoveBy::create(1, {100, 0}), record(0.5f));
    scene->runAction(Ease::backOut(Sequence::create(note("start "), Repeat::create(group, 1), note("end "))));
    frame(0.25f, 4);
    EXPECT_NEAR(scene->getPosition().x, 106.406f, 0.01f);
    EXPECT_EQ(takeDiary(), "start 0 100 stop ");
    frame(0.25f, 2);
    EXPECT_FLOAT_EQ(scene->getPosition().x, 100);
    EXPECT_EQ(takeDiary(), "end ");
    EXPECT_EQ(Ease::backIn(Sequence::create(RepeatForever::create(note("")))), nullptr);
}

TEST_F(ActionTest, AnEasingGivesACompositeAnotherDuration) {
    Sequence* steps = Sequence::create(MoveBy::create(1, {10, 0}), MoveBy::create(1, {10, 0}));
    steps->setDuration(5);  // it lasts as long as its steps
    Ease* slow = Ease::in(steps, 1);
    EXPECT_EQ(slow->getDuration(), 2);
    slow->setDuration(4);
    scene->runAction(slow->copy());
    std::vector<float> seen;
    for (int i = 0; i < 5; ++i) {
        frame(1);
        seen.push_back(scene->getPosition().x);
    }
    EXPECT_EQ(seen, (std::vector<float>{0, 5, 10, 15, 20}));
}

// ---- changes

struct ChangeTest : ActionTest {
    ChangeTest() {
        layer = Layer::create();
        layer->setPosition({10, 20});
        layer->setScale(2, 1);
        layer->setRotation(350);
        layer->setSkew(4, 0);
        layer->setColor({100, 100, 200});
        layer->setOpacity(200);
        scene->addChild(layer);
    }

    Layer* layer = nullptr;
};

TEST_F(ChangeTest, EachPassesTheMiddleAndEndsExactly) {
    using Values = std::vector<float>;
    auto position = [&] { return Values{layer->getPosition().x, layer->getPosition().y}; };
    auto scale = [&] { return Values{layer->getScaleX(), layer->getScaleY()}; };
    auto rotation = [&] { return Values{layer->getRotation()}; };
    auto opacity = [&] { return Values{float(layer->getOpacity())}; };
    auto colour = [&] {
        Rgb c = layer->getColor();
        return Values{float(c.r), float(c.g), float(c.b)};
    };
    struct Case {
        const char* name;
        Held<Action> action;
        std::function<Values()> read;
        Values middle, end;
    };
    const Cubic curve{{10, 60}, {50, 60}, {50, 20}};
    const Case cases[] = {
        {"move to", MoveTo::create(1, {0, 0}), position, {5, 10}, {0, 0}},
        {"move by", MoveBy::create(1, {10, 10}), position, {5, 5}, {10, 10}},
        {"jump to", JumpTo::create(1, {0, 0}, 40, 1), position, {5, 45}, {0, 0}},
        {"jump by", JumpBy::create(1, {20, 0}, 40, 3), position, {10, 40}, {20, 0}},
        {"place", Place::create({10, 20}), position, {10, 20}, {10, 20}},
        {"cubic to", CubicMoveTo::create(1, curve), position, {30, 50}, {50, 20}},
        {"cubic by", CubicMoveBy::create(1, curve), position, {78.75f, 67.5f}, {100, 40}},
        {"scale to", ScaleTo::create(1, 4), scale, {3, 2.5f}, {4, 4}},
        {"scale by", ScaleBy::create(1, {0.5f, 1}), scale, {3, 4}, {2, 4}},
        {"rotate to", RotateTo::create(1, 10), rotation, {180}, {10}},
        {"rotate by", RotateBy::create(1, -90), rotation, {-35}, {-80}},
        {"skew to",
         SkewTo::create(1, {8, 2}),
         [&] {
             return Values{layer->getSkewX(), layer->getSkewY()};
         },
         {6, 1},
         {8, 2}},
        {"turn", Turn::create(1, 30, 60), [&] { return Values{layer->getTurn()}; }, {60}, {90}},
        {"fade to", FadeTo::create(1, 100), opacity, {150}, {100}},
        {"fade out", FadeOut::create(1), opacity, {127}, {0}},
        {"fade in", FadeIn::create(1), opacity, {127}, {255}},
        {"fade, too far", Ease::backOut(FadeFromTo::create(1, 255, 0)), opacity, {0}, {0}},
        {"tint to", TintTo::create(1, {200, 100, 0}), colour, {150, 100, 100}, {200, 100, 0}},
        {"tint by", TintBy::create(1, {-100, 20, 0}), colour, {150, 110, 0}, {100, 120, 0}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        layer->runAction(c.action);
        frame(0.5f, 2);
        Values middle = c.read();
        ASSERT_EQ(middle.size(), c.middle.size());
        for (size_t i = 0; i < middle.size(); ++i) {
            EXPECT_NEAR(middle[i], c.middle[i], 1e-3f);
        }
        frame(0.5f);
        EXPECT_EQ(c.read(), c.end);
    }
}

TEST_F(ChangeTest, ChangesByAddUpAndOfTwoToTheLaterWins) {
    layer->runAction(MoveBy::create(1, {10, 0}));
    layer->runAction(JumpBy::create(0.5f, {0, 10}, 5, 2));
    layer->runAction(MoveBy::create(1, {10, 0}));
    layer->runAction(ScaleTo::create(1, 3));
    layer->runAction(ScaleTo::create(1, 5));
    frame(0.3f, 6);
    EXPECT_NEAR(layer->getPosition().x, 30, 1e-3f);
    EXPECT_NEAR(layer->getPosition().y, 30, 1e-3f);
    EXPECT_EQ(layer->getScaleX(), 5);
}

TEST_F(ChangeTest, ABarFillsUpAndThenStartsAnewForTheNextLevel) {
    ProgressTimer* bar = ProgressTimer::create(nullptr);
    scene->addChild(bar);
    bar->setPercentage(60);
    bar->runAction(Sequence::create(ProgressTo::create(1, 100), ProgressFromTo::create(1, 0, 30)));
    std::vector<float> seen;
    for (int i = 0; i < 5; ++i) {
        frame(0.5f);
        seen.push_back(bar->getPercentage());
    }
    EXPECT_EQ(seen, (std::vector<float>{60, 80, 0, 15, 30}));
}

TEST_F(ChangeTest, ColourAndProgressLeaveOtherNodesAlone) {
    scene->runAction(Sequence::create(FadeOut::create(0), TintTo::create(0, {0, 0, 0}),
                                      TintBy::create(0, {1, 1, 1}), ProgressTo::create(0, 50),
                                      note("done ")));
    frame();
    EXPECT_EQ(takeDiary(), "done ");
}

TEST_F(ChangeTest, BlinkingHidesTheDrawingOnly) {
    int drawings = 0;
    Node* node = Canvas::create(drawings);
    node->setVisible(false);
    scene->addChild(node);
    auto drawingsInFrame = [&] {
        drawings = 0;
        frame(0.1f);
        EXPECT_TRUE(node->isVisible());
        return drawings;
    };
    node->runAction(Blink::create(0.4f, 2));
    std::vector<int> drawn;
    for (int i = 0; i < 6; ++i) {
        drawn.push_back(drawingsInFrame());
    }
    EXPECT_EQ(drawn, (std::vector<int>{1, 0, 1, 0, 1, 1}));
    node->runAction(Blink::create(0.4f, 2));
    drawingsInFrame();
    EXPECT_EQ(drawingsInFrame(), 0);
    node->stopAllActions();
    EXPECT_EQ(drawingsInFrame(), 1);
}

// ---- calls

class Listener : public Node {
public:
    void plain() { ++calls; }
    void withNode(Node* node) { calls += node == this; }
    void withData(Node* node, void* data) { calls += node == this && data == &calls; }

    int calls = 0;
};

TEST_F(ActionTest, CallsTakeNothingOrTheNodeOrTheNodeAndData) {
    auto* listener = make<Listener>();
    scene->addChild(listener);
    listener->runAction(Sequence::create(Call::create(listener, &Listener::plain),
                                         Call::create(listener, &Listener::withNode),
                                         Call::create(listener, &Listener::withData, &listener->calls)));
    frame();
    EXPECT_EQ(listener->calls, 3);
    scene->runAction(Sequence::create(Delay::create(0.1f), Call::create(listener, &Listener::plain)));
    listener->removeFromParent();
    frame(0.1f, 3);  // nothing is called: the node is gone
}

}  // namespace
