// The figure of a monster. Its acts and colours come from its record.
#pragma once

#include "Classes/map/action_shape.h"
#include "foundation/text.h"

namespace Tarnhold {

class MonsterShape : public ActionShape {
public:
    MonsterShape() { flipped_ = faceLeft_ = true; }  // heroes come from the left

    uint64_t get_ClassID() const override { return ShapeClassID::Monster; }
    REF<Shape> Clone() const override;
    void UpdateShapeColor() override;
    int SerializeXml(XmlNode& node, int read) override;  // 0 for one that is left out

    const _GUID& get_idMonster() const { return monster_; }
    void set_idMonster(const _GUID& guid);

private:
    _GUID monster_;
};

}  // namespace Tarnhold
