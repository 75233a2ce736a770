// The attributes of roles.
#include "Classes/att/role_attribute.h"

namespace Tarnhold {

// Each class here passes its base's settings to the same XmlFields before its own, so one call on
// the most derived class covers the whole record.
void RoleAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("ShowName", showName)("Level", level).decimal("Profession", profession)("Title", title);
    x("Action", action)("HeadIcon", headIcon)("HeadIcon2", headIcon2)("Info", info);
    x("Sound", sound)("BeAttackSound", hitSound);
    x("ShapeColorH", hue)("ShapeColorS", saturation)("ShapeColorL", lightness);
}

void BattleAttribute::fields(XmlFields& x) {
    RoleAttribute::fields(x);
    auto roleStats = [&](XmlFields& block) { stats.roleFields(block); };
    x.child("BD", roleStats, XmlFields::IfEmpty::Keep);
    x("SkillId", skill)("HpCount", lifeBars)("BR", bodyWidth)("BH", bodyHeight)("AI", ai)("Skills", skills);
}

// Goes over the same BD element as BattleAttribute::fields, but with the hero's list of stats.
// That method does not call this one, so a derived class that needs these stats must do so itself.
void BattleAttribute::heroStatFields(XmlFields& x) {
    auto heroStats = [&](XmlFields& block) { stats.heroFields(block); };
    x.child("BD", heroStats, XmlFields::IfEmpty::Keep);
}

void ActionAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("File", file);
}

}  // namespace Tarnhold
