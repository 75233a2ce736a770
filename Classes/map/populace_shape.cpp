// A resident's figure, and his element in a map file.
#include "Classes/map/populace_shape.h"

#include "Classes/att/attribute_content.h"
#include "Classes/map/shape_function.h"

namespace Tarnhold {

REF<Shape> PopulaceShape::Clone() const {
    return ShapeFunction::joinOwner(new PopulaceShape(*this));
}

void PopulaceShape::set_idPopulace(const _GUID& guid) {
    populace_ = guid;
    if (const auto* record = theAtt.table<PopulaceAttribute>().find(guid)) showRole(*record, record->actName);
}

void PopulaceShape::UpdateShapeColor() {
    if (const auto* record = theAtt.table<PopulaceAttribute>().find(populace_))
        colourShift = ColourShift::of(*record);
}

int PopulaceShape::SerializeXml(XmlNode& node, int read) {
    XmlFields x(node, read);
    if (!placementFields(x)) return 0;
    if (read) rules.clear();
    x("Populace", populace_)("BID", BID)("Show", Show).children("rule", rules);
    x("Flip", flipped_)("FaceLeft", faceLeft_);
    if (!read) return 1;
    set_idPopulace(populace_);
    afterReading();
    return 1;
}

}  // namespace Tarnhold
