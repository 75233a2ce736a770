#include "Classes/unit/goods/magic_steps.h"

#include <algorithm>

#include "Classes/unit/goods/qx_wallet.h"

namespace Tarnhold {

GoodsList sparesFor(const QXGoods& piece, const QXWallet& bag) {
    GoodsList spares;
    for (unsigned position = 0; GoodsPtr spare = bag.FindNextSlot(position, piece.record);) {
        if (spare->get_ForgeLev() <= piece.get_ForgeLev()) spares.push_back(spare);
    }
    std::ranges::stable_sort(spares, {}, [](const GoodsPtr& spare) { return spare->get_ForgeLev(); });
    return spares;
}

}  // namespace Tarnhold
