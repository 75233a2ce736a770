#include "Classes/UI/Dialog/forge/equipment_forge_lev_ctl.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/game/MagicEquipLevCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/forge_tables.h"
#include "Classes/att/item_attribute.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// By slot, from 1.
constexpr const char* kKinds[] = {"", "兵器", "头盔", "衣甲", "鞋履", "戒指", "玉佩"};
static_assert(std::size(kKinds) == EquipSlot_LastOrdinary + 1);

XString nameOf(const QXGoods* piece) {
    if (!piece) return {};
    return piece->record->Name.IsEmpty() ? XString(translate("未知物品")) : piece->record->Name;
}

}  // namespace

const CallbackTable<EquipmentForgeLevCtl> EquipmentForgeLevCtl::callbacks = {
    {"btnBuy", &EquipmentForgeLevCtl::onBuyEquipment},
};

void showWornKind(const engine::Node& icon, int slot) {
    constexpr int kKindTags = 20;
    for (int i = 1; i <= EquipSlot_LastOrdinary; ++i)
        showPart(&icon, kKindTags + i, i == slot);
}

void EquipmentForgeLevCtl::setData(const GoodsPtr& piece, engine::Node* descParent, ItemIconClassify kind) {
    const bool magic = kind == ItemIcon_MagicWorn;
    const int emptySlot = piece || magic ? 0 : getTag() + 1;
    if (auto* icon = find<ItemIconCtl>(kIconTag)) {
        icon->setIconClassify(kind);
        if (descParent) icon->setDescLayerParent(descParent);
        icon->passClickToParent = true;
        icon->setItem(piece);
        showWornKind(*icon, emptySlot);
        if (magic) showPart(icon, ItemIconCtl::kForgeTag, false);  // the stars say it
    }
    // A layout may have level and badge beside the icon, too.
    const bool levelled = piece && !magic;
    showPart(this, ItemIconCtl::kForgeTag, levelled);
    if (levelled) setPartText(this, ItemIconCtl::kForgeTag, numberText(piece->get_ForgeLev()));
    showPartPicture(this, ItemIconCtl::kQualityBadgeTag,
                    piece ? formatPath(PathFormat::QualityBadge, piece->record->quality) : XString());
    showPart(this, ItemIconCtl::kQualityBadgeTag, bool(piece));
    setPartText(this, kNameTag, nameOf(piece.get()));
    setPartText(this, kKindTag, translate(kKinds[emptySlot]));
    showMark(magic ? nullptr : piece.get());
    if (auto* button = find<engine::MenuItem>(kBuyTag)) {
        button->setVisible(!piece && !magic);
        if (!button->hasClick()) onClick(*button, {this, &EquipmentForgeLevCtl::onBuyEquipment});
    }
    if (auto* level = find<MagicEquipLevCtl>(kMagicLevelTag)) {
        level->setVisible(piece && magic);
        if (piece && magic) level->setData(piece->get_ForgeLev());
    }
}

void EquipmentForgeLevCtl::showMark(const QXGoods* piece) {
    auto* mark = find<CTTFLabel>(kMarkTag);  // where there is none, the icon's picture has this tag
    if (!mark) return;
    const ItemAdvanced* advance =
        piece ? theAtt.GetItemAdvancedData(getTag() + 1, int(piece->record->level + 1)) : nullptr;
    mark->setVisible(advance && int(piece->get_ForgeLev()) >= advance->forgeLevelNeeded);
    mark->setString(translate("可进阶"));
    mark->setColor({0, 255, 0});
}

void EquipmentAdvancedLevCtl::showMark(const QXGoods* piece) {
    showPart(this, kMarkTag, piece);
    if (piece) setPartText(this, kMarkTag, translateFormat("强化等级 %d 级", int(piece->get_ForgeLev())));
}

// The frame stands a little off the cell.
void EquipmentForgeLevCtl::setChoose(bool chosen) {
    constexpr float kMargin = 5;
    frameAsChosen(*this, kFrameTag, chosen);
    engine::Node* frame = getChildByTag(kFrameTag);
    if (!frame) return;
    frame->setContentSize({getContentSize().width + 2 * kMargin, getContentSize().height + 2 * kMargin});
    frame->setPosition({-kMargin, -kMargin});
}

uint32_t EquipmentForgeLevCtl::qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) {
    if (event == engine::touch::kClick) clickEvent(getTag(), kChosen);
    return event & getTouchFlags();
}

}  // namespace Tarnhold
