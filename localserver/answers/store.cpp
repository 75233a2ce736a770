// What gold buys: the store's goods, the VIP bags, and copper.
#include "Classes/att/attribute_content.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/subject/shops/qx_subject_store.h"
#include "Classes/unit/goods/qx_store.h"
#include "foundation/content.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint32_t kStoreVersion = 1, kMostAtOnce = 99;

unsigned vipLevelOf(const Hero& hero) {
    return hero.GetSingleValue(SingleValue_VipLevel);
}

bool isOver(const StoreGoodsAttribute& goods) {
    return goods.isTimeLimit && secondsNow() - goods.timeLimitStart >= goods.limitLastTime;
}

StoreResult sell(Session& session, const _GUID& item, int count, int64_t price) {
    if (price > session.hero().GetCurrency(Money_Gold)) return StoreResult_NoGold;
    if (!giveGoods(session, item, count)) return StoreResult_BagFull;
    session.pay(Money_Gold, int(price));
    return StoreResult_Success;
}

StoreResult sell(Session& session, const StoreGoodsAttribute& goods, uint32_t count,
                 const Offers::Purchase& soFar) {
    if (count == 0 || count > kMostAtOnce) return StoreResult_TooMany;
    if (uint32_t(session.hero().level) < goods.buyPlayerLevel) return StoreResult_LevelTooLow;
    if (vipLevelOf(session.hero()) < goods.buyVipLevel) return StoreResult_VipTooLow;
    if (isOver(goods)) return StoreResult_Expired;
    const auto exceed = [](uint32_t bought, uint32_t limit) { return limit != 0 && bought > limit; };
    if (exceed(soFar.today + 1, goods.buyCountPerDay)) return StoreResult_NoneLeftToday;
    if (exceed(soFar.total + 1, goods.buyCount)) return StoreResult_NoneLeft;
    if (exceed(soFar.today + count, goods.buyCountPerDay) || exceed(soFar.total + count, goods.buyCount))
        return StoreResult_OverLimit;
    const int64_t price = goods.discountedPrice ? goods.discountedPrice : goods.price;
    return sell(session, goods.gameItemGUID, int(count), price * count);
}

}  // namespace

// ---- The store

void answerStoreVersion(Session& session, const NetPacket_Store_Version&) {
    NetPacket_Store_Version version;
    version.pageVersion = version.goodsVersion = kStoreVersion;
    session.send(version);
}

void answerWholeStore(Session& session, const NetPacket_StoreAll&) {
    NetPacket_StoreAll all;
    if (XmlParse pages; LoadXmlFromFile(pages, QXStore::XML_FILE_NAME_STORE_PAGE, true, false))
        XmlFields(pages, true).children("page", all.store.pages);
    for (StoreGoodsAttribute goods : theAtt.table<StoreGoodsAttribute>()) {
        const Offers::Purchase& soFar = session.hero().offers.purchaseOf(goods.goodsID);
        goods.dayCount = soFar.today;
        goods.totalCount = soFar.total;
        goods.serverTime = secondsNow();
        all.store.goods.emplace(goods.goodsID, goods);
    }
    session.send(all);
}

void answerStoreBuy(Session& session, const NetPacket_StoreBuy& request) {
    NetPacket_StoreBuy answer = request;
    answer.countOrResult = StoreResult_Withdrawn;
    const auto& table = theAtt.table<StoreGoodsAttribute>();
    const auto goods = std::ranges::find(table, request.goodsId, &StoreGoodsAttribute::goodsID);
    if (goods == table.end()) return session.send(answer);

    Offers::Purchase& soFar = session.hero().offers.purchaseOf(request.goodsId);
    answer.countOrResult = sell(session, *goods, request.countOrResult, soFar);
    if (answer.countOrResult == StoreResult_BagFull) return;  // he has read which bag that is
    const uint32_t sold = answer.countOrResult == StoreResult_Success ? request.countOrResult : 0;
    answer.dayCount = soFar.today += sold;
    answer.totalCount = soFar.total += sold;
    if (sold) session.count(Active_Store);
    session.send(answer);
}

// ---- VIP bags

void answerVipBag(Session& session, const NetPacket_VIPStore_Buy& request) {
    std::vector<int32_t>& bought = session.hero().offers.vipBags;
    const VipCapability* vip = rowOrNothing(vipTables().vipLevels, request.vipLevel);
    NetPacket_VIPStore_Buy answer = request;
    if (!vip || !vip->giftBag || std::ranges::count(bought, int32_t(request.vipLevel))) {
        answer.result = VipBagResult_UsedUp;
    } else if (vipLevelOf(session.hero()) < request.vipLevel) {
        answer.result = VipBagResult_VipTooLow;
    } else {
        answer.result = sell(session, vip->giftBag, 1, vip->giftBagGold);
        if (answer.result == StoreResult_BagFull) return;  // he has read which bag that is
    }
    if (answer.result == StoreResult_Success) bought.push_back(int32_t(request.vipLevel));
    session.send(answer);
}

void writeVipBags(Hero& hero, XmlFields& x) {
    QXSubjectVIPBag bags;
    for (const int32_t level : hero.offers.vipBags)
        bags.InsertVIPbagBuyTime(unsigned(level));
    bags.SerializeXml(x.node, 0, 0);
}

// ---- Copper

void answerExchangeCoin(Session& session, const NetPacket_Int& request) {
    int32_t& done = session.hero().offers.coinExchanges;
    const VipCapability* vip = session.hero().vip();
    const ExchangeCoin* first = rowOrLast(vipTables().coinExchanges, done);
    while (vip && first && done < vip->coinExchanges) {
        const ExchangeCoin* next = rowOrLast(vipTables().coinExchanges, done);
        if (next->gold != first->gold || !session.pay(Money_Gold, next->gold)) break;
        session.grant(Money_Copper, next->copper);
        ++done;
        session.count(Active_ExchangeCoin);
        if (request.value == 0) break;
    }
    session.send(NetPacket_Int(request.id, done));
}

void writeCoinExchanges(Hero& hero, XmlFields& x) {
    x("ExchangeCoinTime", hero.offers.coinExchanges);
}

}  // namespace localserver
