// What new sockets and better gems cost.
#pragma once

#include "Classes/att/forge_tables.h"
#include "Classes/att/item_attribute.h"

namespace Tarnhold {

// In gold, for a piece that has so many already.
constexpr int priceOfNextHole(int holes) {
    constexpr int kGoldForEachHole = 10;
    return kGoldForEachHole * holes;
}

// Of making one better gem out of two such; null without a table.
inline const BaoShiComposeUse* compositionPrice(const ItemAttribute& gem) {
    return rowOrLast(forgeTables().gemCompositions, gem.level);
}

}  // namespace Tarnhold
