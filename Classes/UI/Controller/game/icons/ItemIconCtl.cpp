// The icon of an item or of goods.
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MagicEquipLevCtl.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/descriptions/desc_popup.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods/qx_goods.h"
#include "engine/sprite.h"
#include "engine/texture_cache.h"
#include "foundation/checked_format.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

constexpr uint8_t kGrey = 120;
constexpr float kCountMargin = 6;  // beside the count

// A gem's level, or the stage and stars of magic equipment.
XString levelText(const ItemAttribute& item, const QXGoods* goods) {
    constexpr unsigned kStepsPerStage = MagicEquipLevCtl::kLevelsPerStage;
    if (item.classify == ItemClassify_Gem) return translateFormat("%u级", item.level);
    if (!item.isMagic()) return {};
    if (!goods && item.forgeLevel == 0) return {};
    const unsigned steps = goods ? goods->get_ForgeLev() : item.forgeLevel;
    return translateFormat("%u阶%u星", steps / kStepsPerStage + 1, steps % kStepsPerStage);
}

void logMissingPicture(const ItemAttribute* item) {
    constexpr const char* kFailed = "ItemIconCtl::updateIconShow failed: cannot find icon path";
    if (!item) {
        logLine("%s", kFailed);
    } else if (item->icon.IsEmpty()) {
        logLine("%s of item which guid=[%s]", kFailed, _Guid2StringA(item->Guid).c_str());
    } else {
        logLine("%s [%s]", kFailed, item->icon.c_str());
    }
}

}  // namespace

bool ItemIconCtl::initWithIconClassify(ItemIconClassify kind) {
    if (kind < ItemIcon_Bag || kind > ItemIcon_Last) {
        logLine("ItemIconCtl::initWithBgFile faild: error iconClassify=[%d] with tag=[%d]", kind, getUITag());
        return false;
    }
    kind_ = kind;
    return true;
}

// ---- What it shows

bool ItemIconCtl::setItemAtt(const ItemAttribute* item, int count) {
    // Else the buttons of this item's description would sell or discard another one.
    if (goods_ && goods_->record != item) goods_ = nullptr;
    item_ = item;
    setItemCount(item ? count : 0);
    updateItemData();
    updateIconShow();
    return true;
}

bool ItemIconCtl::setItemAttGuid(const _GUID& guid) {
    return guid ? setItemAtt(ItemRef(guid).record) : setValueItem(ValueIcon_Copper);
}

bool ItemIconCtl::setValueItem(ValueIconShow kind, int count) {
    return setItemAtt(ItemRef(getValueItemGuid(kind)).record, count);
}

_GUID ItemIconCtl::getValueItemGuid(ValueIconShow kind) {
    const XmlParse& config = gameApp().configDoc;
    XString guid = config.FindAttribValueEx(formatWithNumber("ValueItem/Value%d", int(kind)));
    if (guid.IsEmpty()) guid = config.FindAttribValueEx("ValueItem/ValueDefault");
    return guid.IsEmpty() ? _GUID() : _String2Guid(guid);
}

bool ItemIconCtl::setItem1(const GoodsPtr& goods, ItemIconCtl* other) {
    if (!goods || goods != goods_) {
        goods_ = goods;
        item_ = goods ? goods->record : nullptr;
        if (!other) return setItemAtt(item_);
        other->setItemAtt(item_);
        setItemCount(0);
    }
    updateItemData();
    return true;
}

bool ItemIconCtl::setItemIcon(const XString& path) {
    setItemAtt(nullptr);
    loadPicture(path);
    return true;
}

void ItemIconCtl::setItemCount(int count) {
    showText(kCountTag, count ? numberText(count) : XString());
    engine::Node* label = find(kCountTag);
    if (!label) return;
    // A long number gets smaller letters, so that it stays on its icon.
    const float room = getContentSize().width - 2 * kCountMargin, needed = label->getContentSize().width;
    label->setScale(needed > room && room > 0 ? room / needed : 1);
}

void ItemIconCtl::updateItemData() {
    showText(kForgeTag, goods_ ? numberText(goods_->get_ForgeLev()) : XString());
    showBackground(kQualityBadgeTag,
                   item_ ? formatPath(PathFormat::QualityBadge, item_->quality) : XString());
    setItemForgeLev(item_ ? levelText(*item_, goods_.get()) : XString());
    if (goods_) setItemCount(goods_->get_Stack() > 1 ? goods_->get_Stack() : 0);
}

void ItemIconCtl::updateIconShow() {
    updateQualityFrame();
    updateVipBadge();
    if (item_) return loadPicture(item_->icon);
    picture_.cancel();
    removePicture();
    grey_ = false;
}

void ItemIconCtl::updateQualityFrame() {
    const bool framed = item_ && item_->quality > 0;
    showBackground(kQualityFrameTag,
                   framed ? formatPath(PathFormat::QualityFrame, item_->quality) : XString());
}

void ItemIconCtl::updateVipBadge() {
    auto* badge = find<engine::Sprite>(kVipTag);
    if (!badge) return;
    engine::Texture* texture =
        item_ && vipLevel ? engine::textures().load(formatWithNumber("icon/vip/v%d.png", vipLevel)) : nullptr;
    if (texture) badge->setTexture(texture);
    badge->setVisible(texture != nullptr);
}

void ItemIconCtl::loadPicture(const XString& path) {
    const XString file = pathOrDefault(path, DefaultPicture::Item);
    if (loadsLater_)
        return picture_.load(file, [this](engine::Texture* come) { asynchUpdateIconShow(come); });
    picture_.cancel();
    asynchUpdateIconShow(engine::textures().load(file));
}

void ItemIconCtl::asynchUpdateIconShow(engine::Texture* texture) {
    if (!texture) {
        removePicture();  // the former item's
        return logMissingPicture(item_);
    }
    showPicture(*texture);
    if (grey_) setGray(true);  // asked for before there was a picture
}

void ItemIconCtl::setGray(bool grey) {
    grey_ = grey;
    dimPart(this, kPictureTag, grey, kGrey);
}

void ItemIconCtl::setLocked(bool locked) {
    if (!showLock(locked)) logLine("ItemIconCtl::setLocked : cannot create pLockedImg");
}

// ---- Taps

uint32_t ItemIconCtl::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    const uint32_t taken = IconCtl::qmOnNativeTouchEvent(point, event, touch);
    if (taken == engine::touch::kClick && passClickToParent) passClickOutwards(*this, point, touch);
    return taken;
}

void ItemIconCtl::onTouch(uint32_t event) {
    using namespace engine::touch;
    // Where a click waits for a second one, the picture is dark meanwhile, so that he knows he has hit it.
    if ((getTouchFlags() & kDoubleClick) && (event == kPress || event == kLeave))
        dimPart(this, kPictureTag, grey_ || event == kPress, kGrey);
    if (event == kDoubleClick) return CallBackDescLayer("itemcallback_DoubleClick");
    if (event != kClick) return;
    CLeadInfoLayer::Close(nullptr);
    openItemDesc();
    clickEvent(getTag(), event);
}

ItemDescCtl* ItemIconCtl::getDescLayer(ItemIconCtl* icon) {
    engine::Node* parent = descParentOrScene(icon ? icon->descParent_.get() : nullptr);
    return sharedDescPopup<ItemDescCtl>(parent, ItemDescCtl::kLayout, "ItemIconCtl");
}

void ItemIconCtl::openItemDesc() {
    if (!item_) return;
    const auto buttons = itemDescButtons(kind_, *item_, bool(goods_), gameApp().inventoryScreenMode);
    if (!buttons) return;
    if (ItemDescCtl* popup = getDescLayer(this)) popup->setItem(item_, goods_, this, *buttons);
}

void ItemIconCtl::CallBackDescLayer(const char* name) {
    callBackAncestor(*this, name);
}

void showItemIn(const engine::Node& row, int tag, const ItemAttribute* item, engine::Node* descParent) {
    auto* icon = findControl<ItemIconCtl>(&row, tag);
    if (!icon) return showPartPicture(&row, tag, item ? item->icon : XString());
    icon->setDescLayerParent(descParent);
    icon->setItemAtt(item);
}

// An egg's aptitudes are rolled when it is given: nobody can tell them before.
void describeItem(const ItemAttribute* item, engine::Node* anchor, engine::Node* descParent) {
    if (!item) return;
    const GoodsPtr goods = item->classify == ItemClassify_PetEgg ? nullptr : QXGoods::make(item->ID);
    auto* popup =
        sharedDescPopup<ItemDescCtl>(descParentOrScene(descParent), ItemDescCtl::kLayout, "ItemIconCtl");
    if (popup) popup->setItem(item, goods, anchor, {});
}

}  // namespace Tarnhold
