// Panels of every size from one picture: what is drawn where.
#include "engine/nine_patch.h"

#include "tests/engine/engine_test.h"
#include "tests/engine/picture_files.h"

using namespace engine;

namespace {

struct NinePatchTest : EngineTest {
    NinePatchTest() { folder.add("panel.png", 60, 30); }

    // From the bottom left corner of the screen.
    NinePatch* show(NinePatch* panel, Size size) {
        // A zero anchor puts the panel's lower left corner on the screen's, so the places in the
        // expected texts can be read as distances within the panel.
        panel->setAnchorPoint({});
        panel->setContentSize(size);
        scene->addChild(panel);
        frame();
        return panel;
    }
    // Each piece as "place < part of the picture", in whole points and pixels.
    std::string pieces() const {
        std::string all;
        for (const auto& quad : drawn()) {
            Rect place = quad.bounds();
            // Corner 3 holds the top left of the piece in the picture and corner 1 the bottom
            // right. Texture coordinates run from 0 to 1, hence the factors 60 and 30, the size of
            // panel.png; rounding removes float noise.
            Point from = quad.corners[3].texture, to = quad.corners[1].texture;
            char text[200];
            snprintf(text, sizeof text, "%g,%g %gx%g < %g,%g %gx%g\n", place.x, place.y, place.width,
                     place.height, std::round(from.x * 60), std::round(from.y * 30),
                     std::round((to.x - from.x) * 60), std::round((to.y - from.y) * 30));
            all += text;
        }
        return all;
    }

    PictureFolder folder;
};

TEST_F(NinePatchTest, CornersKeepTheirSize) {
    // The second rectangle counts from the corner of the first. Columns of 5, 20 and 40 - 5 - 20 =
    // 15 pixels and rows of 8, 12 and 10 result; the middle piece stretches to 100 - 20 = 80 by 80
    // - 18 = 62 points.
    NinePatch* panel = show(NinePatch::create("panel.png", {10, 0, 40, 30}, {5, 8, 20, 12}), {100, 80});
    EXPECT_EQ(pieces(),
              "0,72 5x8 < 10,0 5x8\n"
              "5,72 80x8 < 15,0 20x8\n"
              "85,72 15x8 < 35,0 15x8\n"
              "0,10 5x62 < 10,8 5x12\n"
              "5,10 80x62 < 15,8 20x12\n"
              "85,10 15x62 < 35,8 15x12\n"
              "0,0 5x10 < 10,20 5x10\n"
              "5,0 80x10 < 15,20 20x10\n"
              "85,0 15x10 < 35,20 15x10\n");
    panel->showCentre(false);
    frame();
    EXPECT_EQ(drawn().size(), 8u);
}

TEST_F(NinePatchTest, WithoutRectanglesTheWholePictureCountsInThirds) {
    NinePatch* panel = NinePatch::create("panel.png");
    EXPECT_EQ(panel->getContentSize(), Size(60, 30));
    EXPECT_EQ(panel->getAnchorPoint(), Point(0.5f, 0.5f));
    panel->setOpacity(9);
    // Two corners of 20 do not fit into a width of 20, so each is halved and the middle column
    // vanishes, which leaves six pieces. The height of 30 fits exactly.
    show(panel, {20, 30});
    EXPECT_EQ(pieces(),
              "0,20 10x10 < 0,0 20x10\n"
              "10,20 10x10 < 40,0 20x10\n"
              "0,10 10x10 < 0,10 20x10\n"
              "10,10 10x10 < 40,10 20x10\n"
              "0,0 10x10 < 0,20 20x10\n"
              "10,0 10x10 < 40,20 20x10\n")
        << "both corners shrink alike, and leave no room between them";
    EXPECT_EQ(drawn().at(0).corners[0].colour.a, 9);
}

TEST_F(NinePatchTest, NothingIsDrawnWithoutAPictureOrASize) {
    show(NinePatch::create(), {50, 50});
    show(NinePatch::create("panel.png"), {0, 50});
    show(NinePatch::create("panel.png"), {50, -1});
    EXPECT_EQ(drawn().size(), 0u);
    EXPECT_EQ(NinePatch::create("no panel.png"), nullptr);

    // The three panels above are still in the scene, so nine pieces also means that they go on
    // drawing nothing.
    NinePatch* panel = show(NinePatch::create("panel.png"), {90, 90});
    EXPECT_FALSE(panel->init("no panel.png", {}, {}));
    frame();
    EXPECT_EQ(drawn().size(), 9u) << "it keeps the picture that it has";
}

}  // namespace
