// Starts a movement of which a node has one at a time.
#pragma once

#include "engine/action.h"
#include "engine/node.h"

namespace Tarnhold {

// In place of the node's action with that tag, if one still runs.
inline void replaceAction(engine::Node& node, int tag, engine::Action* action) {
    node.stopActionByTag(tag);
    node.runAction(action)->setTag(tag);
}

// A part of the HUD may be called back while it is still on its way out.
inline void slide(engine::Node& node, engine::Action* action) {
    constexpr int kSlideAction = 997;
    replaceAction(node, kSlideAction, action);
}

}  // namespace Tarnhold
