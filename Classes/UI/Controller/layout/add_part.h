// What a great screen is made of: small nodes, each with some of its controls, their events and timers.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

template <class Part>
Part* addPart(engine::Node& screen, auto... arguments) {
    Part* part = engine::make<Part>(arguments...);
    part->setTouchFlags(0);
    screen.addChild(part, -1);
    return part;
}

}  // namespace Tarnhold
