// Whether the hero can buy what a shop offers.
#pragma once

#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXGoods;
class QXHeroUnit;
struct ItemSaleAttribute;

class HeroPurchases {
public:
    explicit HeroPurchases(QXHeroUnit& hero) : hero_(hero) {}

    bool PopulaceFunction_TestBuyGoods(const ItemSaleAttribute& sale) const;
    bool PopulaceFunction_TestBuyTreasureGoods(const stl::shared_ptr<QXGoods>& goods) const;
    bool IsBagFull(unsigned itemId, unsigned count) const;

    int treasureShopSeconds = 0;  // until its offers are renewed, as the server last said

private:
    QXHeroUnit& hero_;
};

}  // namespace Tarnhold
