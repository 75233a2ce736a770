// The way of fingers and keys: the search for the node that is meant, and the two routes.
#include "engine/input.h"

#include <future>
#include <string>

#include "engine/application.h"
#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// Shared by all tests, so the fixture's constructor empties it.
std::string heard;  // what all listeners of a test were told, in order

// Puts a blank between entries but none before the first, so a test can compare with one plain
// string.
void hear(const std::string& what) {
    heard += (heard.empty() ? "" : " ") + what;
}

// Answers every event that its word accepts, or lets all of them go on.
struct Listener : Node {
    std::string name;
    bool answers = true;
    Point last;

    // Returning 0 lets the event go on to the next node. Otherwise the base class decides by the
    // node's word. The point is noted in both cases, in this node's own space.
    uint32_t qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) override {
        hear(name);
        last = point;
        return answers ? Node::qmOnNativeTouchEvent(point, event, touch) : 0;
    }
};

struct Delegate : Node, TouchDelegate {
    std::string name;
    bool claims = true;

    // Tells first and then returns claims, so a delegate that doesn't want the finger is still
    // heard.
    bool began(Touch* touch) override { return tell("down", touch), claims; }
    void moved(Touch* touch) override { tell("move", touch); }
    void ended(Touch* touch) override { tell("up", touch); }
    void cancelled(Touch* touch) override { tell("lost", touch); }
    // Adds no blank after the name, so names are given with one at the end: "fight " and finger 0
    // make "fight down0".
    void tell(const char* what, Touch* touch) { hear(name + what + std::to_string(touch->getId())); }
};

struct Dispatcher : qmNativeTouchDispatcher {
    void handleTouchesBegin(int n, int* ids, float* xs, float* ys) override { tell("down", n, ids, xs, ys); }
    void handleTouchesMove(int n, int* ids, float* xs, float* ys) override { tell("move", n, ids, xs, ys); }
    void handleTouchesEnd(int n, int* ids, float* xs, float* ys) override { tell("up", n, ids, xs, ys); }
    void handleTouchesCancel(int n, int* ids, float* xs, float* ys) override {
        // A count of 0 means that every finger is lost at once, which is not the same as a list of
        // lost ones.
        n ? tell("lost", n, ids, xs, ys) : hear("all lost");
    }
    void handleKeypad(int type) override { hear("key" + std::to_string(type)); }

    // After several fingers in one call, last holds the place of the final one.
    void tell(const char* what, int count, int* ids, float* xs, float* ys) {
        for (int i = 0; i < count; ++i) {
            hear(what + std::to_string(ids[i]));
            last = {xs[i], ys[i]};
        }
    }

    Point last;
};

struct KeyLayer : Layer {
    std::string name;
    void backKeyPressed() override { hear(name + "back"); }
    void menuKeyPressed() override { hear(name + "menu"); }
};

class TouchTest : public EngineTest {
protected:
    TouchTest() { heard.clear(); }

    // T needs a name member. The parent holds the node from here on; the pointer returned is just
    // for looking.
    template <class T>
    T* add(const char* name, Node* parent, Rect box, int z = 0) {
        T* node = make<T>();
        node->name = name;
        node->setPosition(box.origin());
        node->setContentSize(box.size());
        parent->addChild(node, z);
        return node;
    }
    Listener* listener(const char* name, Node* parent, Rect box, int z = 0) {
        Listener* node = add<Listener>(name, parent, box, z);
        // Makes the node reachable for the search. Nodes made with add alone get no touch word.
        node->setTouchFlags(touch::kItemWord);
        return node;
    }

    Node* find(Point p, uint32_t event = touch::kClick) {
        return scene->qmGetChildNodeFromPoint(p, event | touch::kSearchChildren);
    }
    // Returns who was asked, then " > " and who took the event. If nobody was asked the text
    // starts with that blank, as in " > none".
    std::string send(Point p, uint32_t event, int method = 0) {
        heard.clear();
        Node* taker = scene->qmDisptchTouchEvent(p, event, nullptr, method);
        auto listener = dynamic_cast<Listener*>(taker);
        return heard + " > " + (listener ? listener->name : "none");
    }
    // Fills the slot; the first frame tells those who lose their fingers.
    Held<Dispatcher> fillSlot() {
        // The test holds the dispatcher beside the slot, so it can still be looked at after the
        // slot is emptied.
        Held<Dispatcher> dispatcher = makeHeld<Dispatcher>();
        input().setDispatcher(dispatcher);
        return dispatcher;
    }
};

}  // namespace

// ---- the search

TEST_F(TouchTest, TheNodeDrawnLastIsFound) {
    Listener* below = listener("below", scene, {0, 0, 100, 100}, 1);
    // Both have z 1, so the one added later is drawn on top. The boxes share x from 50 to 100;
    // there 75 finds this one, until the other gets z 2.
    Listener* above = listener("above", scene, {50, 0, 100, 100}, 1);
    EXPECT_EQ(find({75, 50}), above);
    EXPECT_EQ(find({25, 50}), below);
    EXPECT_EQ(find({175, 50}), nullptr);
    below->setZ(2);
    EXPECT_EQ(find({75, 50}), below);
}

TEST_F(TouchTest, SomeNodesAreOutOfReach) {
    Listener* button = listener("button", scene, {0, 0, 100, 100});
    Node* panel = Node::create();
    panel->setContentSize({100, 100});
    scene->addChild(panel);
    Listener* covered = listener("covered", panel, {0, 0, 100, 100});
    // The covered node lies over the button, so each change below that puts it out of reach shows
    // up as the button.
    auto found = [&] { return find({50, 50}); };
    EXPECT_EQ(found(), covered);

    panel->setVisible(false);
    EXPECT_EQ(found(), button) << "hidden";
    panel->setVisible(true);
    panel->setTouchFlags(0);
    EXPECT_EQ(found(), button) << "the word 0 takes the whole subtree out";
    panel->setTouchFlags(touch::kNodeWord);
    // The panel is now 40 wide and the point is at 50. The child's own box still covers the point,
    // but the search doesn't get past the panel.
    panel->setContentSize({40, 100});
    EXPECT_EQ(found(), button) << "outside a box on the way";
    panel->setContentSize({});
    EXPECT_EQ(found(), button) << "a box without a size cuts its children off";
    panel->setContentSize({100, 100});
    panel->setScale(0);
    EXPECT_EQ(found(), button) << "shrunk to nothing";
    panel->setScale(1);
    // The panel is in order again here; the word of the node itself has no click in it.
    covered->setTouchFlags(touch::kNodeWord | touch::kSlide);
    EXPECT_EQ(found(), button) << "accepts other events";
}

TEST_F(TouchTest, PointsArriveInTheSpaceOfTheNodeThatTakesThem) {
    Node* panel = Node::create();
    panel->setPosition({100, 100});
    panel->setContentSize({200, 200});
    panel->setScale(2);
    scene->addChild(panel);
    Listener* button = listener("button", panel, {10, 20, 50, 50});
    // The way down undoes position and scale: (130 - 100) / 2 - 10 = 5 across and (150 - 100) / 2
    // - 20 = 5 up.
    EXPECT_EQ(send({130, 150}, touch::kPress), "button > button");
    EXPECT_EQ(button->last, (Point{5, 5}));
}

TEST_F(TouchTest, ChildrenOrTheNodeItselfComeFirst) {
    Listener* list = listener("list", scene, {0, 0, 100, 100});
    Listener* row = listener("row", list, {0, 0, 100, 100});
    // Method 0 asks the children before the node, method 1 the node before its children.
    EXPECT_EQ(send({50, 50}, touch::kPress, 0), "row > row");
    EXPECT_EQ(send({50, 50}, touch::kPress, 1), "list > list");

    row->answers = false;
    EXPECT_EQ(send({50, 50}, touch::kPress, 0), "row list > list") << "a refused event goes on";
    list->answers = false;
    EXPECT_EQ(send({50, 50}, touch::kPress, 1), "list row > none");
}

TEST_F(TouchTest, TheStartOfASearchIsNotTestedAgainstItsBox) {
    Listener* list = listener("list", scene, {0, 0, 100, 100});
    // The point lies far above the list's box of 100 x 100, but the list is where the search
    // starts, so it is asked anyway.
    EXPECT_EQ(list->qmDisptchTouchEvent({50, 400}, touch::kPress, nullptr, 1), list);
}

TEST_F(TouchTest, KeysReachNodesAwayFromTheirPoint) {
    Listener* dialog = listener("dialog", scene, {300, 300, 100, 100});
    // With kKeys in its word the dialog gets the back key although the point (0, 0) is outside its
    // box. That works with method 0 but not with method 1, and a press at the same point finds
    // nobody.
    dialog->setTouchFlags(touch::kNodeWord | touch::kKeys | touch::kPress);
    EXPECT_EQ(send({0, 0}, touch::kBackKey), "dialog > dialog");
    EXPECT_EQ(send({0, 0}, touch::kBackKey, 1), " > none");
    EXPECT_EQ(send({0, 0}, touch::kPress), " > none");
}

TEST_F(TouchTest, AHookMayCloseItsDialogAndLetTheEventGoOn) {
    struct Closer : Listener {
        uint32_t qmOnNativeTouchEvent(Point, uint32_t, Touch*) override {
            hear(name);
            // Takes away the dialog while the search is still among its children, and returns 0 to
            // send the event on. The search must then skip the button, which is next in line but
            // no longer on the stage.
            getParent()->removeFromParent();
            return 0;
        }
    };
    listener("below", scene, {0, 0, 100, 100});
    Listener* dialog = listener("dialog", scene, {0, 0, 100, 100});
    listener("button", dialog, {0, 0, 100, 100});
    add<Closer>("closer", dialog, {0, 0, 100, 100})->setTouchFlags(touch::kItemWord);
    EXPECT_EQ(send({50, 50}, touch::kClick), "closer below > below") << "nothing in the closed dialog";
}

TEST_F(TouchTest, ANodeMayDropItselfInItsOwnHook) {
    struct Dropper : Listener {
        Held<Dropper>* owner;
        uint32_t qmOnNativeTouchEvent(Point, uint32_t event, Touch*) override {
            removeFromParent();
            *owner = nullptr;
            // The tree and the owner have both let go by now, so the name can be read only because
            // the search holds the node while its hook runs.
            hear(name);
            return event;
        }
    };
    for (bool inTree : {true, false}) {
        Held<Dropper> dropper = make<Dropper>();
        // Drops the reference left from creation. Without this the node would live on anyway, and
        // the test would prove nothing.
        emptyAutoreleasePool();
        dropper->owner = &dropper;
        dropper->name = "dropper";
        dropper->setContentSize({100, 100});
        dropper->setTouchFlags(touch::kItemWord);
        if (inTree) scene->addChild(dropper);
        // Outside the tree the dropper is itself the start of the search, so the start has to be
        // held as well as the nodes that are found.
        Node* start = inTree ? static_cast<Node*>(scene) : dropper.get();
        Node* taker = start->qmDisptchTouchEvent({50, 50}, touch::kClick, nullptr, 0);
        ASSERT_TRUE(taker);
        EXPECT_EQ(taker->getContentSize(), (Size{100, 100})) << "the caller goes on using it";
    }
}

TEST_F(TouchTest, ATapOnADrawnCornerLandsOnThatCorner) {
    for (auto policy : {ResolutionPolicy::fill, ResolutionPolicy::showAll}) {
        view().open(1600, 1000, View::Mode::nothing);
        view().setDesign(kDesignSize, policy);
        Layer* page = Layer::create({255, 0, 0, 255});
        // The upper right corner is at (200 + 300, 100 + 400) = (500, 500), the place that the
        // touch has to give back under both policies.
        page->setPosition({200, 100});
        page->setContentSize({300, 400});
        scene->addChild(page);
        frame();
        ASSERT_EQ(drawn().size(), 1u);
        Rect box = drawn()[0].bounds();  // pixels from the bottom left; fingers count from the top left
        Touch touch;
        // Turns the corner from pixels counted upwards into pixels counted downwards in a window
        // 1000 high.
        touch.setFramePosition(box.right(), 1000 - box.top());
        EXPECT_NEAR(touch.getLocation().x, 500, 0.01f);
        EXPECT_NEAR(touch.getLocation().y, 500, 0.01f);
        page->removeFromParent();
    }
}

// ---- the dispatcher's route

TEST_F(TouchTest, FingersGetTheLowestFreeNumber) {
    Held<Dispatcher> dispatcher = fillSlot();
    // The device's own numbers are mapped to small ones: 71 becomes 0 and 72 becomes 1. When 71
    // goes up, 0 is free again and 74 gets it, while 72 stays 1.
    fingerDown(10, 10, 71);
    fingerDown(20, 10, 72);
    fingerDown(30, 10, 73);  // a third one is not reported
    fingerMove(35, 10, 73);
    fingerUp(10, 10, 71);
    fingerUp(35, 10, 73);
    fingerDown(40, 10, 74);
    fingerMove(50, 10, 72);
    frame();
    EXPECT_EQ(heard, "down0 down1 up0 down0 move1");
    // The finger was sent at y 10: the test's helpers count from the bottom, the dispatcher gets
    // its places from the top.
    EXPECT_EQ(dispatcher->last, (Point{50, 710})) << "pixels from the top left";

    heard.clear();
    input().fingersLost();
    // Finger 72 was lost in the line above, so its late end is not reported.
    fingerUp(50, 10, 72);
    frame();
    EXPECT_EQ(heard, "lost0 lost1");
}

TEST_F(TouchTest, OnlyTheLastPlaceInAFrameCounts) {
    Held<Dispatcher> dispatcher = fillSlot();
    fingerDown(0, 0);
    // Thirty moves of one finger with nothing in between shrink to a single one that carries the
    // last place, 30.
    for (int x = 1; x <= 30; ++x) {
        fingerMove(float(x), 0);
    }
    frame();
    EXPECT_EQ(heard, "down0 move0");
    EXPECT_EQ(dispatcher->last.x, 30);
}

TEST_F(TouchTest, TheSlotDecidesTheRoute) {
    input().addDelegate(add<Delegate>("fight ", scene, {}), 0, true);
    KeyLayer* layer = add<KeyLayer>("layer ", scene, {});
    layer->reportKeys(true);
    // With an empty slot the delegates get the finger and the layer gets the key. Once the slot is
    // filled, both go to the dispatcher and neither of the others hears a thing.
    tap(10, 10);
    backKey();
    EXPECT_EQ(heard, "fight down0 fight up0 layer back");

    heard.clear();
    Held<Dispatcher> dispatcher = fillSlot();
    tap(10, 10);
    backKey();
    EXPECT_EQ(heard, "down0 up0 key1");
}

// A phone's fingers and keys arrive while the renderer's thread is in the middle of a frame.
TEST_F(TouchTest, WhatAnotherThreadReportsArrivesWholeAndInOrder) {
    Held<Dispatcher> dispatcher = fillSlot();
    auto device = std::async(std::launch::async, [] {
        std::string sent;
        // Each finger goes up before the next comes down, so every one of them gets the number 0.
        for (int i = 0; i < 20000; ++i) {
            input().fingerDown(i, 10, 10);
            input().fingerUp(i, 10, 10);
            input().key(kKeypadBack);
            sent += " down0 up0 key1";
        }
        // Cuts off the first blank, which hear doesn't write either.
        return sent.substr(1);
    });
    while (device.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
        // Calls the listeners on this thread, so heard needs no lock; the other thread writes to a
        // string of its own.
        input().deliver();
    }
    // Fetches what was reported after the last turn of the loop.
    frame();
    // Compares with == so that a failure doesn't print two texts of some 300,000 letters each.
    EXPECT_TRUE(heard == device.get());
}

TEST_F(TouchTest, AFingerThatIsDownWhenTheSlotChangesIsSilentAfterwards) {
    Delegate* fight = add<Delegate>("fight ", scene, {});
    input().addDelegate(fight, 0, false);
    fingerDown(10, 10);
    frame();
    Held<Dispatcher> dispatcher = fillSlot();
    // The change has ended this finger for the delegate, and the dispatcher never saw it go down,
    // so neither of them hears the move or the end.
    fingerMove(20, 10);
    frame();
    fingerUp(20, 10);
    frame();
    EXPECT_EQ(heard, "fight down0 fight lost0");

    heard.clear();
    fingerDown(10, 10, 1);
    frame();
    // Now the other way round: the old dispatcher is told "all lost" at the next step, before the
    // delegate gets the new finger. The end of finger 1 is heard by nobody.
    input().setDispatcher(nullptr);
    EXPECT_EQ(dispatcher->getReferenceCount(), 2) << "held until the next input step";
    fingerUp(10, 10, 1);
    fingerDown(30, 30, 2);
    frame();
    EXPECT_EQ(heard, "down0 all lost fight down0");
    EXPECT_EQ(dispatcher->getReferenceCount(), 1);
}

TEST_F(TouchTest, ASlotClearedByATouchGetsNothingMoreOfTheSameFrame) {
    struct Leaver : Dispatcher {
        void handleTouchesEnd(int n, int* ids, float* xs, float* ys) override {
            Dispatcher::handleTouchesEnd(n, ids, xs, ys);
            // Empties the slot from inside the dispatcher's own method. The slot had the last
            // reference, so the dispatcher must be kept until this call is over.
            input().setDispatcher(nullptr);
        }
    };
    input().addDelegate(add<Delegate>("fight ", scene, {}), 0, true);
    auto leaver = new Leaver;
    input().setDispatcher(leaver);
    leaver->release();
    fingerDown(10, 10, 1);
    fingerDown(20, 20, 2);
    fingerUp(10, 10, 1);
    fingerMove(30, 30, 2);
    // Comes after the change in the same frame, so it waits for the next one, where the delegate
    // gets it. The move before it is lost, as its finger went down on the old route.
    fingerDown(40, 40, 1);
    frame();
    EXPECT_EQ(heard, "down0 down1 up0");
    frame();
    EXPECT_EQ(heard, "down0 down1 up0 all lost fight down0");
}

TEST_F(TouchTest, AtTheEndOfTheProgramTheDispatcherIsToldAndReleasedAtOnce) {
    Held<Dispatcher> dispatcher = fillSlot();
    frame();
    // Once the end is asked for, there may be no further input step to do the work, so emptying
    // the slot tells and releases the dispatcher on the spot.
    director().requestEnd();
    input().setDispatcher(nullptr);
    EXPECT_EQ(heard, "all lost");
    EXPECT_EQ(dispatcher->getReferenceCount(), 1);
}

// What holds dialogs or watches models lets go of them while the models still live.
TEST_F(TouchTest, FingersThatAreDownAtTheEndAreLostBeforeTheGameGoes) {
    struct Game : Application {
        bool onLaunch() override { return true; }
        void onGameExit() override {
            input().setDispatcher(nullptr);
            hear("exit");
        }
    };
    // Not a node, so no leaving of a scene can end its finger; the end of the program has to do
    // it, before onGameExit.
    struct Joystick : Object, TouchDelegate {
        bool began(Touch*) override { return true; }
        void cancelled(Touch*) override { hear("joystick lost"); }
    };
    Game game;
    game.launch();
    Held<Joystick> joystick = makeHeld<Joystick>();
    input().addDelegate(joystick.get(), 0, true);
    fingerDown(10, 10);
    frame();
    director().end();
    EXPECT_EQ(heard, "joystick lost exit");

    // No finger is down in these rounds, yet the dispatcher is told. onGameExit empties the slot
    // in both, and still "all lost" is heard just once.
    for (bool takenOutBefore : {true, false}) {
        heard.clear();
        game.launch();
        // The result is dropped, so the slot alone holds the dispatcher.
        fillSlot();
        frame();
        if (takenOutBefore) input().setDispatcher(nullptr);
        director().end();
        EXPECT_EQ(heard, "all lost exit");
    }
}

// ---- the delegates' route

TEST_F(TouchTest, DelegatesAreAskedInOrderUntilOneKeepsTheFinger) {
    auto add = [&](const char* name, int priority, bool swallow) {
        // The lambda hides the fixture's method of the same name, hence the full name here.
        Delegate* delegate = TouchTest::add<Delegate>(name, scene, {});
        input().addDelegate(delegate, priority, swallow);
        return delegate;
    };
    add("fight ", 10, true);
    add("older ", -128, false);
    Delegate* newer = add("newer ", -128, false);
    Delegate* box = add("box ", -129, true);
    box->claims = false;
    tap(10, 10);
    // Lower numbers are asked first: -129, -128, then 10. Between equals the one added later comes
    // first. The box refuses the finger, so it isn't told of the end either.
    EXPECT_EQ(heard, "box down0 newer down0 older down0 fight down0 newer up0 older up0 fight up0");

    heard.clear();
    box->claims = true;
    tap(10, 10);
    // Now the box claims the finger, and as it was added to swallow, nobody after it is asked.
    EXPECT_EQ(heard, "box down0 box up0");

    heard.clear();
    // Still on the list of delegates, but a node off the stage is passed over.
    box->removeFromParent();  // off stage
    EXPECT_TRUE(input().hasDelegate(newer));
    input().removeDelegate(newer);
    // Removing a delegate that is no longer there does nothing.
    input().removeDelegate(newer);
    EXPECT_FALSE(input().hasDelegate(newer));
    tap(10, 10);
    EXPECT_EQ(heard, "older down0 fight down0 older up0 fight up0");

    heard.clear();
    fingerDown(10, 10);
    frame();
    // The first finger is already with its delegates, so they still hear its end. The second comes
    // down after this and finds nobody.
    scene->setVisible(false);
    fingerDown(10, 10, 1);
    fingerUp(10, 10);
    frame();
    EXPECT_EQ(heard, "older down0 fight down0 older up0 fight up0") << "hidden nodes take no new finger";
}

TEST_F(TouchTest, ADelegateMayDropItselfAndOthersWhileItIsAsked) {
    struct Quitter : Delegate {
        Held<Delegate> other;
        bool began(Touch* touch) override {
            // Takes out the delegate that is next in line while the line is being walked. It must
            // not be asked after that, though it was there when the finger came down.
            input().removeDelegate(other);
            other = nullptr;
            removeFromParent();
            return Delegate::began(touch);
        }
    };
    Quitter* quitter = add<Quitter>("quitter ", scene, {});
    quitter->other = make<Delegate>();
    input().addDelegate(quitter, 0, false);
    input().addDelegate(quitter->other.get(), 1, false);
    input().addDelegate(add<Delegate>("last ", scene, {}), 2, false);
    tap(10, 10);
    // The quitter claims the finger, but it has left the stage by then and hears no end. The last
    // one is served as if nothing had happened.
    EXPECT_EQ(heard, "quitter down0 last down0 last up0");
}

TEST_F(TouchTest, ADelegateThatFillsTheSlotEndsTheFingerForTheOthers) {
    struct Leaver : Delegate {
        void ended(Touch* touch) override {
            Delegate::ended(touch);
            // The new dispatcher starts with one reference and the slot adds its own; the release
            // in the next line gives back the first, so the slot is left as the owner.
            input().setDispatcher(new Dispatcher);
            input().getDispatcher()->release();
        }
    };
    input().addDelegate(add<Leaver>("leaver ", scene, {}), 0, false);
    input().addDelegate(add<Delegate>("fight ", scene, {}), 1, false);
    tap(10, 10);
    // The second delegate was due to hear of the same end. Since the route has changed in the
    // meantime, it is told that the finger is lost.
    EXPECT_EQ(heard, "leaver down0 fight down0 leaver up0 fight lost0") << "no click after the change";
}

TEST_F(TouchTest, EveryFingerIsATouchOfItsOwn) {
    struct Stepper : Delegate {
        void moved(Touch* touch) override {
            // The step counts from the last place of this same finger. For the second one that is
            // 203 - 200 = 3, not the distance from the first finger at 105.
            Point step = touch->getLocation() - touch->getPreviousLocation();
            hear(std::to_string(touch->getId()) + ":" + std::to_string(int(step.x)));
        }
    };
    input().addDelegate(add<Stepper>("", scene, {}), 0, true);
    fingerDown(100, 10, 1);
    fingerDown(200, 10, 2);
    fingerMove(105, 10, 1);
    fingerMove(203, 10, 2);
    // Not merged with the move to 105, because a move of the other finger lies between them; so
    // two steps are heard, 5 and 2.
    fingerMove(107, 10, 1);
    frame();
    EXPECT_EQ(heard, "down0 down1 0:5 1:3 0:2");
}

// ---- keys and typed text

TEST_F(TouchTest, TheBackKeyGoesToTheTopmostLayerThatWantsIt) {
    auto layer = [&](const char* name, Node* parent, int z) {
        KeyLayer* added = add<KeyLayer>(name, parent, {}, z);
        added->reportKeys(true);
        return added;
    };
    KeyLayer* main = layer("main ", scene, 0);
    KeyLayer* dialog = layer("dialog ", scene, 5);
    // Has z -1 and so lies behind its parent: once the page stops listening, the dialog itself
    // gets the key.
    layer("behind ", dialog, -1);
    KeyLayer* page = layer("page ", dialog, 0);
    layer("hidden ", scene, 9)->setVisible(false);
    // On top of everything, but it never asked for keys, so it must not swallow them. The hidden
    // layer before it asked, but can't be seen.
    add<KeyLayer>("deaf ", scene, {}, 9);

    backKey();
    page->reportKeys(false);
    backKey();
    dialog->removeFromParent();
    input().key(kKeypadMenu);
    frame();
    main->reportKeys(false);
    // No layer that wants keys is left on the stage, so this one goes unheard.
    backKey();
    EXPECT_EQ(heard, "page back dialog back main menu");
}

TEST_F(TouchTest, TypedTextGoesToTheFieldAndEscapeOnlyClosesTheKeyboard) {
    struct Field : Node, TextInputDelegate {
        bool takesText() const override { return true; }
        void insertText(const XString& text) override { hear(text.c_str()); }
        void deleteBackward() override { hear("delete"); }
    };
    // The slot is filled during the whole test: typed text goes to the field all the same, and the
    // dispatcher gets just the keys that the keyboard leaves over.
    Held<Dispatcher> dispatcher = fillSlot();
    Field* field = make<Field>();
    scene->addChild(field);
    // No field is attached yet, so the text is dropped and not kept for the one that attaches
    // next.
    type("nobody listens");
    ASSERT_TRUE(field->attach());
    type("铜币");
    input().backspace();
    // Closes the keyboard and is used up by that, so no "key1" is heard here.
    backKey();
    EXPECT_EQ(heard, "铜币 delete");
    EXPECT_EQ(input().getTextReceiver(), nullptr);

    ASSERT_TRUE(field->attach());
    // Enter closes the field before the back key is looked at, so this time the key finds no open
    // keyboard and goes to the dispatcher.
    input().enter();
    backKey();
    EXPECT_EQ(heard, "铜币 delete key1") << "the field is closed by now";
}
