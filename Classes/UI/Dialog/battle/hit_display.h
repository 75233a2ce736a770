// The numbers and sparks that the HUD lends to the fight.
#pragma once

#include <array>
#include <vector>

#include "Classes/map/tpxml_animate.h"
#include "engine/glyph_label.h"

namespace Tarnhold {

class HitDisplay {
public:
    // Before the fight, so that no blow has to wait.
    void load();

    // One that has no parent, and so is free. Null for an unknown kind and without its font.
    engine::Node* takeLabel(int kind);
    // Plays when it comes onto the stage, and leaves it afterwards. Null for an unknown kind.
    engine::Node* makeSpark(int kind) const;

private:
    struct Pool {
        engine::GlyphLabel* grow();

        XString font;
        std::vector<engine::Held<engine::GlyphLabel>> labels;
    };

    std::array<Pool, 4> numbers_;
    std::array<engine::Held<TpxmlAnimate>, 4> sparks_;
};

}  // namespace Tarnhold
