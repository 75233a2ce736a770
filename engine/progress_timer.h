// Shows a part of a picture by percentage.
#pragma once

#include "engine/sprite.h"

namespace engine {

class ProgressTimer : public Node, public Tintable {
public:
    enum Type {
        kRadial = 0,
        kBar = 1,
        kBarToo = 2
    };  // a sector from 12 o'clock, clockwise; bars fill from the left

    static ProgressTimer* create(Sprite* picture);

    float getPercentage() const { return percentage_; }
    void setPercentage(float percentage);  // 0..100; not-a-number counts as 0

private:
    float percentage_ = 0;
};

}  // namespace engine
