// A row of a shop: icon, name, price and a button.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/common/UIDefine.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CMenuTTFLabel;
class IconValueCtl;
class ItemIconCtl;
class QXGoods;
struct IAPSaleAttribute;
struct ItemSaleAttribute;

// "item_sell_ctl"; ready-made as the common control "shop_item_icon".
class ItemIconCtlForSell : public CommonLayer {
public:
    enum Tag { kIconTag = 201, kNameTag = 202, kPriceTag = 203, kButtonTag = 204 };

    // Descriptions open under `descParent`. False for an unknown item.
    bool setShopGoods(const ItemSaleAttribute& sale, engine::Node* descParent);
    bool setShopGoods(const IAPSaleAttribute& offer, engine::Node* descParent);
    bool setBuyBackItem(const stl::shared_ptr<QXGoods>& goods, engine::Node* descParent);  // empty clears it
    bool setTreasureGoods(const stl::shared_ptr<QXGoods>& goods, engine::Node* descParent);

    // After a fill. The button takes the row's tag, by which the handler tells the rows apart.
    void setSaleButtonData(engine::Object* target, MenuSelector handler);
    CMenuTTFLabel* getSaleButton() const { return button_; }

private:
    ItemIconCtl* beginFill(const XString& name, engine::Node* descParent);  // the icon, which may be missing
    IconValueCtl* showPrice();                                              // likewise
    void showMoney(ValueIconShow money, int amount);

    CMenuTTFLabel* button_ = nullptr;
};

}  // namespace Tarnhold
