// The icon of an item or of goods: picture, quality, count and levels. A tap describes it.
#pragma once

#include "Classes/UI/Controller/controls/AsyncPicture.h"
#include "Classes/UI/Controller/game/descriptions/item_desc_buttons.h"
#include "Classes/UI/Controller/game/icons/IconCtl.h"
#include "Classes/common/UIDefine.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

struct _GUID;

namespace Tarnhold {

class ItemDescCtl;
class QXGoods;

// "item_icon"; ready-made as the common control "common_item_icon".
class ItemIconCtl : public IconCtl {
public:
    enum Tag {
        kCountTag = 1,
        kLevelTag = 6,
        kQualityFrameTag = 8,
        kVipTag = 9,
        kForgeTag = 10,
        kQualityBadgeTag = 11,
    };

    ItemIconCtl() : IconCtl(kClickWord) {}
    bool initWithIconClassify(ItemIconClassify kind);  // false outside 1 to 15
    ItemIconClassify getIconClassify() const { return kind_; }
    void setIconClassify(ItemIconClassify kind) { kind_ = kind; }

    // ---- What it shows. Null and empty goods clear it; a count of 0 is not shown.

    bool setItemAtt(const ItemAttribute* item, int count = 0);
    bool setItemAttGuid(const _GUID& guid);  // the null GUID stands for copper
    bool setValueItem(ValueIconShow kind, int count = 0);
    bool setItem(const stl::shared_ptr<QXGoods>& goods) { return setItem1(goods, nullptr); }
    // This icon holds the goods and answers taps, while `other`, when given, shows their picture.
    bool setItem1(const stl::shared_ptr<QXGoods>& goods, ItemIconCtl* other);
    bool setItemIcon(const XString& path);  // a picture without an item

    const ItemAttribute* getItemAtt() const { return item_; }
    const stl::shared_ptr<QXGoods>& getItem() const { return goods_; }
    static _GUID getValueItemGuid(ValueIconShow kind);  // of the item that stands for such a value

    void setItemCount(int count);
    void setItemForgeLev(const XString& text) { showText(kLevelTag, text); }
    virtual void updateIconShow();

    void setLocked(bool locked);
    void setChoose(bool chosen) { showChooseFrame(chosen, "choose_frame"); }
    void setGray(bool grey);
    void setAsync(bool later) { loadsLater_ = later; }

    // ---- The description

    void setDescLayerParent(engine::Node* parent) { descParent_ = parent; }
    static ItemDescCtl* getDescLayer(ItemIconCtl* icon);
    virtual void openItemDesc();
    void CallBackDescLayer(const char* name);

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    Tovic::MultDelegate<void(int tag, unsigned event)> clickEvent;
    bool passClickToParent = false;  // the row around the icon gets the click, too
    int vipLevel = 0;                // for a badge, from the next updateIconShow on

protected:
    void onTouch(uint32_t event) override;
    void updateQualityFrame();

private:
    void updateItemData();
    void loadPicture(const XString& path);
    void asynchUpdateIconShow(engine::Texture* texture);
    void updateVipBadge();

    const ItemAttribute* item_ = nullptr;
    stl::shared_ptr<QXGoods> goods_;
    ItemIconClassify kind_ = ItemIcon_Plain;
    engine::Weak<engine::Node> descParent_;
    AsyncPicture picture_;
    bool loadsLater_ = true, grey_ = false;
};

// In the part of a row that a layout gives to an item: an icon, or a button that wears the item's picture.
// Whoever answers that button describes the item beside it.
void showItemIn(const engine::Node& row, int tag, const ItemAttribute* item, engine::Node* descParent);
void describeItem(const ItemAttribute* item, engine::Node* anchor, engine::Node* descParent);

}  // namespace Tarnhold
