// What grids, lists and wheels do alike with the nodes that they hold.
#include "Classes/UI/Controller/controls/list_helpers.h"

#include "engine/renderer.h"
#include "engine/scroll_view.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr float kOverhang = 64;  // points that badges and glows may reach beyond their row

bool mayShowIn(const Rect& view, const Rect& box) {
    if (box.isEmpty()) return true;  // a node without a size tells nothing of where it draws
    return box.x < view.right() + kOverhang && box.right() > view.x - kOverhang &&
           box.y < view.top() + kOverhang && box.top() > view.y - kOverhang;
}

}  // namespace

Node* nodeAt(const NodeList& nodes, int index) {
    return index >= 0 && index < std::ssize(nodes) ? nodes[index].get() : nullptr;
}

int indexOfTag(const NodeList& nodes, int tag) {
    auto found = std::ranges::find(nodes, tag, &Node::getTag);
    return found == nodes.end() ? -1 : int(found - nodes.begin());
}

void stretchTo(Node& node, Size size) {
    Size own = node.getContentSize();
    if (own == size) return;
    if (own.width > 0 && size.width > 0) node.setScaleX(size.width / own.width);
    if (own.height > 0 && size.height > 0) node.setScaleY(size.height / own.height);
}

void visitChildrenInView(Node& node, const ScrollView& window) {
    if (!node.isVisible()) return;
    Transform fromWindow = node.getWorldTransform().inverse() * window.getWorldTransform();
    Rect view = fromWindow(Rect({}, window.getViewSize()));

    node.sortChildren();
    renderer().push(node.getTransform());
    renderer().noteNode(&node);
    auto children = node.getChildren();
    for (Node* child : *children) {
        if (child->getParent() == &node && mayShowIn(view, child->getBoundingBox())) child->visit();
    }
    renderer().pop();
}

}  // namespace Tarnhold
