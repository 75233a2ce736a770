#include "Classes/UI/Dialog/shops/vip_rows.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "engine/sprite.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

enum ButtonTag { kPictureTag = 1, kFrameTag = 2 };
enum LineTag { kIconTag = 1, kTextTag = 2, kNewTag = 3, kNumberTag = 4 };

}  // namespace

XString vipLabelPath(int index) {
    const UIDataList& labels = uiXml().VipLabelImgPath;
    return labels[index].IsEmpty() ? labels[0] : labels[index];
}

void VipBtnUnitCtl::SetUnit(int index) {
    showPartPicture(this, kPictureTag, vipLabelPath(index));
}

void VipBtnUnitCtl::setChoose(bool chosen) {
    frameAsChosen(*this, kFrameTag, chosen);
}

void VipInfoCtl::setData(const XString& text, const XString& icon, int colourKind) {
    constexpr int kGreen = 2;
    setPartText(this, kTextTag, text);
    tintPart(this, kTextTag, colourKind == kGreen ? engine::Rgb{34, 195, 56} : engine::Rgb{65, 34, 22});
    if (icon.IsEmpty()) return;
    icon_.load(icon, [this](engine::Texture* texture) {
        if (!texture) return logLine("VipInfoCtl::asynchIconShow cannot find texture");
        if (auto* sprite = find<engine::Sprite>(kIconTag)) sprite->setTexture(texture);
    });
}

void VipInfoCtl::setNumber(int change) {
    showPart(this, kNumberTag, change != 0);
    setPartText(this, kNumberTag, (change > 0 ? "+" : "") + numberText(change));
}

void VipInfoCtl::setNew(bool isNew) {
    showPart(this, kNewTag, isNew);
}

}  // namespace Tarnhold
