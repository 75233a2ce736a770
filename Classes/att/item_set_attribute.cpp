// The attributes of item sets, and the pick from one.
#include "Classes/att/item_set_attribute.h"

#include <cstdlib>

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"

namespace Tarnhold {

// Draws from sets whose rates are running totals, and binds these sets and those of the treasure
// shop to XML. With rates 200, 500 and 1000, a draw of 200 gives the second entry, since 200 isn't
// above 200.
const ItemCountDroprate* ItemSetAttribute::GetRandomItem(unsigned low, unsigned high) const {
    if (items.empty() || items.back().rate == 0) return nullptr;
    if (high == 0) high = items.back().rate;
    // An empty or reversed range uses `low` itself, which also avoids a modulo by zero.
    const unsigned draw = int(high) > int(low) ? low + unsigned(lrand48()) % (high - low) : low;
    for (const ItemCountDroprate& entry : items) {
        if (entry.rate > draw) return &entry;
    }
    return nullptr;
}

void ItemSetAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("Image", image).decimal("Quality", quality).children("item", items);
}

const ItemAttribute* TreasureItemAttribute::GetItemAtt() const {
    return theAtt.table<ItemAttribute>().find(item);
}

void TreasureItemAttribute::fields(XmlFields& x) {
    ItemCountDroprate::fields(x);
    x.decimal("MoneyT", moneyKind)("Money", price);
}

void TreasureItemSetAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("Lev", level).children("item", items);
}

}  // namespace Tarnhold
