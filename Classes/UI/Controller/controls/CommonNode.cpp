#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

void setColorOfChildren(const engine::Node& node, engine::Rgb colour) {
    for (const auto children = node.getChildren(); engine::Node * child : *children) {
        if (auto* tinted = dynamic_cast<engine::Tintable*>(child)) tinted->setColor(colour);
    }
}

void setOpacityOfChildren(const engine::Node& node, uint8_t opacity) {
    for (const auto children = node.getChildren(); engine::Node * child : *children) {
        if (auto* tinted = dynamic_cast<engine::Tintable*>(child)) tinted->setOpacity(opacity);
    }
}

void CommonNode::setColor(engine::Rgb colour) {
    Tintable::setColor(colour);
    setColorOfChildren(*this, colour);
}

void CommonNode::setOpacity(uint8_t opacity) {
    Tintable::setOpacity(opacity);
    setOpacityOfChildren(*this, opacity);
}

uint32_t CommonClickedNode::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    if (event == engine::touch::kClick) listener_(this);
    return event & getTouchFlags();
}

}  // namespace Tarnhold
