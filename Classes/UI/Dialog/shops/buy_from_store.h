// The goods of a townsman's shop.
#pragma once

#include "Classes/unit/purchase_interface.h"

namespace Tarnhold {

class PopulaceFunction_Shop_Effector;

class BuyFromStore : public PurchaseInterface {
public:
    // Null without a shop.
    static BuyFromStore* create(const PopulaceFunction_Shop_Effector* shop, unsigned npcId);
    bool init(const PopulaceFunction_Shop_Effector& shop, unsigned npcId);

    XString getTitle() const override;
    unsigned getCount() const override;
    using PurchaseInterface::getGoods;
    bool getGoods(unsigned row, ItemSaleAttribute& sale) const override;
    bool buyGoods(unsigned row) const override;
    WalletClassify getWallet() const override;

private:
    const PopulaceFunction_Shop_Effector* shop_ = nullptr;  // of the townsman's record
    unsigned npcId_ = 0;
};

}  // namespace Tarnhold
