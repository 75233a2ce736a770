// Sets of items of which chance picks one.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class ItemAttribute;

struct ItemCountDroprate {
    _GUID item;
    uint32_t count = 0;
    uint32_t rate = 0;  // in a drop a chance in per mille, in a set the bound below which a draw picks it

    bool IsValid() const { return item && count && rate; }
    void fields(XmlFields& x) { x("GuidItem", item)("ItemCount", count)("DropRate", rate); }
};

class ItemSetAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/ItemSetAttribute.xml", 0xECA3BBFB50E94629};

    XString image;
    int32_t quality = 0;
    std::vector<ItemCountDroprate> items;  // with rising rates: the last one is their total

    // Draws a number from `low` to below `high` (0: the total) and gives the first entry whose rate lies
    // above it; null when there is none.
    const ItemCountDroprate* GetRandomItem(unsigned low = 0, unsigned high = 0) const;

    void fields(XmlFields& x) override;
};

struct TreasureItemAttribute : ItemCountDroprate {
    int32_t moneyKind = 0, price = 0;

    const ItemAttribute* GetItemAtt() const;  // null for an unknown item

    bool IsValid() const { return ItemCountDroprate::IsValid() && price >= 1; }
    void fields(XmlFields& x);
};

// What the treasure shop may offer from a level on.
class TreasureItemSetAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/TreasureItemSetAttribute.xml", 0x853833B7510F7985};

    uint32_t level = 0;
    std::vector<TreasureItemAttribute> items;

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
