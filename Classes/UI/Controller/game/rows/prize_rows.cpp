#include "Classes/UI/Controller/game/rows/prize_rows.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

const ItemAttribute* itemOf(const _GUID& guid) {
    return theAtt.table<ItemAttribute>().find(guid);
}

void showItem(ItemIconCtl* icon, const ItemAttribute* item, unsigned count, engine::Node* descParent) {
    if (!icon) return;
    icon->setItemAtt(item, count < 2 ? 0 : count);
    icon->setDescLayerParent(descParent);
    icon->setVisible(true);
}

}  // namespace

void ShootDayItemsUnitCtrl::SetUnit(const PrizeAttribute* prize) {
    constexpr int kTopQuality = 4;
    if (!prize) return;
    prize_ = prize;
    const auto* set = theAtt.table<ItemSetAttribute>().find(prize->item);
    if (!set) return;
    showPartPicture(this, kIconTag, set->image);
    showPartPicture(this, kQualityTag,
                    set->quality > 0 ? formatPath(PathFormat::QualityFrame, set->quality) : XString());
    showPart(this, kTopMarkTag, set->quality >= kTopQuality);
    showPartText(this, kNameTag, set->Name);
}

bool ShootDayItemsUnitCtrl::holds(const ItemAttribute& item) const {
    const auto* set = prize_ ? theAtt.table<ItemSetAttribute>().find(prize_->item) : nullptr;
    return set && std::ranges::find(set->items, item.Guid, &ItemCountDroprate::item) != set->items.end();
}

// ---- ShootSunSingleItemCtl

void ShootSunSingleItemCtl::SetItemAtt(const ItemAttribute* item, unsigned count, engine::Node* descParent) {
    showItem(find<ItemIconCtl>(kIconTag), item, count, descParent);
    setPartText(this, kNameTag, item ? item->Name.c_str() : translate("无效物品"));
}

void ShootSunSingleItemCtl::SetUnit(const ItemCountDroprate& entry, engine::Node* descParent) {
    SetItemAtt(itemOf(entry.item), entry.count, descParent);
}

void ShootSunSingleItemCtl::SetUnit(const std::pair<_GUID, int>& entry, engine::Node* descParent) {
    SetItemAtt(itemOf(entry.first), unsigned(std::max(entry.second, 0)), descParent);
}

// ---- RedeemItemUnitCtl

const CallbackTable<RedeemItemUnitCtl> RedeemItemUnitCtl::callbacks = {
    {"btnReceive", &RedeemItemUnitCtl::btnReceiveCallback},
};

void RedeemItemUnitCtl::SetUnit(const RedeemItemAttribute* offer, engine::Node* descParent) {
    setVisible(offer != nullptr);
    if (!offer) return;
    offer_ = offer;
    showItem(find<ItemIconCtl>(kIconTag), itemOf(offer->prize()), 0, descParent);
    setPartText(this, kCostTag, translateFormat("%d积分", offer->points));
}

void RedeemItemUnitCtl::setBtnState() {
    const auto shooting = leadSubject<QXShootSunSubject>();
    auto* button = find<CMenuTTFLabel>(kButtonTag);
    if (!offer_ || !shooting || !button) return;
    const bool claimed = hasBit(uint32_t(shooting->itemsRedeemed), unsigned(getTag()));
    if (claimed) button->setString(translate("已领取"));
    resumeButton(*button);  // the answer has come
    button->setEnabled(!claimed && int64_t(shooting->points) >= offer_->points);
    button->setVisible(true);
}

void RedeemItemUnitCtl::btnReceiveCallback(engine::Object*) {
    const auto shooting = leadSubject<QXShootSunSubject>();
    auto* button = find<CMenuTTFLabel>(kButtonTag);
    if (shooting && shooting->RedeemItem(unsigned(getTag())) && button) pauseButton(*button);
}

}  // namespace Tarnhold
