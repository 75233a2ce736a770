// Icons, rows or buttons of one size, in rows and columns from the top left.
#pragma once

#include "Classes/UI/Controller/controls/list_helpers.h"
#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/scene.h"

namespace Tarnhold {

// The shape of a grid, in points.
struct GridAtt {
    int rows = 1, columns = 1;
    engine::Size unitSize{100, 100};
    engine::Size margin = {};  // on each side
    int rowSpacing = 0, columnSpacing = 0;

    // What so many rows and columns take, with the margin.
    engine::Size sizeOf(int usedRows, int usedColumns) const;
};

class CommonGrid : public Tagged<engine::Layer> {
public:
    static CommonGrid* createWithData(const GridAtt& shape);
    bool initWithData(const GridAtt& shape);

    const GridAtt& getShape() const { return shape_; }
    // A side of 0 or less gets its share of the grid's own.
    void setUnitSize(engine::Size size);
    // The anchor of the units that are added from now on, not the grid's.
    void setAnchorPoint(engine::Point fraction) override { unitAnchor_ = fraction; }
    void setOpacity(uint8_t opacity) override;

    // Inserts it before the unit at `index`, or behind the last. Whoever adds or removes calls placeUnits().
    bool addUnit(engine::Node* unit, int index, int tag, bool scaleToUnit);
    bool removeUnit(int index);
    void clear();
    const NodeList& getUnits() const { return units_; }
    int getUnitCount() const { return int(units_.size()); }
    engine::Node* getUnit(int index) const;  // or null
    engine::Node* getUnitByTag(int tag) const;

    // With `shrink` the grid becomes as large as the part of it that is in use.
    void placeUnits(bool shrink);
    // As high as its units need, also beyond its rows: for a list inside a scroll layer.
    void Resize();

    void onEnter() override;
    void onExit() override;
    void visit() override;

private:
    int usedRows() const { return (getUnitCount() + shape_.columns - 1) / shape_.columns; }
    void resizeTo(engine::Size size);

    GridAtt shape_;
    NodeList units_;
    engine::Point unitAnchor_;
    const engine::ScrollView* window_ = nullptr;  // the nearest one above, while on stage
};

}  // namespace Tarnhold
