// A monkey at the tree: nodes whose hooks, timers and actions do anything to any other node. Nothing may
// crash, and tree, stage and actions stay in step.
#include <algorithm>
#include <random>

#include "engine/actions.h"
#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// Each seed makes 25 nodes, then for up to 200 steps changes the tree twice at random, runs a
// frame and checks the result. The hooks of nodes and actions call back into meddle(), so changes
// also happen while the engine is in the midst of another one. The choices are drawn from one
// generator, seeded anew for each round.
class Monkeys : public EngineTest {
public:
    void meddle();
    // Now and then, and only some levels deep.
    void mayMeddle() {
        // The level is asked first, so nothing is drawn at the bottom or while tidyUp() holds the
        // level at 1000. Above that, one call in three goes on.
        if (level >= 4 || below(3) != 0) return;
        ++level;
        meddle();
        --level;
    }
    void mayRemove(Node* node) {
        // This doesn't look at the level, so nodes may remove themselves during tidyUp() too.
        if (below(20) == 0) node->removeFromParent(below(2));
    }

protected:
    int below(int limit) { return int(random() % unsigned(limit)); }
    // Needs at least one node, since below(0) would divide by zero.
    Node* anyNode() { return nodes[size_t(below(int(nodes.size())))]; }
    Action* anyAction(int depth);
    void expectOrder();
    void tidyUp();

    std::mt19937 random;
    int level = 0;
    std::vector<Held<Node>> nodes;
    Held<Action> kept;  // runs again and again, also where it runs already
};

Monkeys* monkeys = nullptr;
int running = 0;  // actions that have started and not stopped

class Monkey : public Node {
public:
    void onEnter() override {
        // The removal comes before the count. If it led to onExit() at once, visits would fall to
        // -1 and fail there.
        monkeys->mayRemove(this);
        EXPECT_EQ(++visits, 1) << "entered twice";
        Node::onEnter();
        monkeys->mayMeddle();
    }
    void onExit() override {
        // A second onExit() set off by this removal would bring visits to 0 and leave -1 for the
        // outer call.
        monkeys->mayRemove(this);
        EXPECT_EQ(--visits, 0) << "left twice";
        Node::onExit();
        monkeys->mayMeddle();
    }
    void cleanup() override { monkeys->mayMeddle(); }
    void update(float) override { monkeys->mayMeddle(); }
    void tick(float) { monkeys->mayMeddle(); }
    void call() { monkeys->mayMeddle(); }
    void draw() override { monkeys->mayMeddle(); }

private:
    int visits = 0;
};

class Antic : public TimedAction {
public:
    void startWithTarget(Node* target) override {
        TimedAction::startWithTarget(target);
        // Counted before any meddling, because that may stop this very action, and stop() has to
        // find the start on record.
        ++running;
        EXPECT_EQ(++runs, 1) << "started twice";
        monkeys->mayMeddle();
    }
    void update(float) override {
        EXPECT_EQ(runs, 1) << "advanced after its end";
        monkeys->mayMeddle();
    }
    void stop() override {
        --running;
        EXPECT_EQ(--runs, 0) << "stopped twice";
        monkeys->mayMeddle();
        TimedAction::stop();
    }

private:
    int runs = 0;
};

Action* Monkeys::anyAction(int depth) {
    // From -0.05 to 0.15 seconds, so negative and zero lengths occur as well.
    const float seconds = float(below(5) - 1) * 0.05f;
    auto part = [=, this] { return anyAction(depth - 1); };
    // At depth 0 only the first six cases can be drawn. None of them calls part(), which ends the
    // recursion.
    switch (below(depth > 0 ? 12 : 6)) {
        case 0:
            return Delay::create(seconds);
        case 1:
            return MoveBy::create(seconds, {1, 1});
        case 2:
            return Blink::create(seconds, 2);
        case 3:
            return Remove::create();
        case 4:
            // Four times in five there is no action, so the composed actions below also get null
            // parts.
            return below(5) == 0 ? kept.get() : nullptr;
        case 5: {
            auto* antic = make<Antic>();
            antic->setDuration(seconds);
            return antic;
        }
        case 6:
            return Sequence::create(part(), part(), part());
        case 7:
            return Group::create(part(), part(), part());
        case 8:
            return Repeat::create(part(), below(4));
        case 9:
            return RepeatForever::create(part());
        case 10:
            // The cast gives null for a part that is missing or isn't a TimedAction.
            return Ease::backOut(dynamic_cast<TimedAction*>(part()));
        default:
            return Call::create(static_cast<Monkey*>(anyNode()), &Monkey::call);
    }
}

void Monkeys::meddle() {
    auto* node = static_cast<Monkey*>(anyNode());
    switch (below(16)) {
        case 0:
            if (!node->getParent()) scene->addChild(node);
            return;
        case 1:
        case 2:
        case 3:
            // The drawn parent may be the node itself or one of its descendants.
            if (!node->getParent()) anyNode()->addChild(node, below(5) - 2);
            return;
        case 4:
            return node->removeFromParent();
        case 5:
            return node->removeFromParent(false);
        case 6:
            return node->removeAllChildren(below(2));
        case 7:
            return node->setZ(below(5) - 2);
        case 8:
        case 9:
            if (Action* action = anyAction(3)) node->runAction(action);
            return;
        case 10:
            return node->stopAllActions();
        case 11:
            return node->stopAction(kept);
        case 12:
            return node->schedule(&Monkey::tick, 0.05f, 1 + below(5));
        case 13:
            return node->scheduleUpdate();
        case 14:
            return below(2) ? node->pauseTime() : node->resumeTime();
        // The list keeps its length but lets go of the old node, which may still hang in the tree
        // or be in the middle of one of its hooks.
        default:
            *std::find(nodes.begin(), nodes.end(), node) = make<Monkey>();
    }
}

void Monkeys::expectOrder() {
    for (Node* node : nodes) {
        const Node* parent = node->getParent();
        EXPECT_EQ(node->isOnStage(), parent && parent->isOnStage());
        for (Node* child : *node->getChildren()) {
            EXPECT_EQ(child->getParent(), node);
        }
        if (!parent) continue;
        auto siblings = parent->getChildren();
        // Counting, rather than finding, also catches a node that is listed twice.
        EXPECT_EQ(std::count(siblings->begin(), siblings->end(), node), 1);
    }
}

void Monkeys::tidyUp() {
    // From here on mayMeddle() does nothing. It must stay so until after the last frame, as
    // anyNode() can't draw from the emptied list.
    level = 1000;
    scheduler().endAll();
    EXPECT_EQ(running, 0) << "every start has its stop";
    for (Node* node : nodes) {
        node->removeFromParent();
    }
    scene->removeAllChildren();
    nodes.clear();
    kept = nullptr;
    frame();
    level = 0;
}

TEST_F(Monkeys, CannotBreakTheTree) {
    monkeys = this;
    for (unsigned seed = 0; seed < 50 && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        random.seed(seed);
        for (int i = 0; i < 25; ++i) {
            nodes.push_back(make<Monkey>());
        }
        kept = Sequence::create(make<Antic>(), MoveBy::create(0.1f, {1, 0}), make<Antic>());
        for (int i = 0; i < 200 && !HasFailure(); ++i) {
            meddle();
            meddle();
            // Steps of 0, 0.03, 0.06 or 0.09 seconds, so some frames take no time at all.
            frame(float(below(4)) * 0.03f);
            expectOrder();
        }
        tidyUp();
    }
}

}  // namespace
