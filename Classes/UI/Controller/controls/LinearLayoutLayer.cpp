#include "Classes/UI/Controller/controls/LinearLayoutLayer.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"

namespace Tarnhold {

void LinearLayoutLayer::setDirection(int direction) {
    if (std::exchange(direction_, direction) != direction) dirty_ = true;
}

void LinearLayoutLayer::setSpacing(engine::Size spacing) {
    spacing_ = spacing;
    dirty_ = true;
}

void LinearLayoutLayer::setContentSize(engine::Size size) {
    if (size != room_ || size != getContentSize()) dirty_ = true;
    room_ = size;
    Layer::setContentSize(size);
}

void LinearLayoutLayer::addChild(engine::Node* child, int z, int tag) {
    dirty_ = true;
    Layer::addChild(child, z, tag);
}

void LinearLayoutLayer::removeChild(engine::Node* child, bool cleanup) {
    dirty_ = true;
    Layer::removeChild(child, cleanup);
}

void LinearLayoutLayer::removeAllChildren(bool cleanup) {
    dirty_ = true;
    Layer::removeAllChildren(cleanup);
}

void LinearLayoutLayer::sortChildren() {
    if (dirty_ || areChildrenReordered()) Relayout();
}

void LinearLayoutLayer::Relayout() {
    dirty_ = false;
    Layer::sortChildren();

    // Columns are rows with width and height exchanged.
    const bool rows = direction_ == kRow || direction_ == kWrappingRows;
    const auto turned = [rows](engine::Size s) { return rows ? s : engine::Size{s.height, s.width}; };
    const bool wraps = direction_ == kWrappingRows || direction_ == kWrappingColumns;
    const float limit = wraps ? turned(room_).width : 0;
    const engine::Size gap = turned(spacing_);

    const auto children = getChildren();
    engine::Size pen, taken;
    for (engine::Node* child : *children) {
        if (child->getTag() == kBackgroundTag) continue;
        const engine::Size size = turned(child->getContentSize());
        if (limit > 0 && pen.width > 0 && pen.width + size.width > limit)
            pen = {0, taken.height + gap.height};
        child->setAnchorPoint({});
        child->setPosition({turned(pen).width, turned(pen).height});
        taken = {std::max(taken.width, pen.width + size.width),
                 std::max(taken.height, pen.height + size.height)};
        pen.width += size.width + gap.width;
    }

    const engine::Size before = getContentSize(), whole = turned(taken);
    Layer::setContentSize(whole);
    NodeUtil::updateBgImageSize(this, before);
    for (engine::Node* child : *children) {
        if (child->getTag() == kBackgroundTag) continue;
        const engine::Point fromTop = child->getPosition();
        child->setPosition({fromTop.x, whole.height - fromTop.y - child->getContentSize().height});
    }
}

}  // namespace Tarnhold
