// Copper for gold; the layout is ui_config_exchangecoin.xml.
#include "Classes/UI/Dialog/shops/exchange_coin_layer.h"

#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/shops/over_scene.h"
#include "Classes/att/vip_tables.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/shops/qx_subject_exchangecoin.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kTimesLeftTag = 333001, kGoldTag = 333002, kCopperTag = 333003 };

// Beyond the table the last price holds.
ExchangeCoin priceOf(int exchange) {
    const ExchangeCoin* row = rowOrLast(vipTables().coinExchanges, std::max(exchange, 0));
    return row ? *row : ExchangeCoin();
}

int timesPerDay() {
    const auto hero = leadHero();
    const VipCapability* vip = hero ? hero->vip() : nullptr;
    return vip ? vip->coinExchanges : 0;
}

}  // namespace

const CallbackTable<ExchangeCoinLayer> ExchangeCoinLayer::callbacks = {
    {"btnExchange", &ExchangeCoinLayer::btnExchange},
    {"btnMultiExchange", &ExchangeCoinLayer::btnMultiExchange},
};

bool ExchangeCoinLayer::initAfterCreate() {
    events_.listen(screens<ExchangeCoinScreens>().exchanged, [this](int exchangesToday) {
        refresh(exchangesToday);
        engine::Node* gold = find(kGoldTag);
        if (gold && exchangesToday > 0 && priceOf(exchangesToday).gold > priceOf(exchangesToday - 1).gold)
            gold->runAction(engine::Blink::create(1, 4));
    });
    events_.listen(screens<HeroScreens>().vipLevelChanged, [this] { renew(); });
    return true;
}

void ExchangeCoinLayer::renew() {
    const auto exchanges = leadSubject<QXExchangeCoinSubject>();
    refresh(exchanges ? exchanges->exchangesToday : 0);
}

void ExchangeCoinLayer::btnCloseCallback(engine::Object* sender) {
    if (!closeOverScene(*this)) CommonFullScreenFuncLayer::btnCloseCallback(sender);
}

void ExchangeCoinLayer::refresh(int exchangesToday) {
    setPartText(this, kTimesLeftTag, numberText(std::max(0, timesPerDay() - std::max(exchangesToday, 0))));
    setPartText(this, kGoldTag, numberText(priceOf(exchangesToday).gold));
    setPartText(this, kCopperTag, numberText(priceOf(exchangesToday).copper));
}

void ExchangeCoinLayer::btnExchange(engine::Object*) {
    if (const auto exchanges = leadSubject<QXExchangeCoinSubject>()) exchanges->ExchangeCoin(false);
}

// All that are left at the present price.
void ExchangeCoinLayer::btnMultiExchange(engine::Object*) {
    const auto exchanges = leadSubject<QXExchangeCoinSubject>();
    if (!exchanges || !testPricesAreKnown()) return;
    const int first = std::max(exchanges->exchangesToday, 0), price = priceOf(first).gold;
    int64_t gold = 0, copper = 0;
    for (int i = first; i < timesPerDay() && priceOf(i).gold == price; ++i) {
        gold += price;
        copper += priceOf(i).copper;
    }
    // What can't be done the model refuses by itself.
    if (gold == 0 || !leadHero()->canPay(Money_Gold, gold)) return void(exchanges->ExchangeCoin(true));
    const XString question = translateFormat("%d元宝兑换%d铜币", int(gold), int(copper));
    if (auto* box = MessageLayer::create(question, MessageLayer::kBothButtons)) {
        mark(box->find(MessageLayer::kButton1Tag), kOnlyItself | kCostly);
        box->setMessageCallback([](unsigned answer) {
            const auto exchanges = leadSubject<QXExchangeCoinSubject>();
            if (exchanges && answer & MessageLayer::kButton1) exchanges->ExchangeCoin(true);
        });
    }
}

}  // namespace Tarnhold
