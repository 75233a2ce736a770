// The picture of a node that is gone already, while it still leaves the screen. For fingers, for the game and
// for searches by tag the node is no longer there.
#pragma once

#include <vector>

#include "engine/action.h"

namespace Tarnhold {

class Afterimage : public engine::Node {
public:
    // Takes the node out of its parent, and plays its way out where it was: each motion on a part of the
    // node.
    struct Motion {
        engine::Node* part;
        engine::Action* action;
    };
    static void leave(engine::Node& node, const std::vector<Motion>& wayOut);

    using Node::init;
    bool init(engine::Node* gone, const std::vector<Motion>& wayOut);
    void visit() override;
    void onExit() override;

private:
    engine::Held<engine::Node> gone_;
};

}  // namespace Tarnhold
