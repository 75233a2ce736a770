// A shop; its layout is ui_config_npcshop.xml.
#include "Classes/UI/Dialog/shops/shop_layer.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/shops/buy_from_store.h"
#include "Classes/UI/Dialog/shops/shop_rows.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

enum Tag { kTitleTag = 11101, kTabsTag = 11102, kListTag = 11110, kEmptyTag = 11111 };

constexpr unsigned kGuideStep = 31;  // buy what a mission asks for

}  // namespace

const CallbackTable<CShopLayer> CShopLayer::callbacks = {
    {"TabBuyCallBack", &CShopLayer::btnTabBuyCallback},
    {"TabBuyBackCallBack", &CShopLayer::btnTabBuybackCallback},
};

CShopLayer::CShopLayer() = default;
CShopLayer::~CShopLayer() = default;

bool CShopLayer::initAfterCreate() {
    if (const auto hero = leadHero()) sold_ = hero->unit().wallets[size_t(WalletClassify::BuyBack)];
    findOrMake(list_, kListTag);
    findOrMake(tabs_, kTabsTag);
    return true;
}

void CShopLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    standsStill_ = false;
    if (!visible) CLeadInfoLayer::Close(nullptr);
}

void CShopLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    standsStill_ = true;
    pointAtWanted();
}

void CShopLayer::pointAtWanted() {
    if (standsStill_ && wanted_) CLeadInfoLayer::ShowLead(kGuideStep, wanted_.get(), nullptr);
}

void CShopLayer::setShopAtt(PurchaseInterface* source) {
    CLeadInfoLayer::Close(nullptr);
    source_ = source;
    if (source) setPartText(this, kTitleTag, source->getTitle());
    tabs_->activateBtn(tabs_->getChoosedIndex(), true);
}

bool CShopLayer::isTownsmans() const {
    return dynamic_cast<const BuyFromStore*>(source_.get());
}

void CShopLayer::showRows(bool any) {
    list_->placePages(true, false, 0);
    showPart(this, kEmptyTag, !any);
}

// ---- Buying

void CShopLayer::btnTabBuyCallback(engine::Object*) {
    soldEvents_.clear();
    listGoods();
}

void CShopLayer::listGoods() {
    list_->clear();
    const LeadInfoAttribute* guide = CLeadInfoLayer::GetLeadInfoAtt(kGuideStep);
    wanted_ = nullptr;
    for (unsigned i = 0; source_ && i < source_->getCount(); ++i) {
        ItemIconCtlForSell* row = addShopRow(*list_);
        if (!row) break;
        ItemSaleAttribute sale;
        IAPSaleAttribute offer;
        if (source_->getGoods(i, sale)) {
            row->setShopGoods(sale, getParent());
            if (guide && guide->subject == sale.item) wanted_ = row->getSaleButton();
        } else if (source_->getGoods(i, offer)) {
            row->setShopGoods(offer, getParent());
        }
        setShopButton(*row, *this, static_cast<MenuSelector>(&CShopLayer::btnBuyCallback), "购买");
    }
    showRows(list_->getUnitCounts() > 0);
    pointAtWanted();
}

void CShopLayer::btnBuyCallback(engine::Object* button) {
    const auto* row = dynamic_cast<engine::Node*>(button);
    if (source_ && row && source_->buyGoods(unsigned(row->getTag()))) CLeadInfoLayer::Close(nullptr);
}

// ---- Buying back

void CShopLayer::btnTabBuybackCallback(engine::Object*) {
    CLeadInfoLayer::Close(nullptr);
    soldEvents_.clear();
    if (sold_) {
        soldEvents_.listen(sold_->event, [this](QXWallet*, WalletEvent event, int) {
            if (event == WalletEvent::Slot) listSoldGoods();
        });
    }
    listSoldGoods();
}

// Without the one that he has bought back, each has another place.
void CShopLayer::listSoldGoods() {
    turnPage(kSeen);
    list_->clear();
    if (!sold_) return showRows(false);
    for (const unsigned slot : listedSlots(*sold_)) {
        ItemIconCtlForSell* row = addShopRow(*list_);
        if (!row) break;
        row->setBuyBackItem((*sold_)[slot], getParent());
        setShopButton(*row, *this, static_cast<MenuSelector>(&CShopLayer::btnBuybackCallback), "回购");
    }
    showRows(list_->getUnitCounts() > 0);
}

void CShopLayer::btnBuybackCallback(engine::Object* button) {
    const auto hero = leadHero();
    const auto* row = dynamic_cast<engine::Node*>(button);
    if (!hero || !row || !sold_) return;
    const std::vector<unsigned> slots = listedSlots(*sold_);
    if (size_t(row->getTag()) >= slots.size()) return;
    const unsigned slot = slots[size_t(row->getTag())];
    const GoodsPtr goods = (*sold_)[slot];
    const int64_t price = int64_t(goods->record->sellPrice) * goods->get_Stack();
    if (hero->testPay(Money_Copper, price))
        hero->unit().sendWalletRequest(WalletOperation::BuyBack, WalletClassify::BuyBack, slot);
}

}  // namespace Tarnhold
