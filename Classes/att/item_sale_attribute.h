// Items on offer: in shops and exchanges, for newcomers, for points and as prizes.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class ItemAttribute;

struct ItemSaleAttribute {
    _GUID item;
    int32_t count = 0;
    int32_t moneyKind = 0, price = 0;
    _GUID swapItem;  // when there is one, it is paid in place of the money
    int32_t swapCount = 0;

    const ItemAttribute* GetItemAtt() const;  // null for an unknown item

    bool IsValid() const { return item && count; }
    void fields(XmlFields& x);
};

struct ItemSaleSetAttribute : std::vector<ItemSaleAttribute> {
    void fields(XmlFields& x);
};

class NewbieSaleAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/NewbieSaleAttribute.xml", 0xF466F32B52F87F8F};

    _GUID item;
    uint32_t count = 1;
    uint32_t price = 0;

    const ItemAttribute* GetItemAtt() const;  // null for an unknown item

    void fields(XmlFields& x) override { keyFields(x)("Item", item)("NItem", count)("Money", price); }
};

class RedeemItemAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/RedeemItemAttribute.xml", 0x4F0BF45054053468};

    int32_t points = 0;
    _GUID item;

    void fields(XmlFields& x) override;
    const _GUID& prize() const { return item ? item : Guid; }
};

// What the lottery and the shooting day can give.
class PrizeAttribute : public Attributes {
public:
    int32_t dropRate = 0;
    _GUID item;
    int32_t maxProduction = 0, luck = 0;

    void fields(XmlFields& x) override;
};

class LotteryDrawItemAttribute : public PrizeAttribute {
public:
    static constexpr TableFile Table = {"db/LotteryDrawItemAttribute.xml", 0xDABF535653F6F34C};
};

class ShootDayItemAttribute : public PrizeAttribute {
public:
    static constexpr TableFile Table = {"db/ShootDayItemAttribute.xml", 0xD3775722531161FE};
};

}  // namespace Tarnhold
