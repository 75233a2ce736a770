#include "Classes/UI/Dialog/shops/buy_from_store.h"

#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/unit/qx_herounit.h"

namespace Tarnhold {

BuyFromStore* BuyFromStore::create(const PopulaceFunction_Shop_Effector* shop, unsigned npcId) {
    return shop ? engine::make<BuyFromStore>(*shop, npcId) : nullptr;
}

bool BuyFromStore::init(const PopulaceFunction_Shop_Effector& shop, unsigned npcId) {
    shop_ = &shop;
    npcId_ = npcId;
    return true;
}

XString BuyFromStore::getTitle() const {
    return shop_->title;
}

unsigned BuyFromStore::getCount() const {
    return unsigned(shop_->goods.size());
}

WalletClassify BuyFromStore::getWallet() const {
    return shop_->wallet;
}

bool BuyFromStore::getGoods(unsigned row, ItemSaleAttribute& sale) const {
    if (row >= getCount()) return false;
    sale = shop_->goods[row];
    return true;
}

// The row stands above the number of the townsman's function.
bool BuyFromStore::buyGoods(unsigned row) const {
    constexpr uint16_t kBuy = 83;
    const auto hero = leadHero();
    if (!hero || row >= getCount() || !hero->PopulaceFunction_TestBuyGoods(shop_->goods[row])) return false;
    return sendRequest(NetPacket_IntInt(kBuy, int32_t(npcId_), int32_t(row << 16 | (shop_->index & 0xFFFF))));
}

}  // namespace Tarnhold
