// Keeping the store up to date, and buying in it.
#include "Classes/unit/goods/qx_store.h"

#include <utility>

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/shops/qx_subject_store.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

// Whatever their names are.
template <class Entry>
std::vector<Entry> readElements(XmlNode& root) {
    std::vector<Entry> entries;
    for (const REF<XmlNode>& element : root.children()) {
        if (!element->isComment()) SerializeXml(entries.emplace_back(), *element, 1);
    }
    return entries;
}

}  // namespace

QXStore::QXStore() : cache_(stl::shared_ptr<QXStoreGoodsData>::make()) {}

// ---- The content

void QXStore::RequestStoreVersion() {
    sendUntilAnswered(NetPacket_Store_Version());
}

void QXStore::OnSyncStoreVersion(unsigned pageVersion, unsigned goodsVersion, unsigned stamp1,
                                 unsigned stamp2) {
    const bool isCurrent = !std::exchange(isOutdated_, false) && pageVersion == pageVersion_ &&
                           goodsVersion == goodsVersion_ && stamp1 <= stamp1_ && stamp2 <= stamp2_;
    pageVersion_ = pageVersion;
    goodsVersion_ = goodsVersion;
    if (!isCurrent) RequestStoreAllData();
}

void QXStore::RequestStoreAllData() {
    sendUntilAnswered(NetPacket_StoreAll());
}

void QXStore::OnSyncStoreAll(QXStoreGoodsData& data, unsigned stamp1, unsigned stamp2) {
    stamp1_ = stamp1;
    stamp2_ = stamp2;
    std::swap(*cache_, data);
    dataSyncedEvent(*cache_);
}

void QXStore::UpdateStoreData(QXStoreGoodsData& data) {
    *cache_ = std::exchange(data, {});
}

void QXStore::RequestStorePage() {
    sendUntilAnswered(NetPacket_StorePage());
}

void QXStore::RequestStoreGoods() {
    sendUntilAnswered(NetPacket_StoreGoods());
}

int QXStore::SerializeStorePage(XmlNode& root) {
    XmlFields(root, true)("version", pageVersion_);
    cache_->pages = readElements<QXStorePageInfo>(root);
    return 1;
}

int QXStore::SerializeStoreGoods(XmlNode& root) {
    XmlFields(root, true)("version", goodsVersion_);
    cache_->goods.clear();
    for (StoreGoodsAttribute& goods : readElements<StoreGoodsAttribute>(root)) {
        const ItemAttribute* item = theAtt.table<ItemAttribute>().find(goods.gameItemGUID);
        goods.gameItemID = item ? item->ID : 0;
        cache_->goods.emplace(goods.goodsID, goods);
    }
    return 1;
}

StoreGoodsAttribute* QXStore::GetGoodsInfo(unsigned goodsId) const {
    const auto found = cache_->goods.find(goodsId);
    return found == cache_->goods.end() ? nullptr : &found->second;
}

// ---- Buying

bool QXStore::IsValidDeal(QXHeroUnit* hero, unsigned goodsId) const {
    const StoreGoodsAttribute* goods = GetGoodsInfo(goodsId);
    return hero && goods && unsigned(hero->get_Level()) >= goods->buyPlayerLevel &&
           unsigned(hero->get_VipLevel()) >= goods->buyVipLevel &&
           hero->canPay(Money_Gold, goods->discountedPrice);
}

bool QXStore::RequestBuyGoods(unsigned goodsId, unsigned count) {
    NetPacket_StoreBuy request;
    request.goodsId = goodsId;
    request.countOrResult = request.unused = count;  // some servers look for it in the last field
    return sendRequest(request);
}

void QXVIPStore::RequestBuyGoods(unsigned vipLevel) {
    NetPacket_VIPStore_Buy request;
    request.vipLevel = vipLevel;
    sendRequest(request);
}

void QXVIPStore::BuyVIPBagComplete(unsigned vipLevel, unsigned result) {
    event(vipLevel, result);
    const auto bags = leadSubject(&HeroParts::vipStoreSubject);
    if (bags && result == StoreResult_Success) bags->InsertVIPbagBuyTime(vipLevel);
}

}  // namespace Tarnhold
