// What the server has told of its shops. The store is kept for the whole run, and asked for again only when
// the server's has changed.
#pragma once

#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"
#include "foundation/xml.h"

namespace Tarnhold {

class QXHeroUnit;
class StoreGoodsAttribute;
struct QXStoreGoodsData;

enum StoreResult : unsigned {
    StoreResult_Success = 1,
    StoreResult_NoGold = 2,
    StoreResult_LevelTooLow = 3,
    StoreResult_VipTooLow = 4,
    StoreResult_Expired = 5,
    StoreResult_NoneLeftToday = 6,
    StoreResult_OverLimit = 7,
    StoreResult_Withdrawn = 8,
    StoreResult_PaymentFailed = 9,
    StoreResult_BagFull = 10,
    StoreResult_NoneLeft = 11,
    StoreResult_TooMany = 12,  // more than 99 at once
};

// Of the bags of the VIP levels.
enum VipBagResult : unsigned {
    VipBagResult_NoGold = 2,
    VipBagResult_VipTooLow = 3,
    VipBagResult_BagFull = 7,
    VipBagResult_UsedUp = 8,
};

class QXStore {
public:
    static constexpr char XML_FILE_NAME_STORE_PAGE[] = "db/storepage.xml";
    static constexpr char XML_FILE_NAME_STORE_GOODS[] = "db/storegoodsattribute.xml";

    QXStore();

    void RequestStoreVersion();
    void OnSyncStoreVersion(unsigned pageVersion, unsigned goodsVersion, unsigned stamp1, unsigned stamp2);
    void ReSetStoreVersion() {  // the next answer brings the store anew, also from a server without versions
        pageVersion_ = goodsVersion_ = 0;
        isOutdated_ = true;
    }
    unsigned GetStorePageVersion() const { return pageVersion_; }
    unsigned GetStoreGoodsVersion() const { return goodsVersion_; }

    void RequestStoreAllData();
    void OnSyncStoreAll(QXStoreGoodsData& data, unsigned stamp1, unsigned stamp2);
    void UpdateStoreData(QXStoreGoodsData& data);  // leaves it empty
    void RequestStorePage();
    void RequestStoreGoods();

    // From the roots of the two files instead.
    int SerializeStorePage(XmlNode& root);
    int SerializeStoreGoods(XmlNode& root);

    QXStoreGoodsData& get_Data() const { return *cache_; }
    StoreGoodsAttribute* GetGoodsInfo(unsigned goodsId) const;  // or null

    // Only the server judges a purchase.
    bool IsValidDeal(QXHeroUnit* hero, unsigned goodsId) const;
    bool RequestBuyGoods(unsigned goodsId, unsigned count);  // false when it has to wait
    void OnBuyGoodsComplete(unsigned goodsId, unsigned dayCount, unsigned totalCount, unsigned result) {
        buyCompleteEvent(goodsId, dayCount, totalCount, result);
    }

    Tovic::MultDelegate<void(QXStoreGoodsData&)> dataSyncedEvent;
    Tovic::MultDelegate<void(unsigned goodsId, unsigned dayCount, unsigned totalCount, unsigned result)>
        buyCompleteEvent;

private:
    unsigned pageVersion_ = 0, goodsVersion_ = 0;
    unsigned stamp1_ = 0, stamp2_ = 0;
    bool isOutdated_ = false;
    stl::shared_ptr<QXStoreGoodsData> cache_;
};

// Sells one bag for each VIP level.
class QXVIPStore {
public:
    void RequestBuyGoods(unsigned vipLevel);
    void BuyVIPBagComplete(unsigned vipLevel, unsigned result);

    Tovic::MultDelegate<void(unsigned vipLevel, unsigned result)> event;
};

}  // namespace Tarnhold
