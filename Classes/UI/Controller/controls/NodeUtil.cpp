// Finding, sizing and placing nodes.
#include "Classes/UI/Controller/controls/NodeUtil.h"

#include "foundation/log.h"

namespace Tarnhold::NodeUtil {
namespace {

using engine::Node, engine::Point, engine::Size;

Point pointOf(int code, Size box) {
    if (code < 1 || code > 9) return {};
    return {box.width * 0.5f * float((code - 1) % 3), box.height * 0.5f * float((code - 1) / 3)};
}

}  // namespace

bool isShown(const Node* node) {
    if (!node->isOnStage()) return false;
    while (node && node->isVisible())
        node = node->getParent();
    return !node;
}

engine::Rect boxOf(const Node& node) {
    return node.getWorldTransform()(engine::Rect({}, node.getContentSize()));
}

Node* getDeepChildByTag(const Node* node, int tag) {
    if (!node) return nullptr;
    if (Node* child = node->getChildByTag(tag)) return child;
    for (const auto children = node->getChildren(); const Node* child : *children) {
        if (child->getTag() < 0) continue;
        if (Node* found = getDeepChildByTag(child, tag)) return found;
    }
    return nullptr;
}

void logMissingControl(const Node& node, int tag) {
    logLine("the layout of node [%d] has no control [%d] of the type that its class needs", node.getTag(),
            tag);
}

void addUnseen(Node& node, Node* control) {
    Node* box = Node::create();
    box->setVisible(false);
    box->addChild(control);
    node.addChild(box);
}

Size getSizeWithRefNode(const Node* refNode, Size refSize, float addW, float addH, float mulW, float mulH,
                        float ratio) {
    if (!refNode && refSize == Size()) return {};
    const Size base = refNode ? refNode->getContentSize() : refSize;
    Size size{addW + mulW * base.width, addH + mulH * base.height};
    if (ratio > 0.001f) size.height = size.width * ratio;
    if (ratio < -0.001f) size.width = size.height * -ratio;
    return size;
}

bool setSizeWithRefNode(Node* node, const Node* refNode, Size refSize, float addW, float addH, float mulW,
                        float mulH, float ratio) {
    if (!node || (!refNode && refSize == Size())) return false;
    node->setContentSize(getSizeWithRefNode(refNode, refSize, addW, addH, mulW, mulH, ratio));
    return true;
}

bool setScaleWithRefNode(Node* node, const Node* refNode, int type, float addW, float addH, float mulW,
                         float mulH) {
    if (!node || !refNode) return false;
    const Size target = getSizeWithRefNode(refNode, {}, addW, addH, mulW, mulH), own = node->getContentSize();
    const bool wide = own.width != 0, high = own.height != 0;
    switch (type) {
        case 1:
            if (wide) node->setScaleX(target.width / own.width);
            if (high) node->setScaleY(target.height / own.height);
            return wide && high;
        case 2:
            if (wide) node->setScale(target.width / own.width);
            return wide;
        case 3:
            if (high) node->setScale(target.height / own.height);
            return high;
        default:
            return false;
    }
}

bool setPosWithRefNode(Node* node, const Node* refNode, const Node* sizeNode, int refCode, int selfCode,
                       float x, float y, float mulX, float mulY) {
    if (!node || !refNode || !sizeNode) return false;
    const Size base = sizeNode->getContentSize();
    Point place =
        Point{x + mulX * base.width, y + mulY * base.height} + pointOf(refCode, refNode->getContentSize());
    if (const Node* parent = node->getParent(); parent && parent != refNode)
        place = parent->toNode(refNode->toWorld(place));

    // The node's size counts in its parent's space: a row may be built while its popup is still growing.
    const Size own = node->getContentSize();
    const Size scaled{own.width * node->getScaleX(), own.height * node->getScaleY()};
    place = place - pointOf(selfCode, scaled);
    if (!node->isAnchorIgnored()) {
        const Point anchor = node->getAnchorPoint();
        place = place + Point{anchor.x * scaled.width, anchor.y * scaled.height};
    }
    node->setPosition(place);
    return true;
}

}  // namespace Tarnhold::NodeUtil
