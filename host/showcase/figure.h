// A person with his name above him, who stands or runs. His position is between his feet.
#pragma once

#include "host/showcase/widgets.h"

namespace showcase {

class Figure : public Node {
public:
    static constexpr Size kBody{88, 172};

    using Node::init;
    // The folder holds his acts; without them he is only a name.
    bool init(const XString& folder, const XString& name, Rgb nameColour);

    // Either ends what he was doing. Speed in points a second; the action (may be null) runs on arrival.
    void walkTo(Point goal, float speed, Action* then);
    void stand();

    void update(float dt) override;

protected:
    Sprite* body_ = nullptr;
    TextLabel* name_ = nullptr;

private:
    void arrive() { play("idle"); }
    void play(const char* act);

    XString folder_;
    float facing_ = 1;  // -1 to the left
};

}  // namespace showcase
