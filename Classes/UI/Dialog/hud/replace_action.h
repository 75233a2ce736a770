// How the parts of the HUD move and make way.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "engine/actions.h"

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

// An area that makes way for a dialog fades while that grows, and comes back while it shrinks.
inline void showArea(engine::Node* area, bool shown) {
    if (area) engine::Dissolve::show(*area, shown, CommonLayer::kPopSeconds);
}

}  // namespace Tarnhold
