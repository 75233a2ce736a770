// The figure of a town's resident, as a map places it. Its acts and colours come from his record.
#pragma once

#include "Classes/att/populace_attribute.h"
#include "Classes/map/action_shape.h"

namespace Tarnhold {

class PopulaceShape : public ActionShape {
public:
    PopulaceShape() = default;
    PopulaceShape(const PopulaceShape& other) : ActionShape(other), populace_(other.populace_) {}

    uint64_t get_ClassID() const override { return ShapeClassID::Populace; }
    REF<Shape> Clone() const override;
    void UpdateShapeColor() override;
    int SerializeXml(XmlNode& node, int read) override;  // 0 for one who is left out

    const _GUID& get_idPopulace() const { return populace_; }
    void set_idPopulace(const _GUID& guid);

    uint32_t BID = 0;   // his unit's id comes from it
    bool Show = false;  // when none of the rules applies
    std::vector<PopulaceShowHideRule> rules;

private:
    _GUID populace_;
};

}  // namespace Tarnhold
