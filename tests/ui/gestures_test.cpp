// The touch dispatcher, fed through the engine's real input.
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "engine/scroll_view.h"
#include "engine/view.h"
#include "tests/game/game_test.h"
#include "tests/ui/finger.h"

using namespace engine;
using namespace engine::touch;
using Tarnhold::QuarrymoorTouchDispatcher;

namespace {

constexpr uint32_t kTaps = kItemWord, kHolds = kTaps | kLongPressHeld | kLongPressReached;
constexpr uint32_t kDrops = kNodeWord | kDrag | kDragEnd | kLeave;
constexpr Point kLeft{150, 150}, kRight{550, 150};

// Writes down what it is told: "a:press a:click ".
struct Witness : Node {
    uint32_t qmOnNativeTouchEvent(Point, uint32_t event, Touch* touch) override {
        static const std::map<uint32_t, std::string> words = {
            {kClick, "click"},           {kDoubleClick, "double"},
            {kSlide, "slide"},           {kSlideEnd, "slid"},
            {kLongPressReached, "long"}, {kLongPressMoved, "lift"},
            {kLongPressEnd, "rest"},     {kDrag, "drag"},
            {kDragEnd, "drop"},          {kPress, "press"},
            {kLeave, "leave"},           {kBackKey, "back"},
            {kMenuKey, "menu"}};
        *diary += name + (event & kThroughHook ? "~" : ":") + words.at(event & ~kThroughHook) + " ";
        if (event == kSlide) travelled += touch->getLocation().x - touch->getPreviousLocation().x;
        if (reaction) reaction(event);
        return claims ? event & getTouchFlags() : 0;
    }

    std::string name, *diary = nullptr;
    std::function<void(uint32_t)> reaction;
    bool claims = true;
    float travelled = 0;
};

class Gestures : public GameTest {
protected:
    // 200 points square.
    Witness* add(const char* name, Point centre, uint32_t word, Node* parent = nullptr) {
        auto* node = make<Witness>();
        node->name = name;
        node->diary = &diary;
        node->setContentSize({200, 200});
        node->setPosition(centre - Point{100, 100});
        node->setTouchFlags(word);
        (parent ? parent : director().getRunningScene())->addChild(node);
        return node;
    }
    static void send(void (Input::*what)(int64_t, float, float), Point point, int id) {
        finger::report(what, point, id);
        frame(0.01f);
    }
    static void down(Point point, int finger = 0) { send(&Input::fingerDown, point, finger); }
    static void move(Point point, int finger = 0) { send(&Input::fingerMove, point, finger); }
    static void up(Point point, int finger = 0) { send(&Input::fingerUp, point, finger); }
    static void tap(Point point, int finger = 0) {
        down(point, finger);
        up(point, finger);
    }
    static QuarrymoorTouchDispatcher& dispatcher() { return *QuarrymoorTouchDispatcher::installed(); }
    std::string told() { return std::exchange(diary, {}); }
    std::string toldOfKey(KeypadType key = kKeypadBack) {
        input().key(key);
        frame();
        return told();
    }

    std::string diary;
};

TEST_F(Gestures, AClickWaitsOnlyWhereASecondOneMeansSomething) {
    add("a", kLeft, kTaps);
    add("b", kRight, kTaps | kDoubleClick);
    tap(kLeft);
    EXPECT_EQ(told(), "a:press a:click a:leave ");

    tap(kRight);
    frame(0.29f);
    EXPECT_EQ(told(), "b:press ");
    frame(0.02f);
    EXPECT_EQ(told(), "b:click b:leave ");

    // A second finger that once slid over the screen does not spoil it.
    down({900, 600});
    down({900, 500}, 1);
    move({1000, 500}, 1);
    up({1000, 500}, 1);
    up({900, 600});
    tap(kRight);
    tap(kRight);
    frame(1);
    EXPECT_EQ(told(), "b:press b:double b:leave ");

    tap(kRight);
    tap(kLeft);
    EXPECT_EQ(told(), "b:press b:click b:leave a:press a:click a:leave ");
}

TEST_F(Gestures, AListTakesASlideFromItsRowAndKeepsItBeyondItsEdge) {
    Witness* list = add("list", kLeft, kScrollWord);
    add("row", {100, 100}, kTaps, list);
    add("other", kRight, kScrollWord);
    down(kLeft);
    move(kLeft + Point{36, 0});
    EXPECT_EQ(told(), "row:press ");
    move(kLeft + Point{37, 0});
    EXPECT_EQ(told(), "list:slide row:leave list:slide ");
    move(kRight);
    up(kRight);
    EXPECT_EQ(told(), "list:slide list:slid list:leave ");
    EXPECT_FLOAT_EQ(list->travelled, kRight.x - kLeft.x);

    dispatcher().setSlidingDistance(5);
    down(kLeft);
    move(kLeft + Point{6, 0});
    EXPECT_EQ(told(), "row:press list:slide row:leave list:slide ");
}

TEST_F(Gestures, ASmallScreenKeepsTheLeastSlidingDistance) {
    quit();
    ASSERT_TRUE(launch(320, 180));  // four points a pixel
    director().runScene(Scene::create());
    frame();
    add("list", kLeft, kScrollWord);
    down(kLeft);
    move(kLeft + Point{4 * 15, 0});
    EXPECT_EQ(told(), "list:press ");
    move(kLeft + Point{4 * 17, 0});
    EXPECT_EQ(told(), "list:slide list:slide ");
}

TEST_F(Gestures, ALongPressEndsInPlaceOrBecomesADrag) {
    Witness* item = add("item", kLeft, kTaps);
    add("slot", kRight, kDrops);
    down(kLeft);
    frame(2);
    up(kLeft);
    EXPECT_EQ(told(), "item:press item:click item:leave ");

    item->setTouchFlags(kHolds);
    down(kLeft);
    frame(0.99f);
    EXPECT_EQ(told(), "item:press ");
    frame(0.02f, 3);
    up(kLeft);
    EXPECT_EQ(told(), "item:long item:rest ");

    down(kLeft);
    frame(1.1f);
    move(kRight);
    move(kRight + Point{1, 0});
    up(kRight);
    EXPECT_EQ(told(), "item:press item:long item:lift slot:drag item:leave slot:drag slot:drop ");
}

TEST_F(Gestures, ALostFingerLeavesOnceAndClicksNothing) {
    add("a", kLeft, kHolds);
    down(kLeft);
    input().fingersLost();
    frame(1, 2);
    EXPECT_EQ(told(), "a:press a:leave ");

    down(kLeft);
    input().setDispatcher(nullptr);
    frame(1, 2);
    up(kLeft);
    EXPECT_EQ(told(), "a:press a:leave ");
}

TEST_F(Gestures, TwoFingersClickEachButtonOnce) {
    Witness* a = add("a", kLeft, kTaps);
    add("b", kRight, kTaps);
    down(kLeft);
    down(kRight, 1);
    up(kLeft);
    up(kRight, 1);
    EXPECT_EQ(told(), "a:press b:press a:leave a:click b:leave b:click ");

    Witness* page = add("page", {100, 100}, kTaps, a);
    frame(0.4f, 3);
    down(kLeft);
    down(kRight, 1);
    page->removeFromParent();
    up(kLeft);
    EXPECT_EQ(told(), "page:press b:press page:leave b:leave ") << "the other one has closed it";
}

TEST_F(Gestures, AClickGoesOnToTheOneBehindWhoeverTakesNone) {
    add("behind", kLeft, kTaps);
    add("held", kLeft, kHolds & ~kClick);
    tap(kLeft);
    EXPECT_EQ(told(), "held:press behind:click held:leave ");
}

TEST_F(Gestures, ADialogThatClosesUnderTheFingerHearsNoMoreOfIt) {
    add("below", kLeft, kTaps);
    for (bool removed : {false, true}) {
        Witness* dialog = nullptr;
        auto open = [&](uint32_t word) {
            dialog = add("dialog", kLeft, kNodeWord);
            add("buy", {100, 100}, word, dialog);
            frame(0.4f);
        };
        auto close = [&] { removed ? dialog->removeFromParent() : dialog->setVisible(false); };

        open(kTaps);
        down(kLeft);
        close();
        up(kLeft);
        EXPECT_EQ(told(), "buy:press buy:leave ");

        open(kTaps | kDoubleClick);
        tap(kLeft);
        close();
        frame(0.4f);
        EXPECT_EQ(told(), "buy:press buy:leave ") << "the click had to wait";

        open(kScrollWord);
        down(kLeft);
        move(kLeft + Point{50, 0});
        close();
        up(kLeft + Point{50, 0});
        EXPECT_EQ(told(), "buy:press buy:slide buy:slide buy:leave ");
    }
}

// Nobody can have meant it yet. A list that is built anew, though, is the same to him.
TEST_F(Gestures, WhatHasOnlyJustComeUnderAFingerTakesNoTap) {
    Witness* button = add("button", kLeft, kTaps);
    Witness* dialog = add("dialog", kLeft, kTaps);
    dialog->setTag(1);
    dialog->setVisible(false);
    for (uint32_t opening : {kPress, kClick}) {
        button->reaction = [&](uint32_t event) {
            if (event == opening) dialog->setVisible(true);
        };
        tap(kLeft);
        EXPECT_EQ(told().find("dialog"), std::string::npos) << "the tap that opened it";
        frame(0.2f);
        tap(kLeft);
        tap(kLeft + Point{60, 60}, 1);
        EXPECT_EQ(told(), "") << "nor the next ones";

        frame(0.3f);
        dialog->reaction = [&](uint32_t event) {
            if (event == kClick) dialog->setVisible(false);
        };
        tap(kLeft);
        EXPECT_EQ(told(), "dialog:press dialog:click ");
        frame(0.2f);
        tap(kLeft);
        EXPECT_EQ(told(), "") << "what it uncovers";
        frame(0.3f);
    }

    button->reaction = nullptr;
    for (int buys = 0; buys < 3; ++buys) {
        tap(kLeft);
        EXPECT_EQ(told(), "button:press button:click button:leave ");
        button->removeFromParent();
        button = add("button", kLeft, kTaps);
    }
    tap(kLeft);
    dispatcher().turnPage(*button, true);  // as a page does that turns
    tap(kLeft);
    EXPECT_EQ(told(), "button:press button:click button:leave ");
}

TEST_F(Gestures, TheSecondHalfOfADoubleTapBelongsToWhoeverGotTheFirst) {
    constexpr int kCross = Tarnhold::CommonLayer::kCrossTag;
    const struct {
        int above, below;  // their tags
        Point aside;
        bool isTaken;
    } cases[] = {
        {1, 2, {30, 0}, false},
        {1, 2, {60, 60}, true},          // he has aimed at it
        {kCross, kCross, {0, 0}, true},  // he closes one page after the other
    };
    for (const auto& [aboveTag, belowTag, aside, isTaken] : cases) {
        Witness* below = add("below", kLeft + Point{5, 0}, kTaps);
        below->setTag(belowTag);
        Witness* above = add("above", kLeft, kTaps);
        above->setTag(aboveTag);
        above->reaction = [&](uint32_t event) {
            if (event == kClick) above->removeFromParent();
        };
        frame(0.1f, 6);
        tap(kLeft);
        EXPECT_EQ(told(), "above:press above:click above:leave ");
        frame(0.05f, 7);
        tap(kLeft + aside);
        EXPECT_EQ(told(), isTaken ? "below:press below:click below:leave " : "") << aboveTag << aside.x;
        below->removeFromParent();
    }
}

// Through a story onto a price, or through the last cross into the town.
TEST_F(Gestures, WhoTapsOnAndOnNeitherPaysNorOpensWhatLiesBehindACross) {
    for (const bool isCross : {false, true}) {
        Witness* first = add("first", kLeft, kTaps);
        first->setTag(isCross ? Tarnhold::CommonLayer::kCrossTag : 1);
        frame(0.1f, 6);
        tap(kLeft);
        first->removeFromParent();
        Witness* next = add("next", kLeft, kTaps);
        Tarnhold::mark(next, Tarnhold::kCostly, !isCross);
        for (int i = 0; i < 4; ++i) {
            frame(0.1f, 3 + i % 2);
            tap(kLeft);
        }
        EXPECT_EQ(told(), "first:press first:click first:leave ") << isCross;
        frame(0.1f, 6);
        tap(kLeft);
        frame(0.1f, 3);
        tap(kLeft);
        EXPECT_EQ(told(), "next:press next:click next:leave next:press next:click next:leave ") << "twice";
        next->removeFromParent();
    }
}

TEST_F(Gestures, WhoHasMissedWhatCostsSomethingMayHitItAtOnce) {
    add("page", kLeft, kTaps);
    Witness* buy = add("buy", kLeft, kTaps);
    buy->setContentSize({200, 100});
    Tarnhold::mark(buy, Tarnhold::kCostly | Tarnhold::kOnlyItself);
    frame(0.1f, 6);
    for (const float y : {10.f, -10.f}) {
        tap(kLeft + Point{0, y});
        frame(0.1f, 3);
    }
    EXPECT_EQ(told(), "page:press page:click page:leave buy:press buy:click buy:leave ");
}

// The ground below the rows of a list lies there all the time, also where the next tap falls. A dialog
// doesn't.
TEST_F(Gestures, AListThatMovesKeepsNoTapFromWhatLiesBesideIt) {
    for (bool opens : {false, true}) {
        Witness* ground = add("ground", kLeft, kTaps);
        ground->setContentSize({1000, 200});
        add("tab", kRight, kTaps);
        Witness* row = add("row", kLeft, kTaps | kSlide);
        row->reaction = [&](uint32_t event) {
            if (event != kSlide) return;
            row->setPosition({50, 400});
            if (opens) add("dialog", kLeft, kTaps)->setContentSize({1000, 200});
        };
        frame(0.4f, 3);
        down(kLeft);
        move(kLeft + Point{0, 50});
        up(kLeft + Point{0, 50});
        frame(0.05f);
        row->setPosition({50, 50});  // the next one
        frame(0.05f);
        told();
        tap(kRight);
        EXPECT_EQ(told(), opens ? "" : "tab:press tab:click tab:leave ");
    }
}

// Also where the finger came down to scroll. While the list flies by, a tap only stops it.
TEST_F(Gestures, ARowThatHasJustBeenScrolledUnderTheFingerTakesATap) {
    auto* list = ScrollView::create({200, 200});
    list->setPosition(kLeft - Point{100, 100});
    list->setContentSize({400, 200});
    director().getRunningScene()->addChild(list);
    add("first", {100, 100}, kTaps, list);
    add("second", {300, 100}, kTaps, list)->setTag(1);
    frame(0.4f, 3);
    down(kLeft);
    move(kLeft - Point{150, 0});
    up(kLeft - Point{150, 0});
    told();
    tap(kLeft);
    EXPECT_EQ(told(), "second:press second:leave ");
    tap(kLeft);
    EXPECT_EQ(told(), "second:press second:click second:leave ");
}

// A slow phone shows it long after it has come.
TEST_F(Gestures, WhatHasNotBeenDrawnYetTakesNoTap) {
    Witness* button = add("button", kLeft, kTaps);
    Witness* dialog = add("dialog", kLeft, kTaps);
    dialog->setTag(1);
    dialog->setVisible(false);
    button->reaction = [&](uint32_t event) {
        if (event == kClick) dialog->setVisible(true);
    };
    for (const char* takers :
         {"button:press button:click button:leave ", "", "", "dialog:press dialog:click dialog:leave "}) {
        finger::down(kLeft);
        finger::up(kLeft);
        frame(0.5f);
        EXPECT_EQ(told(), takers);
    }
}

// Both taps may come in one frame.
TEST_F(Gestures, APageTakesNoTapBeforeItsFirstPicture) {
    auto* page = Tarnhold::CommonLayer::create();
    director().getRunningScene()->addChild(page);
    add("buy", kRight, kTaps, page);
    page->setVisible(false);
    add("tab", kLeft, kTaps)->reaction = [&](uint32_t event) {
        if (event == kClick) page->setVisible(true);
    };
    for (Point point : {kLeft, kRight}) {
        finger::down(point);
        finger::up(point);
    }
    frame(0.01f, 2);
    EXPECT_EQ(told(), "tab:press tab:click tab:leave ");
    tap(kRight);
    EXPECT_EQ(told(), "buy:press buy:click buy:leave ");
}

// In mid-air between press and release, over a ground that takes all taps itself.
TEST_F(Gestures, AButtonThatComesWhileTheFingerIsDownIsNotClicked) {
    Witness* ground = add("ground", kLeft, kTaps);
    down(kLeft);
    add("button", {100, 100}, kTaps, ground);
    up(kLeft);
    EXPECT_EQ(told(), "ground:press ground:leave ");
}

TEST_F(Gestures, AHookSeesPressesAnywhereForAsLongAsItsNodeIsThere) {
    add("a", kLeft, kNodeWord | kPress);
    Held<Witness> first = add("first", kRight, 0);
    Witness* second = add("second", kRight, 0);
    dispatcher().hookEvents(first, kClick);
    dispatcher().hookEvents(first, kPress);
    dispatcher().hookEvents(second, kPress);
    tap(kLeft);
    EXPECT_EQ(told(), "first~press second~press a:press a:leave ");

    first->reaction = [&](uint32_t) { dispatcher().unhookEvents(second); };
    tap(kLeft);
    EXPECT_EQ(told(), "first~press a:press a:leave ");

    first->removeFromParent();
    tap(kLeft);
    EXPECT_EQ(told(), "a:press a:leave ");
    const Weak<Witness> watched = std::exchange(first, nullptr).get();
    EXPECT_FALSE(watched);
}

TEST_F(Gestures, OneKeyPressReachesOnlyTheTopmostThingThatWantsIt) {
    add("hud", kLeft, kNodeWord | kKeys);
    Witness* dialog = add("dialog", kRight, kNodeWord | kBackKey);
    Witness* popup = add("popup", kRight, 0, add("icon", kLeft, 0, dialog));
    Witness* box = add("box", kRight, kNodeWord | kBackKey);
    add("untouchable", kRight, kNodeWord | kBackKey, add("cover", kLeft, 0));
    popup->claims = dialog->claims = false;
    dispatcher().hookEvents(popup, kPress | kBackKey);

    EXPECT_EQ(toldOfKey(kKeypadMenu), "hud:menu ");
    EXPECT_EQ(toldOfKey(), "box:back ");
    box->removeFromParent();
    EXPECT_EQ(toldOfKey(), "popup~back ");
    popup->setVisible(false);
    EXPECT_EQ(toldOfKey(), "dialog:back hud:back ");  // it neither claims the key nor reacts
    dialog->reaction = [dialog](uint32_t) { dialog->setVisible(false); };
    EXPECT_EQ(toldOfKey(), "dialog:back ");
    EXPECT_EQ(toldOfKey(), "hud:back ");
}

}  // namespace
