// A person with his name above him, who stands or runs. His position is between his feet.
#pragma once

#include "Classes/interim/widgets.h"
#include "engine/animation.h"

namespace Tarnhold::interim {

class Figure : public engine::Node {
public:
    static constexpr engine::Size kBody{88, 172};

    // The folder holds his strips of frames; without them he is only a name.
    static Figure* create(const XString& folder, const XString& name, engine::Rgb nameColour) {
        return engine::make<Figure>(folder, name, nameColour);
    }
    using Node::init;
    bool init(const XString& folder, const XString& name, engine::Rgb nameColour);

    // Either ends what he was doing. Speed in points a second; the action (may be null) runs on arrival.
    void walkTo(engine::Point goal, float speed, engine::Action* then);
    void stand();

    void update(float dt) override;

protected:
    engine::Sprite* body_ = nullptr;
    engine::TextLabel* name_ = nullptr;

private:
    void arrive() { walking_ = false; }

    engine::Held<engine::Animation> idle_, walk_;
    bool walking_ = false;
    float time_ = 0;
    float facing_ = 1;  // -1 to the left
};

}  // namespace Tarnhold::interim
