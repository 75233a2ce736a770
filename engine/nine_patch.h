// A frame or a panel of any size from one small picture.
#pragma once

#include "engine/sprite.h"

namespace engine {

// Its corners keep their size; what lies between them is stretched. Where there is no room for both corners
// of a side, both shrink alike.
class NinePatch : public Node, public Tintable {
public:
    // Shows nothing yet.
    static NinePatch* create() { return make<NinePatch>(); }
    // A part of the picture, and the centre in that part, both in pixels from the top left. Without them the
    // whole picture counts, in thirds. A missing file gives null.
    static NinePatch* create(const XString& file, const Rect& part = {}, const Rect& centre = {});
    NinePatch() { setAnchorPoint({0.5f, 0.5f}); }
    using Node::init;
    bool init(const XString& file, const Rect& part, const Rect& centre);

    void showCentre(bool shown) { centreShown_ = shown; }

    void draw() override;

private:
    Held<Texture> texture_;
    Rect part_, centre_;
    bool centreShown_ = true;
};

}  // namespace engine
