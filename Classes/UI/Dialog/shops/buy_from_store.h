// The goods of a townsman's shop.
#pragma once

#include "Classes/unit/goods/purchase_interface.h"

namespace Tarnhold {

class PopulaceFunction_Shop_Effector;

class BuyFromStore : public ItemsForSale {
public:
    // Null without a shop.
    static BuyFromStore* create(const PopulaceFunction_Shop_Effector* shop, unsigned npcId);
    bool init(const PopulaceFunction_Shop_Effector& shop, unsigned npcId);

    XString getTitle() const override;
    WalletClassify getWallet() const override;

private:
    bool order(unsigned row) const override;

    const PopulaceFunction_Shop_Effector* shop_ = nullptr;  // of the townsman's record
    unsigned npcId_ = 0;
};

}  // namespace Tarnhold
