#include "Classes/unit/goods/purchase_interface.h"

#include <cstring>

#include "Classes/att/vip_tables.h"
#include "Classes/common/java_calls.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/subject/shops/qx_subject_monthly_card.h"
#include "Classes/unit/hero/hero_purchases.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/world/game.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// While the last card runs, the next one has to wait.
bool testMonthlyCard() {
    const auto card = leadSubject<QXMonthlyCardSubject>();
    if (!card) return false;
    if (card->CanAddCard()) return true;
    const MonthlyCardAttribute* rule = rowOrNothing(vipTables().monthlyCards, 0);
    return refuseWith(translateFormat("当前已购买月卡，还有%d天到期，可以提前%d天再次购买", card->daysLeft,
                                      rule ? rule->renewalDays : 0));
}

}  // namespace

bool ItemsForSale::getGoods(unsigned row, ItemSaleAttribute& sale) const {
    if (row >= getCount()) return false;
    sale = (*goods_)[row];
    return true;
}

bool ItemsForSale::buyGoods(unsigned row) const {
    const auto hero = leadHero();
    if (!hero || row >= getCount() || !hero->purchases->PopulaceFunction_TestBuyGoods((*goods_)[row]) ||
        !order(row))
        return false;
    playConfiguredSound("Sound/BuyGoods");
    return true;
}

XString InAppPurchaseInterface::getTitle() const {
    return translate("付费商店");
}

bool AuthPurchaseInterface::buyGoods(unsigned row) const {
    const Game& app = game();
    if (row >= getCount() || !leadHero()) return false;
    const IAPSaleAttribute& offer = goods[row];
    if (strstr(offer.productId, "month") && !testMonthlyCard()) return false;
    paymentBegins(offer.amount);
    PaymentAuthEx(leadHero()->get_Name(), offer.amount, app.heroKeptText, offer.productId,
                  std::to_string(app.heroKeptValue).c_str(), app.authToken, offer.paymentExtra, offer.title);
    return true;
}

}  // namespace Tarnhold
