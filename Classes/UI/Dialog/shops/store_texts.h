// What the store, its quantity box and the VIP dialog say in the same words.
#pragma once

#include <span>

#include "foundation/xstring.h"

namespace Tarnhold {

class StoreGoodsAttribute;

// "每日限购2/5", or nothing for goods without such a limit.
XString dayLimitOf(const StoreGoodsAttribute& goods);
// The limit for good comes before the day's.
XString purchaseLimitOf(const StoreGoodsAttribute& goods);
// Says nothing after a success. The texts are literals, for the results from 2 on.
void tellPurchaseFailure(unsigned result, std::span<const char* const> texts);

}  // namespace Tarnhold
