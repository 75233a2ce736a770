// What the store, its quantity box and the VIP dialog say in the same way.
#pragma once

#include <span>

#include "foundation/xstring.h"

namespace Tarnhold {

class StoreGoodsAttribute;

unsigned presentPriceOf(const StoreGoodsAttribute& goods);
bool isTooYoungFor(const StoreGoodsAttribute& goods);  // the hero
// "每日限购2/5", or nothing for goods without such a limit.
XString dayLimitOf(const StoreGoodsAttribute& goods);
// The level from which on he may buy it comes first, then the limit for good, then the day's.
XString purchaseLimitOf(const StoreGoodsAttribute& goods);
// A success is heard, a failure is told. The texts are literals, for the results from 2 on.
void tellPurchase(unsigned result, std::span<const char* const> texts);

}  // namespace Tarnhold
