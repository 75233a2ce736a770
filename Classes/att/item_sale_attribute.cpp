// The attributes of offers.
#include "Classes/att/item_sale_attribute.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"

namespace Tarnhold {

// Binds offers and prizes to XML, and resolves an offer's GUID in the global item table at each
// call, so an offer itself holds no pointer to its item.
const ItemAttribute* ItemSaleAttribute::GetItemAtt() const {
    return theAtt.table<ItemAttribute>().find(item);
}

void ItemSaleAttribute::fields(XmlFields& x) {
    x("Item", item)("NItem", count).decimal("MoneyT", moneyKind)("Money", price);
    x("Swap", swapItem)("NSwap", swapCount);
}

// Reading fills the list from the "Items" elements. Writing adds an element for each entry but
// fills it only if the entry is valid: of three offers with a count of 0 in the second, the third
// stays third.
void ItemSaleSetAttribute::fields(XmlFields& x) {
    if (x.reads) {
        x.children("Items", *this);
        return;
    }
    for (ItemSaleAttribute& sale : *this) {
        XmlNode* element = x.node.AddNode("Items");  // an invalid entry keeps its place
        if (sale.IsValid()) SerializeXml(sale, *element, 0);
    }
}

const ItemAttribute* NewbieSaleAttribute::GetItemAtt() const {
    return theAtt.table<ItemAttribute>().find(item);
}

void RedeemItemAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("Integral", points)("Item", item);
}

void PrizeAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("Droprate", dropRate)("Item", item)("MaxProductionValue", maxProduction)("LuckValue", luck);
}

}  // namespace Tarnhold
