// A monster's figure, and its element in a map file.
#include "Classes/map/monster_shape.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/map/shape_function.h"

namespace Tarnhold {

namespace {

void trueUnlessSaid(XmlFields& x, const char* name, bool& flag) {
    if (x.reads) {
        if (!SerializeXmlAttCvtEx(1, x.node, name, flag)) flag = true;
    } else if (!flag) {
        x.node.AddAttrib(name) = "False";
    }
}

}  // namespace

REF<Shape> MonsterShape::Clone() const {
    return ShapeFunction::joinOwner(new MonsterShape(*this));
}

void MonsterShape::set_idMonster(const _GUID& guid) {
    monster_ = guid;
    if (const auto* record = theAtt.table<BattleNpcAttribute>().find(guid)) showRole(*record, Act::Idle);
}

void MonsterShape::UpdateShapeColor() {
    if (const auto* record = theAtt.table<BattleNpcAttribute>().find(monster_))
        colourShift = ColourShift::of(*record);
}

int MonsterShape::SerializeXml(XmlNode& node, int read) {
    XmlFields x(node, read);
    if (!placementFields(x)) return 0;
    x("Monster", monster_);
    trueUnlessSaid(x, "Fp", flipped_);
    trueUnlessSaid(x, "Left", faceLeft_);
    if (!read) return 1;
    set_idMonster(monster_);
    afterReading();
    return 1;
}

}  // namespace Tarnhold
