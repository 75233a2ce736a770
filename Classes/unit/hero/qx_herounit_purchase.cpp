// Whether the hero can buy what a shop offers, and the way to each member of his team.
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_petunit.h"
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

stl::shared_ptr<QXEquipableUnit> QXHeroUnit::get_EquipableUnit(const _GUID& buddyGuid) const {
    if (!buddyGuid) return get_Master();
    for (const BuddyPtr& buddy : buddies) {
        if (buddy->GetBuddyIdentify() == buddyGuid) return buddy;
    }
    return nullptr;
}

stl::shared_ptr<QXEquipableUnit> QXHeroUnit::get_EquipableUnit(unsigned index) const {
    if (index == 0) return get_Master();
    return index <= buddies.size() ? buddies[index - 1] : nullptr;
}

bool QXHeroUnit::PopulaceFunction_TestBuyGoods(const ItemSaleAttribute& sale) const {
    if (sale.count == 0) return false;
    if (sale.swapItem) return testRoom(*this, sale.GetItemAtt(), sale.count) && testPriceInItems(*this, sale);
    return testPriceInMoney(*this, sale) && testRoom(*this, sale.GetItemAtt(), sale.count);
}

bool QXHeroUnit::PopulaceFunction_TestBuyTreasureGoods(const GoodsPtr& goods) const {
    if (!goods || goods->price == 0 || !get_Wallet(WalletClassify::TreasureShop)) return false;
    if (goods->bought) return refuse("不可重复购买", kToastSeconds);
    if (unsigned(goods->priceKind) >= Money_Count) return false;
    if (uint32_t(GetCurrency(MoneyClassify(goods->priceKind))) < goods->price)
        return goods->priceKind == Money_Gold ? refuseForGold() : refuseForCopper();
    return testRoom(*this, goods->record, goods->get_Stack());
}

bool QXHeroUnit::IsBagFull(unsigned itemId, unsigned count) const {
    return Wallet_TestMergeItem(ItemRef(itemId).record, int(count)) != 0;
}

XString QXHeroUnit::GetCarryActFile() const {
    for (const PetPtr& pet : pets) {
        if (pet->carried) return pet->record ? pet->record->action : XString();
    }
    return {};
}

}  // namespace Tarnhold
