// Dresses what a screen of another shape leaves bare on two sides of the game.
#pragma once

#include "engine/node.h"

namespace engine {
class Texture;
}

namespace Tarnhold {

class ScreenBorder : public engine::Node {
public:
    static ScreenBorder* create();

    bool init() override;
    void draw() override;

private:
    void drawSide(const engine::Rect& side) const;

    engine::Held<engine::Texture> lattice_;
};

}  // namespace Tarnhold
