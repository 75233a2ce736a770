#include "Classes/UI/Dialog/battle/touch_order.h"

using namespace engine;

namespace Tarnhold {

namespace {

Node* findAt(const std::vector<Weak<Node>>& controls, Point world) {
    for (const Weak<Node>& control : controls) {
        if (control && control->isVisible() && containsPoint(*control.get(), world)) return control.get();
    }
    return nullptr;
}

}  // namespace

bool containsPoint(const Node& control, Point world) {
    return Rect({}, control.getContentSize()).contains(control.toNode(world));
}

void TouchOrder::add(Controls& controls, Node* control) {
    std::erase_if(controls, [control](const Weak<Node>& other) { return !other || other.get() == control; });
    if (control) controls.emplace_back(control);
}

Node* TouchOrder::findControl(Point world, Node* stickArea) const {
    if (Node* control = findAt(priorityControls_, world)) return control;
    if (stickArea && containsPoint(*stickArea, world)) return stickArea;
    return findAt(keys_, world);
}

}  // namespace Tarnhold
