// The VIP dialog's controls: a level to choose, and a line about what it brings.
#pragma once

#include "Classes/UI/Controller/controls/AsyncPicture.h"
#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

class CommonGrid;
struct VipCapabilityDesc;

XString vipLabelPath(int index);  // that of VIP 1 comes first, and stands in for a missing one

// The common control "vip_btn_unit".
class VipBtnUnitCtl : public Clickable<CommonNode> {
public:
    void SetUnit(int index);
    void setChoose(bool chosen);
};

// The common control "vip_desc".
class VipInfoCtl : public CommonNode {
public:
    void setData(const XString& text, const XString& icon, int colourKind);
    void setNumber(int change);  // with its sign; 0 is not shown
    void setNew(bool isNew);

private:
    void fitLacquer();

    AsyncPicture icon_;
};

XString vipTextWith(const VipCapabilityDesc& line, int value);
VipInfoCtl* addVipLine(CommonGrid& lines, const VipCapabilityDesc& line, const XString& text);  // or null

}  // namespace Tarnhold
