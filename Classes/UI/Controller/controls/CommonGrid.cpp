// Holds the units of a grid and puts each into its cell.
#include "Classes/UI/Controller/controls/CommonGrid.h"

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/scroll_view.h"
#include "foundation/log.h"

namespace Tarnhold {

using namespace engine;

namespace {

float spanOf(int count, float unit, int spacing) {
    return count > 0 ? count * unit + (count - 1) * spacing : 0;
}

float shareOf(float whole, int count, int spacing) {
    return (whole - spacing * (count - 1)) / count;
}

}  // namespace

Size GridAtt::sizeOf(int usedRows, int usedColumns) const {
    return {spanOf(usedColumns, unitSize.width, columnSpacing) + 2 * margin.width,
            spanOf(usedRows, unitSize.height, rowSpacing) + 2 * margin.height};
}

CommonGrid* CommonGrid::createWithData(const GridAtt& shape) {
    auto* grid = make<CommonGrid>();
    return grid && grid->initWithData(shape) ? grid : nullptr;
}

bool CommonGrid::initWithData(const GridAtt& shape) {
    shape_ = shape;
    shape_.rows = std::max(1, shape.rows);
    shape_.columns = std::max(1, shape.columns);
    setTouchFlags(getTouchFlags() | touch::kNodeWord);
    return true;
}

void CommonGrid::setUnitSize(Size size) {
    Size own = getContentSize();
    if (size.width <= 0) size.width = shareOf(own.width, shape_.columns, shape_.columnSpacing);
    if (size.height <= 0) size.height = shareOf(own.height, shape_.rows, shape_.rowSpacing);
    shape_.unitSize = size;
}

void CommonGrid::setOpacity(uint8_t opacity) {
    setOpacityOfChildren(*this, opacity);
}

// ---- the units

bool CommonGrid::addUnit(Node* unit, int index, int tag, bool scaleToUnit) {
    if (index < 0 || index > getUnitCount()) {
        logLine("CommonGrid::addUnit failed: invaild nIndex[%d]", index);
        return false;
    }
    if (!unit) return false;
    if (unit->getParent()) {
        logLine("CommonGrid::addUnit failed: already has pUnit");
        return false;
    }
    addChild(unit, unit->getZ(), tag);
    units_.emplace(units_.begin() + index, unit);
    unit->setAnchorPoint(unitAnchor_);
    if (scaleToUnit) stretchTo(*unit, shape_.unitSize);
    return true;
}

bool CommonGrid::removeUnit(int index) {
    Node* unit = getUnit(index);
    if (!unit) {
        logLine("CommonGrid::removeUnit failed: invalid index[%d]", index);
        return false;
    }
    bool isOurs = unit->getParent() == this;
    units_.erase(units_.begin() + index);
    // One that is held elsewhere is on its way to another place, and keeps its actions.
    if (isOurs) removeChild(unit, unit->getReferenceCount() == 1);
    return true;
}

void CommonGrid::clear() {
    while (!units_.empty()) {
        removeUnit(getUnitCount() - 1);
    }
}

Node* CommonGrid::getUnit(int index) const {
    return nodeAt(units_, index);
}

Node* CommonGrid::getUnitByTag(int tag) const {
    return getUnit(indexOfTag(units_, tag));
}

// ---- their places

void CommonGrid::placeUnits(bool shrink) {
    if (units_.empty()) return;
    if (shrink) {
        int columns = shape_.rows == 1 ? std::min(getUnitCount(), shape_.columns) : shape_.columns;
        resizeTo(shape_.sizeOf(std::min(usedRows(), shape_.rows), columns));
    }
    auto [width, height] = shape_.unitSize;
    Point first{shape_.margin.width + width * unitAnchor_.x,
                getContentSize().height - shape_.margin.height - height + height * unitAnchor_.y};
    for (int i = 0; i < getUnitCount(); ++i) {
        int column = i % shape_.columns, row = i / shape_.columns;
        units_[i]->setPosition({first.x + column * (width + shape_.columnSpacing),
                                first.y - row * (height + shape_.rowSpacing)});
    }
}

void CommonGrid::Resize() {
    resizeTo(shape_.sizeOf(usedRows(), shape_.columns));
}

void CommonGrid::resizeTo(Size size) {
    if (size != getContentSize()) NodeUtil::resizeWithBackground(this, size);
}

// ---- drawing

void CommonGrid::onEnter() {
    for (Node* above = getParent(); above && !window_; above = above->getParent()) {
        window_ = dynamic_cast<ScrollView*>(above);
    }
    Layer::onEnter();
}

void CommonGrid::onExit() {
    window_ = nullptr;
    Layer::onExit();
}

void CommonGrid::visit() {
    if (window_) {
        visitChildrenInView(*this, *window_);
    } else {
        Layer::visit();
    }
}

}  // namespace Tarnhold
