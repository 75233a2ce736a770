// Where a shop dialog's goods come from.
#pragma once

#include <vector>

#include "Classes/netpkt/packets_wallet.h"
#include "engine/object.h"

namespace Tarnhold {

class PurchaseInterface : public engine::Object {
public:
    bool init() { return true; }
};

// What the device's own store sells.
class InAppPurchaseInterface : public PurchaseInterface {
public:
    std::vector<IAPSaleAttribute> goods;
};

// What the server offers for real money.
class AuthPurchaseInterface : public PurchaseInterface {
public:
    std::vector<IAPSaleAttribute> goods;
};

}  // namespace Tarnhold
