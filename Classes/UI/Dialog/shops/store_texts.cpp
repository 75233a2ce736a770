#include "Classes/UI/Dialog/shops/store_texts.h"

#include "Classes/att/store_goods_attribute.h"
#include "Classes/common/question.h"
#include "Classes/common/sounds.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

unsigned presentPriceOf(const StoreGoodsAttribute& goods) {
    return goods.discountedPrice ? goods.discountedPrice : goods.price;
}

bool isTooYoungFor(const StoreGoodsAttribute& goods) {
    const auto hero = leadHero();
    return hero && hero->get_Level() < int(goods.buyPlayerLevel);
}

XString dayLimitOf(const StoreGoodsAttribute& goods) {
    if (!goods.buyCountPerDay) return {};
    return translateFormat("每日限购%u/%u", goods.dayCount, goods.buyCountPerDay);
}

XString purchaseLimitOf(const StoreGoodsAttribute& goods) {
    if (isTooYoungFor(goods)) return translateFormat("%u级开放", goods.buyPlayerLevel);
    if (!goods.buyCount) return dayLimitOf(goods);
    return translateFormat("每日限购%u/%u", goods.totalCount, goods.buyCount);
}

void tellPurchase(unsigned result, std::span<const char* const> texts) {
    if (result == StoreResult_Success) return playConfiguredSound("Sound/BuyGoods");
    const size_t index = size_t(result) - StoreResult_NoGold;
    tellWith(translate(index < texts.size() ? texts[index] : "购买失败!"), nullptr, translate("确定"));
}

}  // namespace Tarnhold
