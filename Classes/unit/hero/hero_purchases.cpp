// Whether the hero can buy what a shop offers.
#include "Classes/unit/hero/hero_purchases.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr unsigned kToastSeconds = 2;

bool testRoom(const QXHeroUnit& hero, const ItemAttribute* item, int count) {
    return hero.Wallet_TestMergeItem(item, count) == 0 || refuse("您的背包已满", kToastSeconds);
}

bool testPriceInItems(const QXHeroUnit& hero, const ItemSaleAttribute& sale) {
    const ItemAttribute* item = ItemRef(sale.swapItem).record;
    const QXWallet* wallet = item ? hero.get_Wallet(item->wallet) : nullptr;
    if (!wallet) return false;
    if (wallet->NumOfItem(item) >= int64_t(uint32_t(sale.swapCount))) return true;
    return refuseWith(translateFormat("您的[%s]不足", item->Name.c_str()), kToastSeconds);
}

bool testPriceInMoney(const QXHeroUnit& hero, const ItemSaleAttribute& sale) {
    if (hero.GetCurrency(MoneyClassify(sale.moneyKind)) >= sale.price) return true;
    return sale.moneyKind == Money_Copper ? refuseForCopper() : refuse("您的货币不足", kToastSeconds);
}

}  // namespace

bool HeroPurchases::PopulaceFunction_TestBuyGoods(const ItemSaleAttribute& sale) const {
    if (sale.count == 0) return false;
    if (sale.swapItem) return testRoom(hero_, sale.GetItemAtt(), sale.count) && testPriceInItems(hero_, sale);
    return testPriceInMoney(hero_, sale) && testRoom(hero_, sale.GetItemAtt(), sale.count);
}

bool HeroPurchases::PopulaceFunction_TestBuyTreasureGoods(const GoodsPtr& goods) const {
    if (!goods || goods->price == 0 || !hero_.get_Wallet(WalletClassify::TreasureShop)) return false;
    if (goods->bought) return refuse("不可重复购买", kToastSeconds);
    if (unsigned(goods->priceKind) >= Money_Count) return false;
    if (uint32_t(hero_.GetCurrency(MoneyClassify(goods->priceKind))) < goods->price)
        return goods->priceKind == Money_Gold ? refuseForGold() : refuseForCopper();
    return testRoom(hero_, goods->record, goods->get_Stack());
}

bool HeroPurchases::IsBagFull(unsigned itemId, unsigned count) const {
    return hero_.Wallet_TestMergeItem(ItemRef(itemId).record, int(count)) != 0;
}

}  // namespace Tarnhold
