// Buttons for whom the layout names no callback. Each is a direct child of its row or card, whose tag tells
// which one it is.
#pragma once

#include "Classes/UI/Controller/layout/control_parts.h"
#include "engine/menu.h"

namespace Tarnhold {

inline void onClick(const engine::Node* row, int tag, const engine::MenuItem::Click& click) {
    auto* button = row ? dynamic_cast<engine::MenuItem*>(row->getChildByTag(tag)) : nullptr;
    if (button) onClick(*button, click);
}

inline int tagOfRow(engine::Object* button) {
    return button->asNode()->getParent()->getTag();
}

}  // namespace Tarnhold
