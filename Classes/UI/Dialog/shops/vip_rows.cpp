#include "Classes/UI/Dialog/shops/vip_rows.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/vip_tables.h"
#include "engine/sprite.h"
#include "foundation/checked_format.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

enum ButtonTag { kPictureTag = 1, kFrameTag = 2 };
enum LineTag { kIconTag = 1, kTextTag = 2, kNewTag = 3, kNumberTag = 4, kLacquerTag = 5 };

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
    showPart(this, kLacquerTag, colourKind == kGreen);
    if (colourKind == kGreen) fitLacquer();
    if (icon.IsEmpty()) return;
    icon_.load(icon, [this](engine::Texture* texture) {
        if (!texture) return logLine("VipInfoCtl::asynchIconShow cannot find texture");
        if (auto* sprite = find<engine::Sprite>(kIconTag)) sprite->setTexture(texture);
    });
}

// Wider than its text it would look like a field to type in.
void VipInfoCtl::fitLacquer() {
    constexpr float kMargin = 8;
    engine::Node* lacquer = find(kLacquerTag);
    const auto* label = find<CTTFLabel>(kTextTag);
    if (!lacquer || !label) return;
    const engine::TextStyle& style = label->getStyle();
    int width = 0, height = 0;
    engine::measureText(label->getString(), style.font, style.size, int(style.box.width), width, height);
    NodeUtil::resizeWithBackground(lacquer, {float(width) + 2 * kMargin, lacquer->getContentSize().height});
}

void VipInfoCtl::setNumber(int change) {
    showPart(this, kNumberTag, change != 0);
    setPartText(this, kNumberTag, (change > 0 ? "+" : "") + numberText(change));
}

void VipInfoCtl::setNew(bool isNew) {
    showPart(this, kNewTag, isNew);
}

XString vipTextWith(const VipCapabilityDesc& line, int value) {
    const XString text = value < 1 ? XString() : formatWithNumber(line.format, value);
    return text.IsEmpty() ? line.format : text;
}

VipInfoCtl* addVipLine(CommonGrid& lines, const VipCapabilityDesc& line, const XString& text) {
    auto* row = UIXMLMgr::createNodeFromCommonCtlName<VipInfoCtl>("vip_desc");
    if (!row) return nullptr;
    row->setData(text, line.icon, line.colorKind);
    lines.addUnit(row, lines.getUnitCount(), lines.getUnitCount(), false);
    return row;
}

}  // namespace Tarnhold
