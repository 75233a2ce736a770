// A row of a shop.
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/unit/goods/qx_goods.h"

namespace Tarnhold {

bool ItemIconCtlForSell::setShopGoods(const ItemSaleAttribute& sale, engine::Node* descParent) {
    const ItemAttribute* item = sale.GetItemAtt();
    if (!item) return false;
    if (ItemIconCtl* icon = beginFill(item->Name, descParent))
        icon->setItemAtt(item, sale.count > 1 ? sale.count : 0);
    if (const ItemAttribute* swapped = ItemRef(sale.swapItem).record) {
        if (IconValueCtl* price = showPrice()) price->initData(swapped, sale.swapCount, nullptr);
    } else {
        showMoney(ValueIconShow(sale.moneyKind), sale.price);
    }
    return true;
}

bool ItemIconCtlForSell::setShopGoods(const IAPSaleAttribute& offer, engine::Node* descParent) {
    if (ItemIconCtl* icon = beginFill(offer.title, descParent)) {
        icon->setItemIcon(offer.icon);
        icon->setIconClassify(ItemIcon_Plain);
    }
    if (IconValueCtl* price = showPrice()) {
        price->initData(ValueIcon_None, 0);
        setPartPrice(price, IconValueCtl::kLabelTag, offer.price);
    }
    return true;
}

bool ItemIconCtlForSell::setBuyBackItem(const GoodsPtr& goods, engine::Node* descParent) {
    if (ItemIconCtl* icon = beginFill(goods ? goods->record->Name : XString(), descParent))
        icon->setItem(goods);
    if (goods) showMoney(ValueIcon_Copper, int(goods->record->sellPrice * unsigned(goods->get_Stack())));
    showPart(this, kNameTag, bool(goods));
    showPart(this, kPriceTag, bool(goods));
    return true;
}

bool ItemIconCtlForSell::setTreasureGoods(const GoodsPtr& goods, engine::Node* descParent) {
    if (!goods) return false;
    if (ItemIconCtl* icon = beginFill(goods->record->Name, descParent)) icon->setItem(goods);
    showMoney(goods->priceKind == ValueIcon_Gold ? ValueIcon_Gold : ValueIcon_Copper, int(goods->price));
    return true;
}

void ItemIconCtlForSell::setSaleButtonData(engine::Object* target, MenuSelector handler) {
    if (!button_) return;
    onClick(*button_, {target, handler});
    button_->setTag(getTag());
}

ItemIconCtl* ItemIconCtlForSell::beginFill(const XString& name, engine::Node* descParent) {
    if (!button_) button_ = find<CMenuTTFLabel>(kButtonTag);  // once: it loses its tag to the row's
    showPartText(this, kNameTag, name);
    auto* icon = find<ItemIconCtl>(kIconTag);
    if (icon) icon->setDescLayerParent(descParent);
    return icon;
}

IconValueCtl* ItemIconCtlForSell::showPrice() {
    showPart(this, kPriceTag, true);
    return find<IconValueCtl>(kPriceTag);
}

void ItemIconCtlForSell::showMoney(ValueIconShow money, int amount) {
    IconValueCtl* price = showPrice();
    if (!price) return;
    price->initData(money, amount);
    if (amount == 0) price->setValue(0);  // else the former text would stay
}

}  // namespace Tarnhold
