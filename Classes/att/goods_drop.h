// Which goods a box, an award or a battle hands out by chance.
#pragma once

#include "Classes/att/item_set_attribute.h"

namespace Tarnhold {

struct ItemSetCountDroprate {
    _GUID set;  // an ItemSetAttribute
    uint32_t picks = 0;
    uint32_t rate = 0;  // per mille

    bool IsValid() const { return set && picks && rate; }
    void fields(XmlFields& x) { x("GuidItemSet", set)("ItemSetCount", picks)("DropRate", rate); }
};

// Stands in the element of its owner, beside the owner's own attributes.
class GoodsDropInstance {
public:
    // An ItemDropSumListAttribute whose entries count behind these; its own common list doesn't.
    _GUID commonDrop;
    std::vector<ItemCountDroprate> items;
    std::vector<ItemSetCountDroprate> itemSets;

    // Rolls every entry once, appends the items with their counts, and returns the size of `out`.
    int DropItem(std::vector<std::pair<_GUID, int>>& out) const;

    // Makes the common list's entries its own, once.
    void MergeDropItems();

    // Merges, then multiplies the counts of items; sets are shared and stay.
    void DropItemFactor(float factor);

    void fields(XmlFields& x) {
        x("CommonDrop", commonDrop).children("item", items).children("itemSet", itemSets);
    }

private:
    const GoodsDropInstance& unmergedCommon() const;

    bool merged = false;
};

class ItemDropSumListAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/ItemDropSumListAttribute.xml", 0x00DC337850DD6146};

    XString image;
    GoodsDropInstance drop;

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        drop.fields(x("Image", image));
    }
};

}  // namespace Tarnhold
