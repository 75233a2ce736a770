#include "Classes/UI/Controller/game/NotifyRedPoint.h"

namespace Tarnhold {

bool NotifyRedPoint::initialization(engine::Node* host, CtrlShape shape) {
    if (!host || (shape != CtrlShape_Round && shape != CtrlShape_Square)) return false;
    const engine::Size size = host->getContentSize();
    const engine::Point inset = shape == CtrlShape_Round ? engine::Point{35, 28} : engine::Point{5, 5};
    setPosition(engine::Point{size.width, size.height} - inset);
    const engine::Held<Node> self = this;
    removeFromParent(false);
    host->addChild(this, host->getZ() + 1, kTag);
    setVisible(true);
    return true;
}

}  // namespace Tarnhold
