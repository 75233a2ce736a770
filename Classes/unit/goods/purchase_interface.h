// Where a shop dialog's goods come from. A source sells either items of the game or what costs real money.
#pragma once

#include <vector>

#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/wallet_classify.h"
#include "Classes/netpkt/packets_wallet.h"
#include "engine/object.h"

namespace Tarnhold {

class PurchaseInterface : public engine::Object {
public:
    bool init() { return true; }

    virtual XString getTitle() const { return {}; }
    virtual unsigned getCount() const = 0;
    // False for a row that it doesn't have, or that is of the other kind.
    virtual bool getGoods(unsigned /*row*/, ItemSaleAttribute&) const { return false; }
    virtual bool getGoods(unsigned /*row*/, IAPSaleAttribute&) const { return false; }
    virtual bool buyGoods(unsigned row) const = 0;  // false, and the player knows why, when nothing was asked
    virtual WalletClassify getWallet() const { return WalletClassify::Backpack; }  // to be shown beside it
};

// What is paid with money of the game, or with other goods.
class ItemsForSale : public PurchaseInterface {
public:
    unsigned getCount() const override { return unsigned(goods_->size()); }
    using PurchaseInterface::getGoods;
    bool getGoods(unsigned row, ItemSaleAttribute& sale) const override;
    bool buyGoods(unsigned row) const override;

protected:
    bool init(const ItemSaleSetAttribute& goods) {
        goods_ = &goods;
        return true;
    }
    virtual bool order(unsigned row) const = 0;  // the hero can pay for it and carry it

private:
    const ItemSaleSetAttribute* goods_ = nullptr;  // of a record
};

// What costs real money.
class OffersForMoney : public PurchaseInterface {
public:
    unsigned getCount() const override { return unsigned(goods.size()); }
    using PurchaseInterface::getGoods;
    bool getGoods(unsigned row, IAPSaleAttribute& offer) const override {
        if (row >= goods.size()) return false;
        offer = goods[row];
        return true;
    }
    bool buyGoods(unsigned row) const override { return row < goods.size(); }

    std::vector<IAPSaleAttribute> goods;
};

// What the device's own store sells.
class InAppPurchaseInterface : public OffersForMoney {
public:
    XString getTitle() const override;
};

// What the server offers. The platform is asked for the payment, and tells when it is done.
class AuthPurchaseInterface : public OffersForMoney {
public:
    bool buyGoods(unsigned row) const override;
};

}  // namespace Tarnhold
