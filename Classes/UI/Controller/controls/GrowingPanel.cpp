// Moves and stretches the parts of a growing panel.
#include "Classes/UI/Controller/controls/GrowingPanel.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"

namespace Tarnhold {

bool GrowingPanel::findParts(const engine::Node& dialog, std::initializer_list<std::pair<int, Rule>> parts) {
    for (const auto& [tag, rule] : parts) {
        engine::Node* node = findControl(&dialog, tag);
        if (!node) {
            NodeUtil::logMissingControl(dialog, tag);
            return false;
        }
        parts_.push_back({node, rule, node->getPosition(), node->getContentSize()});
    }
    return true;
}

void GrowingPanel::growBy(float height) const {
    for (const auto& [node, rule, position, size] : parts_) {
        node->setPosition({position.x, position.y + rule.rises * height});
        if (rule.stretches == 0) continue;
        NodeUtil::resizeWithBackground(node, {size.width, size.height + rule.stretches * height});
    }
}

}  // namespace Tarnhold
