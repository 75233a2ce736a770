// Who gets a touch in a fight, where several controls lie over each other.
#pragma once

#include <vector>

#include "engine/node.h"

namespace Tarnhold {

bool containsPoint(const engine::Node& control, engine::Point world);

class TouchOrder {
public:
    void addPriorityControl(engine::Node* control) { add(priorityControls_, control); }
    void addKey(engine::Node* key) { add(keys_, key); }
    // The stick's area lies over the keys, but under what must never be missed.
    engine::Node* findControl(engine::Point world, engine::Node* stickArea) const;

private:
    using Controls = std::vector<engine::Weak<engine::Node>>;

    static void add(Controls& controls, engine::Node* control);

    Controls priorityControls_, keys_;
};

}  // namespace Tarnhold
