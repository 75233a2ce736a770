// The quantity box of the store; its layout is ui_config_store_comfirm.xml.
#include "Classes/UI/Dialog/shops/store_comfirm_layer.h"

#include <algorithm>
#include <climits>

#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/shops/store_texts.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/store_goods_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

enum Tag {
    kIconTag = 16000,
    kLimitTag = 16008,
    kUnitPriceTag = 17000,
    kTotalPriceTag = 17001,
    kNameTag = 18000,
    kTextTag = 19000,
    kQuantityTag = 25001,
};
enum ButtonTag {
    kCloseTag = 11000,
    kCancelTag = 20000,
    kBuyTag = 21000,
    kMinusTag = 22000,
    kPlusTag = 23000,
    kPlusTenTag = 24000,
    kRechargeTag = 26000,
};

constexpr unsigned kMostAtOnce = 99;

void showPrice(const engine::Node* box, int tag, int64_t price, bool payable = true) {
    auto* control = findControl<IconValueCtl>(box, tag);
    if (!control) return;
    control->setString(MoneyConvert(int(std::min<int64_t>(price, INT_MAX))));
    control->setPayable(payable);
}

}  // namespace

const CallbackTable<StoreComfirmLayer> StoreComfirmLayer::callbacks = {
    {"btnCallback", &StoreComfirmLayer::btnCallback},
};

bool StoreComfirmLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return false;
    mark(find(kBuyTag), kCostly);
    events_.listen(hero->moneyEvent, [this](MoneyClassify, int, int) { Refresh(); });
    // A sale may have ended while he counts.
    events_.listen(gameApp().store->dataSyncedEvent, [this](QXStoreGoodsData&) {
        const StoreGoodsAttribute* goods = gameApp().store->GetGoodsInfo(goodsId_);
        if (goods) unitPrice_ = presentPriceOf(*goods);
        Refresh();
    });
    return true;
}

void StoreComfirmLayer::UpdateGoodsInfo(unsigned goodsId, unsigned unitPrice) {
    goodsId_ = goodsId;
    unitPrice_ = unitPrice;
    quantity_ = 1;
    Refresh();
}

void StoreComfirmLayer::Refresh() {
    const StoreGoodsAttribute* goods = gameApp().store->GetGoodsInfo(goodsId_);
    if (!goods) return;
    const ItemAttribute* item = ItemRef(goods->gameItemID).record;
    if (auto* icon = find<ItemIconCtl>(kIconTag)) icon->setItemAtt(item);
    if (item) {
        setPartText(this, kNameTag, item->Name);
        setPartText(this, kTextTag,
                    item->secondDescription.IsEmpty() ? item->description : item->secondDescription);
    }
    showPrice(this, kUnitPriceTag, unitPrice_);
    const int64_t total = int64_t(unitPrice_) * quantity_;
    const bool payable = leadHero()->canPay(Money_Gold, total);
    showPrice(this, kTotalPriceTag, total, payable);
    showPart(this, kRechargeTag, !payable);
    // How many he may buy now depends on the day first.
    const bool isByDay = goods->buyCountPerDay && !isTooYoungFor(*goods);
    setPartText(this, kLimitTag, isByDay ? dayLimitOf(*goods) : purchaseLimitOf(*goods));
    setPartText(this, kQuantityTag, std::to_string(quantity_).c_str());
}

void StoreComfirmLayer::setQuantity(unsigned quantity) {
    if (quantity > kMostAtOnce) toast("购买个数不能超过99!");
    quantity_ = std::min(quantity, kMostAtOnce);
    Refresh();
}

void StoreComfirmLayer::btnCallback(engine::Object* button) {
    const auto* pressed = dynamic_cast<engine::Node*>(button);
    switch (pressed ? pressed->getTag() : 0) {
        case kBuyTag:
            if (!gameApp().store->RequestBuyGoods(goodsId_, quantity_)) return;
            [[fallthrough]];
        case kCloseTag:
        case kCancelTag:
            return btnCloseCallback(nullptr);
        case kMinusTag:
            return setQuantity(quantity_ - (quantity_ > 0));
        case kPlusTag:
            return setQuantity(quantity_ + 1);
        case kPlusTenTag:
            return setQuantity(quantity_ + 10);
        case kRechargeTag:
            return openChargeInputDialog();
    }
}

}  // namespace Tarnhold
