// The cells of the sun-shooting day: an arrow to choose, and one of its three best archers.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "foundation/xstring.h"

namespace Tarnhold {

// The common control "common_shoot_day_arrow_unit".
class ArrowUnitCtl : public Clickable<CommonNode> {
public:
    void SetUnit(int kind);
    void setChoose(bool chosen);
};

// The common control "common_shootsun_armory".
class ArmoryUnitCtl : public CommonNode {
public:
    void SetUnit(int place, engine::Node* descParent);  // from 1
    void Refreshdata(const XString& name, unsigned profession);
};

}  // namespace Tarnhold
