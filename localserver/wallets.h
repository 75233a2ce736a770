// All goods of the hero and his buddies, and where each lies.
#pragma once

#include <map>
#include <optional>

#include "Classes/unit/goods/qx_goods.h"

namespace localserver {

using Tarnhold::WalletClassify;

struct Place {
    WalletClassify wallet = WalletClassify::Backpack;
    unsigned slot = 0;
    unsigned unit = 0;  // who wears it: 0 the hero, n his n-th buddy. The bags are all the hero's.

    auto operator<=>(const Place&) const = default;
};

struct Goods {
    static Goods of(const Tarnhold::ItemAttribute& item, int count = 1);  // as it is when new

    uint32_t itemId = 0;
    int count = 1;
    unsigned forgeLevel = 0;
    std::vector<uint32_t> holes = {};        // the item id of each one's gem, or 0
    std::array<uint32_t, 3> aptitudes = {};  // of an egg: strength, intelligence, physique

    // Of an offer in the ghost market.
    int32_t priceKind = 0;  // a MoneyClassify
    int32_t price = 0;
    bool sold = false;

    const Tarnhold::ItemAttribute& item() const;  // one that is nothing, should the table have lost it
    Tarnhold::GoodsNetDefine define(unsigned slot) const;

    bool operator==(const Goods&) const = default;
};

// Nothing here tells the client: that is for localserver/goods.h.
struct Wallets {
    Goods* at(Place place);                   // null for an empty slot
    int count(Tarnhold::ItemRef item) const;  // in the bag where it belongs
    unsigned size(WalletClassify wallet) const;
    std::optional<Place> freePlace(WalletClassify wallet) const;

    // False when not all fits, or not all is there; a part may have been done.
    bool add(Tarnhold::ItemRef item, int count = 1);
    bool add(Goods more);
    bool take(Tarnhold::ItemRef item, int count = 1);
    bool take(Place place);  // one of them

    void moveUnit(unsigned from, unsigned to);  // those between them move up or down
    void closeGap(Place place);                 // takes the slot away, and those behind it move up
    void sort(WalletClassify wallet);           // as the client does
    void fields(Tarnhold::XmlFields& x);

    std::map<Place, Goods> goods;
    unsigned boughtSlots = 0;  // of the backpack
    // Like the client's, a bag is sorted only once until something in it changes.
    std::array<bool, Tarnhold::kWalletCount> sorted = {};
};

}  // namespace localserver
