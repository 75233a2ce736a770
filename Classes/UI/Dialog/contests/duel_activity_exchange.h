// What the points of won duels buy.
#pragma once

#include "Classes/unit/goods/purchase_interface.h"

namespace Tarnhold {

class PKActivityExchange : public ItemsForSale {
public:
    static PKActivityExchange* create(const ItemSaleSetAttribute& goods) {
        return engine::make<PKActivityExchange>(goods);
    }
    using ItemsForSale::init;

    XString getTitle() const override;

private:
    bool order(unsigned row) const override;
};

}  // namespace Tarnhold
