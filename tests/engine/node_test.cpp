// The tree: who holds whom, what order things come in, and where points lie.
#include "engine/node.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "engine/scene.h"

using namespace engine;

namespace {

// Writes what happens to it into a common diary.
class Witness : public Node {
public:
    // A template, so that derived witnesses are set up in the same way. The diary is kept by
    // address and must outlive the node, whose destructor still writes to it.
    template <class T = Witness>
    static T* create(std::string name, std::string& diary) {
        auto* witness = make<T>();
        witness->name_ = std::move(name);
        witness->diary_ = &diary;
        return witness;
    }
    ~Witness() override {
        if (diary_) *diary_ += "~" + name_ + " ";
    }
    void onEnter() override {
        *diary_ += "+" + name_ + " ";
        // The mark is written before the base brings the children on stage, so a parent's "+"
        // stands before theirs. Leaving is the reverse: the base comes first and the parent's "-"
        // last.
        Node::onEnter();
    }
    void onExit() override {
        Node::onExit();
        *diary_ += "-" + name_ + " ";
        // Happens while the parent is still walking its children, which is the case that this
        // switch is for.
        if (removesItself) removeFromParent();
    }
    void cleanup() override { *diary_ += "x" + name_ + " "; }
    void draw() override { *diary_ += name_ + " "; }

    bool removesItself = false;

private:
    std::string name_;
    std::string* diary_ = nullptr;
};

struct NodeTest : testing::Test {
    // Runs after the test's own holders are gone but before the diary is destroyed, so witnesses
    // that die with the pool can still write. The pool must be emptied first, or its objects would
    // count as leaks.
    ~NodeTest() override {
        emptyAutoreleasePool();
        EXPECT_EQ(Object::countLiving(), objectsBefore) << "something is still held";
    }
    // Hands out the text and empties the diary, so each check sees just what happened since the
    // one before.
    std::string takeDiary() { return std::exchange(diary, ""); }

    int objectsBefore = Object::countLiving();
    std::string diary;
};

TEST_F(NodeTest, ChildrenAreDrawnByZThenByArrival) {
    Held<Node> parent = Witness::create("parent", diary);
    auto add = [&](const char* name, int z) {
        Node* node = Witness::create(name, diary);
        parent->addChild(node, z);
        return node;
    };
    add("top", 0x7ffffffd);
    Node* a = add("a", 0);
    Node* b = add("b", 0);
    add("behind", -1);
    add("lowest", -1001);
    // Children with a negative z are drawn before the parent itself, the others after it.
    parent->visit();
    EXPECT_EQ(takeDiary(), "lowest behind parent a b top ");

    parent->reorder(a, 0);  // no change
    parent->visit();
    EXPECT_EQ(takeDiary(), "lowest behind parent a b top ");

    // Going away and coming back counts as a new arrival. First b moves behind a among the zeros,
    // then a moves behind b, which leaves b before a.
    parent->reorder(b, 1);
    parent->reorder(b, 0);
    parent->reorder(a, 5);
    parent->reorder(a, 0);  // last among its equals again
    parent->visit();
    EXPECT_EQ(takeDiary(), "lowest behind parent b a top ");
}

TEST_F(NodeTest, EntersAndExitsAlternateAndCleanupReachesEveryNode) {
    Held<Node> stage = Node::create();
    // There is no running scene here, so the test puts the stage on and off by hand; children
    // follow the state of their parent.
    stage->onEnter();
    Node* outer = Witness::create("outer", diary);
    Witness* inner = Witness::create("inner", diary);
    outer->addChild(inner);
    stage->addChild(outer);
    EXPECT_EQ(takeDiary(), "+outer +inner ");
    // With false the node leaves the stage but is not cleaned up, so no "x" appears and it can be
    // added again.
    stage->removeChild(outer, false);
    EXPECT_EQ(takeDiary(), "-inner -outer ");
    stage->addChild(outer);
    inner->removesItself = true;
    stage->removeChild(outer);
    // The inner node takes itself out during its exit and is cleaned up at once, before the outer
    // node has finished its own exit. Neither mark may come twice.
    EXPECT_EQ(takeDiary(), "+outer +inner -inner xinner -outer xouter ");
    EXPECT_EQ(inner->getParent(), nullptr);  // valid to the end of the frame
    emptyAutoreleasePool();
    EXPECT_EQ(takeDiary(), "~outer ~inner ");
    stage->onExit();
}

TEST_F(NodeTest, RefusesASecondParentAndCircles) {
    Held<Node> a = Node::create(), b = Node::create(), c = Node::create();
    a->addChild(b);
    b->addChild(c);
    // This would close a circle. The calls below offer a second parent, the node itself and null;
    // all of them are refused without changing the tree.
    c->addChild(a);
    a->addChild(c);
    a->addChild(a);
    a->addChild(nullptr);
    EXPECT_EQ(a->getChildCount(), 1);
    EXPECT_EQ(a->getParent(), nullptr);
    EXPECT_EQ(c->getParent(), b);
    // The parent a still holds b, so b lives until a is gone and the pool is empty. The test's own
    // hold keeps c alive to be asked.
    b = nullptr;
    a = nullptr;
    emptyAutoreleasePool();
    EXPECT_EQ(c->getParent(), nullptr) << "a dead parent leaves no link behind";
}

TEST_F(NodeTest, WhatADestructorDoesToItsNodeHasNoEffect) {
    class Clinging : public Node {
    public:
        ~Clinging() override {
            // The count has already run out, so neither the retain nor the pool may bring the node
            // back, and the row must not end up with a parent that is about to vanish.
            retain();
            autorelease();
            addChild(row);
        }
        Held<Node> row;
    };
    Held<Node> row = Node::create();
    make<Clinging>()->row = row;
    emptyAutoreleasePool();
    EXPECT_EQ(row->getParent(), nullptr);
}

// A parent's loop over its children goes on whatever they do to the list.
class Meddler : public Node {
public:
    // Removes siblings on both sides of itself and adds a new one while the parent is still
    // bringing its children on stage.
    void onEnter() override {
        Node::onEnter();
        for (Node* victim : victims) {
            victim->removeFromParent();
        }
        if (newcomer) getParent()->addChild(newcomer);
    }
    std::vector<Node*> victims;
    // Held, because nothing else keeps the newcomer once the pool is emptied; the victims are kept
    // by the tree.
    Held<Node> newcomer;
};

TEST_F(NodeTest, ListsMayChangeWhileTheyAreWalked) {
    Held<Node> stage = Node::create();
    auto* meddler = make<Meddler>();
    Node* before = Witness::create("before", diary);
    Node* after = Witness::create("after", diary);
    stage->addChild(before);
    stage->addChild(meddler);
    stage->addChild(after);
    meddler->victims = {before, after};
    meddler->newcomer = Witness::create("new", diary);
    stage->onEnter();
    // The node after the meddler was removed before its turn, so it is cleaned up without ever
    // entering or leaving. The newcomer enters exactly once, although it joined during the walk.
    EXPECT_EQ(takeDiary(), "+before -before xbefore xafter +new ");
    stage->onExit();
    stage->removeAllChildren();
    EXPECT_EQ(stage->getChildCount(), 0);
}

// Does something in one of its hooks before it calls the base.
class Rash : public Witness {
public:
    // The action runs before the mark is written, so whatever it causes stands in the diary ahead
    // of this hook's own mark.
    void onEnter() override {
        if (inEnter) inEnter();
        Witness::onEnter();
    }
    void onExit() override {
        if (inExit) inExit();
        Witness::onExit();
    }
    void cleanup() override {
        if (inCleanup) inCleanup();
        Witness::cleanup();
    }
    std::function<void()> inEnter, inExit, inCleanup;
};

TEST_F(NodeTest, ANodeMayRemoveItselfInAnyOfItsHooks) {
    Held<Node> stage = Node::create();
    stage->onEnter();
    struct Case {
        std::function<void()> Rash::*hook;
        const char* seen;  // each hook once, whatever the order
    };
    // Removal before the base call cleans up first, but the enter still completes and is then
    // matched by an exit, so the node does not stay on stage.
    const Case cases[] = {{&Rash::inEnter, "xrash +rash -rash "},
                          {&Rash::inExit, "+rash xrash -rash "},
                          {&Rash::inCleanup, "+rash -rash xrash "}};
    for (const Case& c : cases) {
        auto* rash = Witness::create<Rash>("rash", diary);
        rash->*c.hook = [=] { rash->removeFromParent(); };
        stage->addChild(rash);
        // For the enter case the node has already gone, and this second call does nothing. In the
        // other two it starts the removal during which the hook calls it again.
        rash->removeFromParent();
        EXPECT_FALSE(rash->isOnStage());
        EXPECT_EQ(stage->getChildCount(), 0);
        EXPECT_EQ(takeDiary(), c.seen);
    }
    stage->onExit();
}

TEST_F(NodeTest, AListMayBeDroppedWhileItIsEmptied) {
    for (bool all : {true, false}) {
        // Made without the pool, so the release in the row's cleanup is the last one and destroys
        // the list in the middle of its own method. Nothing may touch the list after that.
        Node* list = new Node;
        auto* row = Witness::create<Rash>("row", diary);
        list->addChild(row);
        row->inCleanup = [=] { list->release(); };
        all ? list->removeAllChildren() : list->removeChild(row);
        EXPECT_EQ(takeDiary(), "xrow ");
    }
}

TEST_F(NodeTest, AChildMayCloseItsDialogWhileItEntersAndBringItBackWhileItLeaves) {
    Held<Node> stage = Node::create();
    stage->onEnter();
    Held<Node> dialog = Witness::create("dialog", diary);
    auto* child = Witness::create<Rash>("child", diary);
    Node* sibling = Witness::create("sibling", diary);
    dialog->addChild(child);
    dialog->addChild(sibling);
    // The dialog is taken away while its children are still entering. Its exit comes at once, the
    // child that asked completes its enter and is sent off again, and the walk stops before the
    // sibling.
    child->inEnter = [&] { dialog->removeFromParent(false); };
    stage->addChild(dialog);
    EXPECT_EQ(takeDiary(), "+dialog -dialog +child -child ") << "the sibling never came on stage";

    child->inEnter = nullptr;
    stage->addChild(dialog);
    EXPECT_EQ(takeDiary(), "+dialog +child +sibling ");
    bool comesBack = true;
    child->inExit = [&] {
        // The exchange lets this act only once. Without it the stage's own exit at the end would
        // bring the dialog back yet again.
        if (!std::exchange(comesBack, false)) return;
        stage->removeChild(dialog, false);
        stage->addChild(dialog);
    };
    dialog->removeFromParent();
    // The hook's later addChild wins: the removal that was under way must not finish its work on a
    // dialog that has a parent again.
    EXPECT_EQ(dialog->getParent(), stage);
    EXPECT_TRUE(dialog->isOnStage() && sibling->isOnStage());
    takeDiary();
    stage->onExit();
    stage->removeAllChildren();
}

TEST_F(NodeTest, ScalingTurningAndSkewingWorkAboutTheAnchor) {
    Held<Node> parent = Node::create();
    Node* child = Node::create();
    parent->addChild(child);
    parent->setContentSize({100, 50});
    parent->setAnchorPoint({0.5f, 0});
    parent->setPosition({300, 200});
    parent->setScale(-2, 1);
    child->setPosition({10, 5});
    // The anchor is the parent's point (50, 0), lying at (300, 200). The child is 40 to its left,
    // and the scale of -2 turns that into 80 to the right, giving 380 and 205.
    Point world = child->toWorld({});
    EXPECT_NEAR(world.x, 300 + 2 * 40, 1e-3);
    EXPECT_NEAR(world.y, 205, 1e-3);
    Point back = child->toNode(world);
    EXPECT_NEAR(back.x, 0, 1e-3);
    EXPECT_NEAR(back.y, 0, 1e-3);

    parent->setScale(1);
    parent->setRotation(90);  // clockwise: what was up now points right
    Point up = parent->toWorld({50, 10});
    EXPECT_NEAR(up.x, 310, 1e-3);
    EXPECT_NEAR(up.y, 200, 1e-3);

    // A width of zero cannot be undone by any inverse, so the answer is the origin instead of a
    // division by zero.
    parent->setScaleX(0);
    EXPECT_EQ(child->toNode({7, 7}), Point()) << "never an infinite value";
}

TEST_F(NodeTest, ALayerLiesAtItsPositionAndGrowsFromItsCentre) {
    Held<Layer> layer = Layer::create();
    layer->setPosition({40, 20});
    EXPECT_EQ(layer->getBoundingBox(), Rect(40, 20, 1280, 720));
    layer->setScale(0.5f);
    // Scaling is about the centre: half of 1280 x 720 leaves a margin of 320 at each side and 180
    // above and below, while the position still names the unscaled corner.
    EXPECT_EQ(layer->getBoundingBox(), Rect(40 + 320, 20 + 180, 640, 360));
}

class Target : public Object {
public:
    void call(int& count) { ++count; }
};

class TargetNode : public Node {
public:
    void call(int& count) { ++count; }
};

TEST_F(NodeTest, CallbacksHoldObjectsAndWatchNodes) {
    int calls = 0;
    auto* object = new Target;
    auto* node = new TargetNode;
    Callback<int&> toObject(object, &Target::call), toNode(node, &TargetNode::call);
    // The callback holds a plain object, so it survives the loss of its creator's reference and is
    // freed with the callback.
    object->release();
    toObject(calls);
    toNode(calls);
    EXPECT_EQ(calls, 2);
    // A node is only watched. Its release destroys it, after which the callback counts as empty
    // and calling it does nothing.
    node->release();
    EXPECT_FALSE(toNode);
    toNode(calls);
    EXPECT_EQ(calls, 2);
}

}  // namespace
