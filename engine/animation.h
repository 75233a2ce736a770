// A list of sprite frames and how long each is shown. Whoever plays it sets them on a sprite.
#pragma once

#include "engine/sprite.h"

namespace engine {

class Animation : public Object {
public:
    struct Step {
        Held<SpriteFrame> frame;
        float seconds;
    };

    static Animation* create() {
        auto* animation = new Animation;
        animation->autorelease();
        return animation;
    }

    void addFrame(SpriteFrame* frame, float seconds) { steps_.push_back({frame, seconds}); }
    const std::vector<Step>& getSteps() const { return steps_; }

private:
    std::vector<Step> steps_;
};

}  // namespace engine
