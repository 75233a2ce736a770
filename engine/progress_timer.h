// Shows a part of a picture by percentage: a sector from 12 o'clock, or a bar that fills from the left.
#pragma once

#include "engine/sprite.h"

namespace engine {

class ProgressTimer : public Node, public Tintable {
public:
    enum Type { kRadial = 0, kBar = 1, kBarToo = 2 };

    static ProgressTimer* create(Sprite* picture) { return make<ProgressTimer>(picture); }
    ProgressTimer() { setAnchorPoint({0.5f, 0.5f}); }
    using Node::init;
    bool init(Sprite* picture);

    Type getType() const { return type_; }
    void setType(Type type) { type_ = type; }
    float getPercentage() const { return percentage_; }
    void setPercentage(float percentage);  // 0..100; not-a-number counts as 0

    // Not a child: the timer draws it at its scaled size, which becomes the content size here. That stays the
    // whole picture's at any percentage, so that markers can travel along it.
    Sprite* getPicture() const { return picture_; }
    void setPicture(Sprite* picture);

    void draw() override;

private:
    Size getPictureSize() const;
    void drawSector(Size size, const Rect& area, Rgba colour) const;

    Held<Sprite> picture_;
    Type type_ = kRadial;
    float percentage_ = 0;
};

}  // namespace engine
