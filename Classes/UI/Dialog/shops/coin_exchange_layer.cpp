// The layout is ui_config_coinexchange.xml.
#include "Classes/UI/Dialog/shops/coin_exchange_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/question.h"
#include "Classes/subject/shops/qx_subject_hometown.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kOfferTag = 13601, kButtonTag = 13602 };

}  // namespace

const CallbackTable<CoinExchangeLayer> CoinExchangeLayer::callbacks = {
    {"exchangeCallback", &CoinExchangeLayer::exchangeCallback},
    {"hideCallback", &CoinExchangeLayer::hideCallback},
};

bool CoinExchangeLayer::initAfterCreate() {
    if (const auto hometown = leadSubject<QXYearnHometown>())
        events_.listen(hometown->event, [this](QXYearnHometown*) { renew(); });
    return true;
}

void CoinExchangeLayer::renew() {
    const auto hometown = leadSubject<QXYearnHometown>();
    if (!hometown) return;
    if (auto* button = find<engine::MenuItem>(kButtonTag)) button->setEnabled(hometown->IsEnableExchange());
    const int64_t left = int64_t(hometown->get_MaxExchange()) - hometown->exchanges;
    const XString copper = MoneyConvert(hometown->get_ExchangeMoney());
    setPartText(this, kOfferTag,
                left < 1 ? XString(translate("今日已不可再领取"))
                         : translateFormat("花费 %d 元宝领取 %s 铜币\n还可领取 %d 次",
                                           hometown->get_CostGold(), copper.c_str(), int(left)));
}

void CoinExchangeLayer::exchangeCallback(engine::Object*) {
    const auto hometown = leadSubject<QXYearnHometown>();
    if (!hometown) return;
    const int price = hometown->get_CostGold();
    const XString copper = MoneyConvert(hometown->get_ExchangeMoney());
    const XString question = translateFormat("花费 %d 元宝领取 %s 铜币", price, copper.c_str());
    askForGoldWith(question, unsigned(price), "Affirm/YearnHometown/Exchang", [price] {
        const auto hero = leadHero();
        const auto subject = leadSubject<QXYearnHometown>();
        if (hero && !hero->canPay(Money_Gold, price))
            return gameApp().notifyChargeGold("元宝数量不足，是否充值？");
        if (subject) subject->MakeExchanged();
    });
}

void CoinExchangeLayer::hideCallback(engine::Object*) {
    gameApp().popTopmostUI(this);
}

}  // namespace Tarnhold
