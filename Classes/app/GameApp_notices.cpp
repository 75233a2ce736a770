// The boxes that offer a way out when gold, coins or stamina run short.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/UI/Dialog/shops/ChargeMainLayer.h"
#include "Classes/UI/Dialog/shops/exchange_coin_layer.h"
#include "Classes/UI/Dialog/shops/over_scene.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/most_stamina.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/director.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

bool isYes(unsigned answer) {
    return answer & MessageLayer::kButton1;
}

void offer(MessageLayer* box, const char* button, void (GameApp::*onAnswer)(unsigned)) {
    if (box) box->setBtnText(MessageLayer::kButton1, button)->setMessageCallback(&gameApp(), onAnswer);
}

MessageLayer* boxOf(const char* literal, va_list args) {
    return MessageLayer::create(translateFormatV(literal, args), MessageLayer::kBothButtons);
}

// Null without the table: nothing can be bought then.
const int* nextStaminaPrice(const QXHeroUnit& hero) {
    return rowOrLast(vipTables().BuyStamina, hero.GetSingleValue(SingleValue_BuyStaNum));
}

}  // namespace

// ---- Gold and coins

void GameApp::notifyChargeGold(const char* format, ...) {
    va_list args;
    va_start(args, format);
    offer(boxOf(format, args), translate("充 值"), &GameApp::onChargeGoldCallback);
    va_end(args);
}

void GameApp::notifyExchangeCoin(const char* format, ...) {
    va_list args;
    va_start(args, format);
    offer(boxOf(format, args), translate("兑换铜币？"), &GameApp::onExchangeCoinCallback);
    va_end(args);
}

void GameApp::notifyGoToStoreBuy(const char* format, ...) {
    va_list args;
    va_start(args, format);
    offer(boxOf(format, args), translate("前往商城？"), &GameApp::onChargeCoinCallback);
    va_end(args);
}

void GameApp::notifyChargeCoin(const char* text) {
    notifyExchangeCoin("%s", __language_translate_utf8(text));
}

void GameApp::onChargeGoldCallback(unsigned answer) {
    if (!isYes(answer) || !mainLayer) return;
    if (mainLayer->isOnStage()) return openChargeInputDialog();
    if (engine::Node* scene = engine::director().getRunningScene()) ChargeMainLayer::openOver(*scene);
}

void GameApp::onChargeCoinCallback(unsigned answer) {
    if (isYes(answer) && mainLayer) openStorePage(kCoinPage);
}

void GameApp::onExchangeCoinCallback(unsigned answer) {
    if (!isYes(answer)) return;
    if (mainLayer && mainLayer->isOnStage()) return openExchangeCoinDialog();
    if (engine::Node* scene = engine::director().getRunningScene())
        openOver<ExchangeCoinLayer>(*scene, "ui/config/ui_config_exchangecoin.xml");
}

// ---- Stamina

void GameApp::notifyBuyStamina(bool lacking) {
    if (!leadHero) return;
    auto* vip = leadHero->vip();
    const int* price = nextStaminaPrice(*leadHero);
    if (!vip || !price) return;

    const bool usedUp = int64_t(leadHero->GetSingleValue(SingleValue_BuyStaNum)) >= vip->staminaPurchases;
    if (usedUp && vip == &vipTables().vipLevels.back()) {  // no recharge would bring more
        MessageLayer::create(translate("购买体力次数已用完"));
    } else if (usedUp) {
        notifyChargeGold("购买体力次数已用完,提高VIP等级可以增加购买体力次数，是否充值？");
    } else if (leadHero->GetSingleValue(SingleValue_Stamina) >= mostStamina(*leadHero)) {
        TipInfoLayer::create(translate("体力已满，无须购买"));
    } else {
        XString text = lacking ? translateFormat("体力不足,要花费%d元宝购买100体力吗?", *price)
                               : translateFormat("要花费%d元宝购买100体力吗?", *price);
        askForGold(text, unsigned(*price), "Affirm/BuyStamina/Value", {this, &GameApp::buyStamina}, "购  买",
                   "购买体力");
    }
}

// By the time he has answered, the next one may cost more.
void GameApp::buyStamina() {
    const int* price = leadHero ? nextStaminaPrice(*leadHero) : nullptr;
    if (!price) return;
    if (leadHero->GetCurrency(Money_Gold) < *price) return notifyChargeGold("元宝不足，是否充值？");
    sendRequest(kBuyStamina());
}

}  // namespace Tarnhold
