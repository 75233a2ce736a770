// The store; its layout is ui_config_store.xml.
#include "Classes/UI/Dialog/shops/StoreLayer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/shops/store_comfirm_layer.h"
#include "Classes/UI/Dialog/shops/store_texts.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

enum Tag { kListTag = 10713, kTabsTag = 31001, kGoldTag = 80800, kCopperTag = 80801 };
enum RowTag {
    kIconTag = 4,
    kNameTag = 11800,
    kLimitTag = 11802,
    kPriceTag = 11803,
    kDiscountedTag = 11804,
    kMarksTag = 11805,
    kHotTag = 11807,
    kForATimeTag = 11808,
    kTimeLeftTag = 11809,
    kPaperTag = 11812,  // below the day's limit
};
constexpr int kDiscountMarks[] = {11801, 11806, 11810};  // the first is a stroke through the former price

constexpr engine::Rgb kMoneyColour{255, 216, 216}, kDayLimitColour{7, 153, 0}, kLimitColour{0, 255, 0};

constexpr const char* kFailures[] = {
    "购买失败！没有足够的元宝！",
    "购买失败！没达到购买所需要的等级！",
    "购买失败！没达到购买所需要的VIP等级！",
    "购买失败！限时商品已过期！",
    "购买失败！今天没有购买次数了！",
    "购买失败，超过购买限制！",
    "购买失败！该商品已下架！",
    "购买失败！付费失败！",
    "购买失败！背包空间不足！",
    "购买失败！购买次数已经用尽！",
    "一次最多只能购买99个物品！",
};

void showPrice(const StoreGoodsInfoCtl& row, int tag, uint32_t price) {
    auto* control = row.find<IconValueCtl>(tag);
    if (control) control->setString(MoneyConvert(int(price)));
    showPart(&row, tag, price != 0);
}

}  // namespace

const CallbackTable<StoreLayer> StoreLayer::callbacks = {
    {"btnCallback", &StoreLayer::btnCallback},
    {"tabStorePage0", &StoreLayer::tabStorePageChangedCallback},
    {"tabStorePage1", &StoreLayer::tabStorePageChangedCallback},
    {"tabStorePage2", &StoreLayer::tabStorePageChangedCallback},
    {"tabStorePage3", &StoreLayer::tabStorePageChangedCallback},
    {"StoreOpenCharge", &StoreLayer::tabStoreOpenChargeMainCallback},
    {"StoreOpenVIP", &StoreLayer::tabStoreOpenVIPCallback},
};

// What is known of the store may be out of date: the server is made to send it anew.
bool StoreLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) {
        logLine("StoreLayer::initAfterCreate() failed: LeadPlayer is null");
        return false;
    }
    if (!need(list_, kListTag)) return false;
    findOrMake(tabs_, kTabsTag);
    WaitingNote::attachWhile([this] { return arrivedAt_ == 0; }, *this, *list_);
    tabs_->setDelegate(this);
    for (engine::Node* tab : tabs_->getUnits())
        tab->setVisible(false);

    QXStore& store = *gameApp().store;
    store.ReSetStoreVersion();
    store.dataSyncedEvent.clear();
    store.buyCompleteEvent.clear();
    events_.listen(store.dataSyncedEvent, [this](QXStoreGoodsData& data) { OnUpdateStore(data); });
    events_.listen(store.buyCompleteEvent,
                   [this](unsigned goodsId, unsigned today, unsigned total, unsigned result) {
                       OnUpdateBuyGoods(goodsId, today, total, result);
                   });
    events_.listen(hero->moneyEvent, [this](MoneyClassify, int, int) { RefreshMoney(); });
    // With the new day its limits begin anew; by the server's clock that may be a moment later.
    events_.listen(screens<GameActivityScreens>().entriesCleared, [this, &store] {
        constexpr float kClocksDiffer = 2;
        runAction(callAfter(kClocksDiffer, [&store] { store.RequestStoreAllData(); }));
    });
    RefreshMoney();
    return true;
}

void StoreLayer::askAgain() {
    gameApp().store->RequestStoreAllData();
}

void StoreLayer::RefreshMoney() {
    const auto hero = leadHero();
    if (!hero) return;
    for (const auto& [money, tag] : {std::pair(Money_Gold, kGoldTag), {Money_Copper, kCopperTag}}) {
        auto* control = find<IconValueCtl>(tag);
        if (!control) continue;
        control->setString(MoneyConvert(hero->GetCurrency(money)));
        control->setStringColor(kMoneyColour);
    }
}

// ---- The pages

// A page that the server doesn't name has no tab.
bool StoreLayer::BeforeUnitBtnActive(unsigned index) {
    const engine::Node* tab = tabs_->getUnit(int(index));
    return tab && tab->isVisible();
}

void StoreLayer::SwitchPage(unsigned page) {
    page_ = page;
    tabs_->activateBtn(int(page), false);
    refreshStoreGoods();
}

void StoreLayer::tabStorePageChangedCallback(engine::Object*) {
    page_ = unsigned(tabs_->getChoosedIndex());
    refreshStoreGoods();
}

void StoreLayer::OnUpdateStore(const QXStoreGoodsData& store) {
    arrivedAt_ = secondsNow();
    for (const QXStorePageInfo& page : store.pages) {
        auto* tab = dynamic_cast<CTabBtnUnit*>(tabs_->getUnit(int(page.index)));
        if (!tab) continue;
        tab->setString(page.title);
        tab->setVisible(true);
    }
    const int read = list_->getChoosedPageIndex();
    SwitchPage(page_);
    list_->setChoosedPageIndex(read, true, true);
}

// ---- The goods

// What only a newer game knows would be bought unseen.
void StoreLayer::refreshStoreGoods() {
    std::vector<const StoreGoodsAttribute*> page;
    for (const auto& [id, goods] : gameApp().store->get_Data().goods) {
        if (goods.pageID == page_ && ItemRef(goods.gameItemID).record) page.push_back(&goods);
    }
    std::ranges::stable_sort(page, {}, &StoreGoodsAttribute::index);

    rowEvents_.clear();
    list_->clear();
    for (const StoreGoodsAttribute* goods : page)
        addRow(*goods);
    list_->placePages(true, true, 0);
}

void StoreLayer::addRow(const StoreGoodsAttribute& goods) {
    auto* row = UIXMLMgr::createNodeFromCommonCtlName<StoreGoodsInfoCtl>("storeGoodsCtrl");
    if (!row) return;
    row->goodsId = goods.goodsID;
    rowEvents_.listen(row->clickEvent, [this](int, unsigned goodsId, bool) { OnStoreGoodsClicked(goodsId); });
    list_->addUnit(row, CommonPageScroll::kAppend, true, false);

    const ItemAttribute* item = ItemRef(goods.gameItemID).record;
    if (auto* icon = row->find<ItemIconCtl>(kIconTag)) {
        icon->vipLevel = int(goods.buyVipLevel);
        icon->setItemAtt(item);
    }
    setPartText(row, kNameTag, item ? item->Name : XString());
    showPrice(*row, kPriceTag, goods.price);
    showPrice(*row, kDiscountedTag, goods.discountedPrice);
    for (const int mark : kDiscountMarks)
        showPart(row, mark, goods.discountedPrice != 0);
    showPart(row, kHotTag, goods.isHot);
    showPart(row, kForATimeTag, goods.isTimeLimit);
    showPart(row, kMarksTag, goods.isHot || goods.isTimeLimit);
    for (const int tag : {kLimitTag, kPaperTag, kTimeLeftTag})
        showPart(row, tag, false);
    if (goods.isTimeLimit) return showTimeLeft(*row, goods);
    const XString limit = purchaseLimitOf(goods);
    if (limit.IsEmpty()) return;
    showPartText(row, kLimitTag, limit);
    tintPart(row, kLimitTag, goods.buyCountPerDay ? kDayLimitColour : kLimitColour);
    showPart(row, kPaperTag, goods.buyCountPerDay != 0);
}

// The server's numbers may be anything: the sum wraps round where it would overflow.
void StoreLayer::showTimeLeft(const StoreGoodsInfoCtl& row, const StoreGoodsAttribute& goods) {
    const uint64_t end = uint64_t(goods.timeLimitStart) + uint64_t(goods.limitLastTime);
    const auto left = int64_t(end - uint64_t(goods.serverTime) - uint64_t(secondsNow() - arrivedAt_));
    auto* countdown = row.find<TimeCountCtl>(kTimeLeftTag);
    if (!countdown || left <= 0) return;
    countdown->countDown(left);
    countdown->setVisible(true);
}

// ---- Buying

void StoreLayer::OnStoreGoodsClicked(unsigned goodsId) {
    const StoreGoodsAttribute* goods = gameApp().store->GetGoodsInfo(goodsId);
    auto* box = goods ? getDialog<StoreComfirmLayer>() : nullptr;
    if (!box) return;
    box->UpdateGoodsInfo(goodsId, presentPriceOf(*goods));
    openStoreComfirmDialog();
}

void StoreLayer::OnUpdateBuyGoods(unsigned goodsId, unsigned today, unsigned total, unsigned result) {
    tellPurchase(result, kFailures);
    StoreGoodsAttribute* goods = gameApp().store->GetGoodsInfo(goodsId);
    if (result != StoreResult_Success || !goods) return;
    goods->dayCount = today;
    goods->totalCount = total;
    for (int i = 0; i < list_->getUnitCounts(); ++i) {
        const auto* row = dynamic_cast<StoreGoodsInfoCtl*>(list_->getUnit(i));
        if (row && row->goodsId == goodsId) setPartText(row, kLimitTag, purchaseLimitOf(*goods));
    }
}

// ---- The other buttons

void StoreLayer::btnCallback(engine::Object*) {
    gameApp().popTopmostUI(this);
}

void StoreLayer::tabStoreOpenChargeMainCallback(engine::Object*) {
    openChargeInputDialog();
}

void StoreLayer::tabStoreOpenVIPCallback(engine::Object*) {
    openVIPDialog();
}

}  // namespace Tarnhold
