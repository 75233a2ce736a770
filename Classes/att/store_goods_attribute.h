// An offer of the store, from its table or from the server.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class StoreGoodsAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/StoreGoodsAttribute.xml", 0x7D5EE91053A792D4};

    uint32_t goodsID = 0;
    uint32_t gameItemID = 0;
    uint32_t price = 0, discountedPrice = 0;  // in gold; no discount is 0
    bool isHot = false, isTimeLimit = false;
    int64_t timeLimitStart = 0, limitLastTime = 0;  // start and length of the sale, in seconds
    uint32_t buyCount = 0, buyCountPerDay = 0;      // limits; 0: none
    uint32_t buyVipLevel = 0, buyPlayerLevel = 0;
    uint32_t pageID = 0, index = 0;
    _GUID gameItemGUID;

    // Only the server tells these: the player's counts against the two limits, and when it told them.
    uint32_t dayCount = 0, totalCount = 0;
    int64_t serverTime = 0;

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x("goodsID", goodsID)("gameItemID", gameItemID)("price", price)("discountedPrice", discountedPrice);
        x("isHot", isHot)("isTimeLimit", isTimeLimit);
        x("timeLimitStart", timeLimitStart)("limitLastTime", limitLastTime);
        x("buyCount", buyCount)("buyCountPerDay", buyCountPerDay);
        x("buyVipLevel", buyVipLevel)("buyPlayerLevel", buyPlayerLevel);
        x("pageID", pageID)("index", index)("gameItemGUID", gameItemGUID);
    }
};

}  // namespace Tarnhold
