// The server's part in a purchase of gold: its offers, the order to pay, and the record of what was bought.
#include <algorithm>

#include "Classes/common/hud_screens.h"
#include "Classes/common/java_calls.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/world/game.h"
#include "foundation/translate.h"

namespace Tarnhold {

// A server's first list holds until the player leaves it: dialogs borrow it.
void ProcessPacket_AuthGoodsInfo(TcpClient*, NetPacket_AuthGoodsInfo& packet) {
    auto& offers = game().chargeGoodsInfo;
    if (offers) return;
    offers = engine::make<AuthPurchaseInterface>();
    offers->goods = std::move(packet.goods);
    std::ranges::stable_sort(offers->goods, {}, &IAPSaleAttribute::order);
}

void ProcessPacket_UpdatePaymentOrderId(TcpClient*, NetPacket_PaymentOrderId& packet) {
    Game& app = game();
    screens<HudScreens>().closeChargeInput();
    if (packet.amount <= 0 || !leadHero()) return;
    paymentBegins(packet.amount / 100);
    PaymentAuth(leadHero()->get_Name(), packet.amount / 100, app.heroKeptText, packet.order[0],
                packet.order[1], packet.order[2]);
}

void ProcessPacket_AppleInAppPurchase(TcpClient*, NetPacket_IntStringString& packet) {
    closeToast();
    if (packet.text2.IsEmpty()) return;
    tellWith(packet.text2, translate("购 买"));
}

void ProcessPacket_SynchChargeRecord(TcpClient*, NetPacket_IntString& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    hero->chargeRecords[packet.text].insert(packet.value);
    screens<HudScreens>().redrawChargeMain();
}

}  // namespace Tarnhold
