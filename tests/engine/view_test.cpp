// Where the design space lies in windows of other shapes.
#include "engine/view.h"

#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// Each test opens a window of a given size, sets the design space and compares the figures of the
// view. Then it draws a box and sends the drawn corners back as touches, so that drawing and
// touching are held against each other and not only against numbers.
class ViewTest : public EngineTest {
protected:
    // A tap on a drawn corner must land on that corner.
    void tapCorner(const Vertex& corner, Point design) {
        // Drawn corners count y from the bottom, touches from the top. In the 1280 x 720 window
        // the corner (700, 300) becomes the pixel (700, 420).
        Point pixel{corner.position.x, view().getFrameSize().height - corner.position.y};
        Held<Touch> touch = makeHeld<Touch>();
        touch->setFramePosition(pixel.x, pixel.y);
        EXPECT_NEAR(touch->getLocation().x, design.x, 0.01);
        EXPECT_NEAR(touch->getLocation().y, design.y, 0.01);
        EXPECT_NEAR(view().toFrame(design).x, pixel.x, 0.01);
        EXPECT_NEAR(view().toFrame(design).y, pixel.y, 0.01);
    }
};

TEST_F(ViewTest, WhatIsDrawnIsFoundByFingersInEveryWindow) {
    Layer* box = Layer::create(Rgba(255, 0, 0, 255));
    box->setContentSize({100, 50});
    box->setPosition({700, 300});
    scene->addChild(box);

    constexpr auto fill = ResolutionPolicy::fill, showAll = ResolutionPolicy::showAll;
    // The viewport is in pixels, the visible part in design units. For 1600 x 1000 the scales are
    // 1.25 and 1.3889. Filling takes the larger: 1280 becomes 1778 pixels, 89 are lost on each
    // side, and 89 / 1.3889 = 64.08. Showing all takes the smaller and leaves bars of 50 pixels.
    // The origin follows the rounded viewport: at 2000 x 900 it is 113 / 1.5625 = 72.32, not 72.
    struct {
        int width, height;
        ResolutionPolicy policy;
        Rect viewport, visible;
    } const cases[] = {
        {1280, 720, fill, {0, 0, 1280, 720}, {0, 0, 1280, 720}},
        {1600, 1000, fill, {-89, 0, 1778, 1000}, {64.08f, 0, 1152, 720}},
        {1600, 1000, showAll, {0, 50, 1600, 900}, {0, 0, 1280, 720}},
        {2000, 900, fill, {0, -113, 2000, 1125}, {0, 72.32f, 1280, 576}},
        {2000, 900, showAll, {200, 0, 1600, 900}, {0, 0, 1280, 720}},
    };
    for (const auto& [width, height, policy, viewport, visible] : cases) {
        SCOPED_TRACE(testing::Message() << width << " x " << height << ", policy " << int(policy));
        view().open(width, height, View::Mode::nothing);
        view().setDesign(kDesignSize, policy);
        EXPECT_EQ(view().getViewport(), viewport);
        EXPECT_NEAR(view().getVisibleOrigin().x, visible.x, 0.01);
        EXPECT_NEAR(view().getVisibleOrigin().y, visible.y, 0.01);
        EXPECT_NEAR(view().getVisibleSize().width, visible.width, 0.01);
        EXPECT_NEAR(view().getVisibleSize().height, visible.height, 0.01);

        frame();
        // It has to stop here on a mismatch, because the next lines index the list.
        ASSERT_EQ(drawn().size(), 1u);
        tapCorner(drawn()[0].corners[0], {700, 300});
        tapCorner(drawn()[0].corners[2], {800, 350});
    }
}

TEST_F(ViewTest, AWindowOfAnotherSizeShowsNoLessAndNoMore) {
    Layer* box = Layer::create(Rgba(255, 0, 0, 255));
    box->setContentSize(kDesignSize);
    scene->addChild(box);
    // After resizing, the part that was visible at opening keeps its shape and is centred. Opened
    // at 1280 x 720 and resized to 640 x 700, it is 640 x 360 with (700 - 360) / 2 = 170 pixels
    // below.
    struct {
        Size opened;
        ResolutionPolicy policy;
        Size resized;
        Rect picture;  // pixels, origin bottom left
    } const cases[] = {
        {{1280, 720}, ResolutionPolicy::fill, {1920, 1080}, {0, 0, 1920, 1080}},
        {{1280, 720}, ResolutionPolicy::fill, {640, 700}, {0, 170, 640, 360}},
        {{1280, 720}, ResolutionPolicy::showAll, {2000, 720}, {360, 0, 1280, 720}},
        {{1280, 800}, ResolutionPolicy::fill, {1280, 1000}, {0, 100, 1280, 800}},  // the sides stay cut off
        {{1280, 800}, ResolutionPolicy::fill, {1600, 800}, {160, 0, 1280, 800}},
    };
    for (const auto& [opened, policy, resized, picture] : cases) {
        SCOPED_TRACE(testing::Message() << resized.width << " x " << resized.height);
        view().open(int(opened.width), int(opened.height), View::Mode::nothing);
        view().setDesign(kDesignSize, policy);
        // Read before the resize, which must leave both exactly as they are.
        const Point origin = view().getVisibleOrigin();
        const Size size = view().getVisibleSize();
        view().resize(resized);
        EXPECT_EQ(view().getVisibleOrigin(), origin);
        EXPECT_EQ(view().getVisibleSize(), size);

        frame();
        ASSERT_EQ(drawn().size(), 1u);
        EXPECT_EQ(drawn()[0].clip, picture);
        // Where the sides are cut off, this corner lies outside the picture, about 71 pixels left
        // of it at 1280 x 1000, and must still lead back to the design's origin.
        tapCorner(drawn()[0].corners[0], {0, 0});
        tapCorner(drawn()[0].corners[2], {1280, 720});
    }
}

}  // namespace
