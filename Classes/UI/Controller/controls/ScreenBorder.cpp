// Dresses what a screen of another shape leaves bare: a dark lattice, with a gold edge along the game.
#include "Classes/UI/Controller/controls/ScreenBorder.h"

#include <cmath>

#include "engine/renderer.h"
#include "engine/texture_cache.h"
#include "engine/view.h"

using namespace engine;

namespace Tarnhold {

namespace {

const Rgba kLacquer{0x21, 0x17, 0x22, 0xFF}, kInk{0x12, 0x0D, 0x16, 0xFF}, kGold{0xB9, 0x7F, 0x2C, 0xFF};
constexpr float kTile = 96, kEdge = 3, kShade = 3;

Rect grown(const Rect& box, float by) {
    return {box.x - by, box.y - by, box.width + 2 * by, box.height + 2 * by};
}

}  // namespace

ScreenBorder* ScreenBorder::create() {
    return make<ScreenBorder>();
}

bool ScreenBorder::init() {
    lattice_ = textures().load("ui/parts/lattice.png");
    return Node::init();
}

void ScreenBorder::draw() {
    const Rect game(view().getVisibleOrigin(), view().getVisibleSize());
    const Transform toFrame = view().getDesignTransform();
    const float left = toFrame.tx / toFrame.a + game.x, below = toFrame.ty / toFrame.d + game.y;
    if (left < 1 && below < 1) return;
    if (left >= 1) {
        drawSide({game.x - left, game.y, left, game.height});
        drawSide({game.right(), game.y, left, game.height});
    } else {
        drawSide({game.x, game.y - below, game.width, below});
        drawSide({game.x, game.top(), game.width, below});
    }
    renderer().fill(grown(game, kEdge + kShade), kInk);
    renderer().fill(grown(game, kEdge), kGold);
}

// Whole tiles from its middle outwards, so that both sides look alike.
void ScreenBorder::drawSide(const Rect& side) const {
    renderer().pushClip(side);
    renderer().fill(side, kLacquer);
    const Point middle{side.x + side.width / 2, side.y + side.height / 2};
    const int columns = int(std::ceil(side.width / kTile / 2)),
              rows = int(std::ceil(side.height / kTile / 2));
    for (int row = -rows; lattice_ && row < rows; ++row) {
        for (int column = -columns; column < columns; ++column) {
            renderer().quad(lattice_, {middle.x + column * kTile, middle.y + row * kTile, kTile, kTile},
                            {0, 0, 1, 1}, {});
        }
    }
    renderer().popClip();
}

}  // namespace Tarnhold
