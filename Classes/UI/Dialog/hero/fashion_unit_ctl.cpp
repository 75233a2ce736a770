#include "Classes/UI/Dialog/hero/fashion_unit_ctl.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/fashion_attribute.h"
#include "foundation/translate.h"

namespace Tarnhold {

void FashionUnitCtl::SetUnit(const FashionAttribute* outfit) {
    outfit_ = outfit;
    if (!outfit) return;
    setPartText(this, kNameTag, outfit->Name);
    if (outfit->vipLevel > 0) setPartText(this, kVipTag, translateFormat("VIP%d", int(outfit->vipLevel)));
    showPartPicture(this, kPictureTag, outfit->picture);
}

void FashionUnitCtl::setChoose(bool chosen) {
    showPart(this, kGroundTag, !chosen);
    showPart(this, kChosenTag, chosen);
}

}  // namespace Tarnhold
