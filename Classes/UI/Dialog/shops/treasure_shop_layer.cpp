// The ghost market; its layout is ui_config_treasureshop.xml.
#include "Classes/UI/Dialog/shops/treasure_shop_layer.h"

#include <cstdlib>

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/shops/shop_rows.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/vip_tables.h"
#include "Classes/att/wallet_classify.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_purchases.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kCountdownTag = 12502, kRenewalPriceTag, kRenewalTag, kListTag = 12505, kEmptyTag = 12506 };

constexpr int kRenewalGold = 30;
constexpr const char* kRenewsWithoutAsking = "Affirm/TreasureRefreshShop/Value";

// The answer about the time left may bring others in the place of those that he sees.
bool testTreasuresAreKnown() {
    return !unansweredRequests().awaits(kAskForTreasureTime.id) || refuse("请稍候");
}

}  // namespace

const CallbackTable<CTreasureShopLayer> CTreasureShopLayer::callbacks = {
    {"UpdateCallback", &CTreasureShopLayer::btnUpdateCallback},
};

CTreasureShopLayer::CTreasureShopLayer() = default;
CTreasureShopLayer::~CTreasureShopLayer() = default;

bool CTreasureShopLayer::initAfterCreate() {
    findOrMake(list_, kListTag);
    findOrMake(countdown_, kCountdownTag);
    countdown_->setListener(this, &CTreasureShopLayer::onTimerEnd);
    if (const auto hero = leadHero()) {
        offers_ = hero->unit().wallets[size_t(WalletClassify::TreasureShop)];
        events_.listen(hero->singleValueEvent, [this](SingleValueClassify kind, int, int) {
            if (kind == SingleValue_VipLevel) showRenewal();
        });
    }
    if (offers_) {
        events_.listen(offers_->event, [this](QXWallet*, WalletEvent event, int) {
            if (event == WalletEvent::Slot) updateGoods();
        });
    }
    events_.listen(screens<GoodsScreens>().treasureSecondsChanged, [this] { updateSecs(); });
    showRenewal();
    updateGoods();
    updateSecs();
    return true;
}

// What the hero remembers of the time left may be hours old.
void CTreasureShopLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (visible) onTimerEnd();
}

void CTreasureShopLayer::onTimerEnd() {
    if (!isVisible()) return;
    sendUntilAnswered(kAskForTreasureTime(0));
    WaitingNote::awaitAnswers(*this, countdown_);
}

void CTreasureShopLayer::updateSecs() {
    const auto hero = leadHero();
    countdown_->countDown(hero ? hero->purchases->treasureShopSeconds : 0);
}

// ---- The treasures

void CTreasureShopLayer::updateGoods() {
    const int page = list_->getChoosedPageIndex();
    const auto before = std::exchange(treasures_, {});
    list_->clear();
    if (offers_) {
        for (const unsigned slot : listedSlots(*offers_)) {
            const GoodsPtr goods = (*offers_)[slot];
            treasures_.emplace_back(goods->record, goods->price);
            ItemIconCtlForSell* row = addShopRow(*list_);
            if (!row) break;
            row->setTreasureGoods(goods, getParent());
            setShopButton(*row, *this, static_cast<MenuSelector>(&CTreasureShopLayer::btnBuyCallback),
                          goods->bought ? "已购买" : "购买");
            if (CMenuTTFLabel* button = row->getSaleButton()) button->setEnabled(!goods->bought);
        }
    }
    list_->placePages(true, false, page);
    showPart(this, kEmptyTag, list_->getUnitCounts() == 0);
    if (treasures_ != before) turnPage(kSeen);  // not when he has only bought one
}

void CTreasureShopLayer::btnBuyCallback(engine::Object* button) {
    const auto hero = leadHero();
    const auto* row = dynamic_cast<engine::Node*>(button);
    if (!hero || !row || !offers_ || !testTreasuresAreKnown()) return;
    const std::vector<unsigned> slots = listedSlots(*offers_);
    if (size_t(row->getTag()) >= slots.size()) return;
    const unsigned slot = slots[size_t(row->getTag())];
    if (hero->purchases->PopulaceFunction_TestBuyTreasureGoods((*offers_)[slot]) &&
        hero->unit().sendWalletRequest(WalletOperation::BuyTreasure, WalletClassify::TreasureShop, slot))
        playConfiguredSound("Sound/BuyGoods");
}

// ---- Others in their place, before it is time

void CTreasureShopLayer::showRenewal() {
    const auto hero = leadHero();
    const VipCapability* vip = hero ? hero->vip() : nullptr;
    showPart(this, kRenewalTag, vip && vip->renewsTreasureShop);
    showNextPrice(this, kRenewalPriceTag, vip && vip->renewsTreasureShop ? kRenewalGold : 0);
}

void CTreasureShopLayer::btnUpdateCallback(engine::Object*) {
    if (!testTreasuresAreKnown()) return;
    if (atoi(gameApp().profileDoc.FindAttribValueEx(kRenewsWithoutAsking)) != 0)
        return onUpdateSpendGoldCallback(MessageLayer::kButton1);
    MessageLayer* box = MessageWithValueLayer::create(translate("刷新鬼市商品需花费"), ValueIcon_Gold,
                                                      kRenewalGold, nullptr, false);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate("刷 新"))
        ->setMessageCallback(this, &CTreasureShopLayer::onUpdateSpendGoldCallback);
}

void CTreasureShopLayer::onUpdateSpendGoldCallback(unsigned answer) {
    const auto hero = leadHero();
    if (!(answer & MessageLayer::kButton1) || !hero || !hero->testPay(Money_Gold, kRenewalGold)) return;
    if (answer & MessageLayer::kDontAskAgain) {
        gameApp().profileDoc.AddAttribEx(kRenewsWithoutAsking) = "1";
        // For the settings screen.
        gameApp().profileDoc.AddAttribEx("Affirm/TreasureRefreshShop/Name") = translate("刷新鬼市");
    }
    sendRequest(kRenewTreasures());
}

}  // namespace Tarnhold
