#include "Classes/UI/Dialog/shops/buy_from_store.h"

#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/rules/populace_functions.h"

namespace Tarnhold {

BuyFromStore* BuyFromStore::create(const PopulaceFunction_Shop_Effector* shop, unsigned npcId) {
    return shop ? engine::make<BuyFromStore>(*shop, npcId) : nullptr;
}

bool BuyFromStore::init(const PopulaceFunction_Shop_Effector& shop, unsigned npcId) {
    shop_ = &shop;
    npcId_ = npcId;
    return ItemsForSale::init(shop.goods);
}

XString BuyFromStore::getTitle() const {
    return shop_->title;
}

WalletClassify BuyFromStore::getWallet() const {
    return shop_->wallet;
}

// The row stands above the number of the townsman's function.
bool BuyFromStore::order(unsigned row) const {
    return sendRequest(kBuyFromShop(int32_t(npcId_), int32_t(row << 16 | (shop_->index & 0xFFFF))));
}

}  // namespace Tarnhold
