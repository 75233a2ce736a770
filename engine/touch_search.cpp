// Finds the node that a touch or key is meant for, and hands the event to it.
#include "engine/node.h"

namespace engine {

namespace {

// Asks the children that the mask and the point reach, last drawn first, until one of them has an answer.
template <class Ask>
Node* askChildren(Node* parent, Point point, uint32_t mask, bool boxed, Ask ask) {
    if (!(parent->getTouchFlags() & touch::kSearchChildren)) return nullptr;
    parent->sortChildren();
    auto children = parent->getChildren();
    bool onStage = parent->isOnStage();
    for (auto next = children->rbegin(); next != children->rend(); ++next) {
        Node* child = *next;
        // A hook that let the event go on may have removed nodes, or closed the whole dialog.
        if (child->getParent() != parent || child->isOnStage() != onStage) continue;
        uint32_t word = child->getTouchFlags();
        if (!child->isVisible() || !(word & touch::kHitTestable) || !(word & mask)) continue;
        if (boxed && !child->getBoundingBox().contains(point)) continue;
        if (Node* found = ask(child, child->getTransform().inverse()(point))) return found;
    }
    return nullptr;
}

bool accepts(const Node& node, uint32_t mask) {
    constexpr uint32_t kNoEvents = touch::kFlag | touch::kHitTestable | touch::kSearchChildren;
    return node.getTouchFlags() & ~kNoEvents & mask;
}

}  // namespace

uint32_t Node::qmOnNativeTouchEvent(Point, uint32_t event, Touch*) {
    return event & touchFlags_;
}

Node* Node::qmGetChildNodeFromPoint(Point point, uint32_t mask) {
    Node* found = askChildren(this, point, mask, true, [mask](Node* child, Point inside) {
        return child->qmGetChildNodeFromPoint(inside, mask);
    });
    if (found) return found;
    return accepts(*this, mask) ? this : nullptr;
}

void Node::findAllFromPoint(Point point, uint32_t mask, std::vector<Node*>& found) {
    askChildren(this, point, mask, true, [mask, &found](Node* child, Point inside) -> Node* {
        child->findAllFromPoint(inside, mask, found);
        return nullptr;
    });
    if (accepts(*this, mask)) found.push_back(this);
}

Node* Node::qmDisptchTouchEvent(Point point, uint32_t event, Touch* touch, int method) {
    bool childrenFirst = method == 0, onStage = onStage_;
    auto takesIt = [&] {
        if (!(touchFlags_ & event) || onStage_ != onStage) return false;
        retain();
        autorelease();  // its own hook may drop it, and the caller goes on using it
        return qmOnNativeTouchEvent(point, event, touch) != 0;
    };
    if (!childrenFirst && takesIt()) return this;
    if (onStage_ != onStage) return nullptr;

    bool boxed = !childrenFirst || !(event & touch::kKeys);
    Node* found = askChildren(
        this, point, event | touch::kSearchChildren, boxed,
        [=](Node* child, Point inside) { return child->qmDisptchTouchEvent(inside, event, touch, method); });
    if (found) return found;
    return childrenFirst && takesIt() ? this : nullptr;
}

}  // namespace engine
