// Lists: where their content may lie, how fingers move it, and what of it is drawn.
#include "engine/scroll_view.h"

#include "tests/engine/engine_test.h"
#include "tests/engine/gestures.h"

using namespace engine;

namespace {

struct Row : Layer {
    int clicks = 0;
    uint32_t qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) override {
        if (event & touch::kClick) ++clicks;
        return Layer::qmOnNativeTouchEvent(point, event, touch);
    }
};

// A window of 200 x 300 points at (100, 100) over 20 rows of 50 points, the first one topmost.
class ScrollViewTest : public EngineTest {
protected:
    ScrollViewTest() {
        view = ScrollView::create({200, 300});
        view->setPosition({100, 100});
        scene->addChild(view);
        fill(view, 20);
        view->setContentSize({200, 1000});
        view->setContentOffset({0, -700});
    }
    static Row* addRow(Node* parent, Point position) {
        Row* row = make<Row>(Rgba(0, 0, 255, 255));
        row->setPosition(position);
        row->setContentSize({200, 50});
        row->setTouchFlags(touch::kItemWord);
        parent->addChild(row);
        return row;
    }
    void fill(Node* parent, int count) {
        for (int i = 0; i < count; ++i) {
            rows.push_back(addRow(parent, {0, float(50 * (count - 1 - i))}));
        }
    }
    Node* find(Point p) { return scene->qmGetChildNodeFromPoint(p, touch::kClick | touch::kSearchChildren); }
    // One step a frame, upwards or downwards.
    void slide(float from, float step, int count) {
        fingerDown(200, from);
        frame();
        for (int i = 1; i <= count; ++i) {
            fingerMove(200, from + step * float(i));
            frame();
        }
    }
    float offset() const { return view->getContentOffset().y; }

    ScrollView* view;
    std::vector<Row*> rows;
};

}  // namespace

TEST_F(ScrollViewTest, TheOffsetStaysInsideItsLimits) {
    struct {
        Size content;
        float scale;
        Point low, high;
    } cases[] = {
        {{200, 1000}, 1, {0, -700}, {0, 0}},
        {{500, 300}, 1, {-300, 0}, {0, 0}},
        {{200, 1000}, 0.5f, {0, -200}, {0, 0}},
        {{50, 100}, 1, {0, 200}, {0, 200}},  // smaller than the window: at its top left
    };
    for (const auto& one : cases) {
        view->getContainer()->setScale(one.scale);
        view->setContentSize(one.content);
        EXPECT_EQ(view->getLowestOffset(), one.low);
        EXPECT_EQ(view->getHighestOffset(), one.high);
        view->setContentOffset({-5000, -5000});
        EXPECT_EQ(view->getContentOffset(), one.low);
        view->setContentOffset({5000, 5000});
        EXPECT_EQ(view->getContentOffset(), one.high);
    }
    EXPECT_EQ(view->getContentSize(), (Size{50, 100}));
    EXPECT_EQ(view->getViewSize(), (Size{200, 300}));
    EXPECT_EQ(view->getBoundingBox(), Rect(100, 100, 200, 300));
}

TEST_F(ScrollViewTest, AnAnimatedOffsetArrivesAfterItsTime) {
    view->setContentOffset({0, 500}, true);
    EXPECT_EQ(offset(), -700);
    frame(0.1f, 2);
    EXPECT_GT(offset(), -700);
    EXPECT_LT(offset(), 0);
    frame(0.1f, 2);
    EXPECT_EQ(offset(), 0) << "inside the limits";

    view->setContentOffset({0, -700}, true);
    advanceClock(-3600);
    frame(0.1f, 2);
    EXPECT_EQ(offset(), -700) << "it arrives also when the clock is set back";
}

TEST_F(ScrollViewTest, OnlyRowsInTheWindowTakeTaps) {
    EXPECT_EQ(find({200, 399}), rows[0]);
    EXPECT_EQ(find({200, 101}), rows[5]);
    EXPECT_EQ(find({200, 99}), nullptr);
    view->setContentOffset({0, 0});
    EXPECT_EQ(find({200, 101}), rows[19]);
    EXPECT_EQ(find({200, 401}), nullptr);
}

TEST_F(ScrollViewTest, ABackgroundStaysWhileTheRowsScroll) {
    Node* background = Node::create();
    view->addChild(background, -2);
    EXPECT_EQ(background->getParent(), view);
    EXPECT_EQ(rows[0]->getParent(), view->getContainer());

    view->removeChild(rows[0]);
    EXPECT_EQ(rows[0]->getParent(), nullptr);
    Node* container = view->getContainer();
    view->removeAllChildren();
    EXPECT_EQ(container->getChildCount(), 0);
    EXPECT_EQ(background->getParent(), nullptr);
    EXPECT_EQ(container->getParent(), view) << "the emptied list is filled again";

    view->setContainer(Node::create());
    EXPECT_EQ(container->getParent(), nullptr);
    EXPECT_EQ(view->getChildCount(), 1);
}

TEST_F(ScrollViewTest, SlidingMovesTheRowsAndClicksNone) {
    Gestures::install();
    slide(200, 20, 5);
    EXPECT_EQ(offset(), -600);
    EXPECT_TRUE(view->isDragging());
    fingerMove(200, 650);  // outside the window the slide goes on
    frame();
    EXPECT_EQ(offset(), -250);
    fingerUp(200, 650);
    frame();
    EXPECT_FALSE(view->isDragging());
    auto clicks = [&] {
        int sum = 0;
        for (Row* row : rows) {
            sum += row->clicks;
        }
        return sum;
    };
    EXPECT_EQ(clicks(), 0);
    tap(200, 200);
    EXPECT_EQ(clicks(), 1);
}

TEST_F(ScrollViewTest, SlidesFollowTheFingerInAScaledDialogAndItsDirection) {
    view->setContentSize({1000, 1000});
    scene->setScale(2);
    Touch touch;
    touch.setFramePosition(500, 500);
    touch.setFramePosition(480, 440);
    struct {
        ScrollView::Direction direction;
        Point moved;
    } cases[] = {{ScrollView::Direction::both, {-10, 30}},
                 {ScrollView::Direction::horizontal, {-10, 0}},
                 {ScrollView::Direction::vertical, {0, 30}},
                 {ScrollView::Direction::none, {0, 0}}};
    for (const auto& one : cases) {
        view->setDirection(one.direction);
        view->setContentOffset({-100, -100});
        view->qmOnNativeTouchEvent({}, touch::kSlide, &touch);
        EXPECT_EQ(view->getContentOffset(), (Point{-100, -100} + one.moved));
    }
}

TEST_F(ScrollViewTest, ReleasedContentGlidesAndSlowsDown) {
    Gestures::install();
    slide(200, 10, 10);  // 600 points a second
    fingerUp(200, 300);
    frame();
    float released = offset();
    advanceClock(-3600);
    frame();
    EXPECT_EQ(view->getContentOffset(), (Point{0, released})) << "nothing is lost when the clock is set back";
    frame();
    EXPECT_NEAR(offset() - released, 10, 1);
    frame(1 / 60.0f, 120);
    float way = offset() - released;
    EXPECT_NEAR(way, 600 / 60 / 0.05f, 15);
    frame(1 / 60.0f, 10);
    EXPECT_EQ(offset() - released, way) << "stands still";
}

TEST_F(ScrollViewTest, AFlickGlidesAsFarAtEveryFrameRate) {
    Gestures::install();
    for (float rate : {60.0f, 40.0f, 30.0f, 20.0f}) {
        view->setContentOffset({0, -700});
        fingerDown(200, 120);
        frame(1 / rate);
        for (float y = 120; y < 300;) {
            y += 600 / rate;
            fingerMove(200, y);
            if (y >= 300) fingerUp(200, y);
            frame(1 / rate);
        }
        float released = offset();
        frame(1 / rate, 120);
        EXPECT_NEAR(offset() - released, 600 / 60 / 0.05f, 15) << rate << " frames a second";
    }
}

TEST_F(ScrollViewTest, GlidingEndsAtTheLimitAndUnderAFinger) {
    Gestures::install();
    slide(200, 60, 5);
    fingerUp(200, 500);
    frame(1 / 60.0f, 60);
    EXPECT_EQ(offset(), 0);

    view->setContentOffset({0, -700});
    slide(200, 40, 5);
    fingerUp(200, 400);
    frame(1 / 60.0f, 3);
    view->qmOnNativeTouchEvent({}, touch::kPress, nullptr);
    float held = offset();
    EXPECT_LT(held, 0);
    frame(1 / 60.0f, 10);
    EXPECT_EQ(offset(), held);
}

TEST_F(ScrollViewTest, AFingerThatRestsBeforeItLeavesLetsNothingGlide) {
    Gestures::install();
    slide(200, 20, 5);
    frame(0.1f, 2);
    fingerUp(200, 300);
    frame(1 / 60.0f, 10);
    EXPECT_EQ(offset(), -600);
}

TEST_F(ScrollViewTest, DrawingEndsAtTheWindowAndThePanelStillClipsWhatFollows) {
    struct Panel : Node {
        void visit() override {
            renderer().pushClip({0, 0, 250, 720});
            Node::visit();
            renderer().popClip();
        }
    };
    Panel* panel = make<Panel>();
    scene->addChild(panel);
    view->removeFromParent(false);
    panel->addChild(view);
    addRow(panel, {100, 500});
    frame();
    ASSERT_EQ(drawn().size(), 7);
    for (const auto& quad : drawn()) {
        bool last = &quad == &drawn().back();
        EXPECT_EQ(quad.clip, last ? Rect(0, 0, 250, 720) : Rect(100, 100, 150, 300));
    }
}

// They stand in a grid inside the container, whose own box may end long before.
TEST_F(ScrollViewTest, RowsInTheWindowAreDrawnHoweverFarTheirGridReaches) {
    view->removeAllChildren();
    Layer* grid = Layer::create();
    view->addChild(grid);
    view->setContentSize({200, 25000});
    fill(grid, 500);
    view->setContentOffset({0, -12000});
    frame(0, 2);
    EXPECT_EQ(drawn().size(), 6);
}
