// Stamina comes back with time, and can be bought.
#include "Classes/att/vip_tables.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"

namespace localserver {

namespace {

constexpr unsigned kFullStamina = 150, kStaminaEachPurchase = 100;
constexpr int kSecondsEachPoint = 300;

}  // namespace

void recoverStamina(Session& session) {
    Hero& hero = session.hero();
    const unsigned missing = kFullStamina - std::min(hero.GetSingleValue(SingleValue_Stamina), kFullStamina);
    if (missing == 0) {
        hero.nextStaminaTime = 0;
    } else if (hero.nextStaminaTime == 0) {
        hero.nextStaminaTime = secondsFromNow(kSecondsEachPoint);
    } else if (secondsTo(hero.nextStaminaTime, kSecondsEachPoint) == 0) {
        const int64_t points = -secondsUntil(hero.nextStaminaTime) / kSecondsEachPoint + 1;
        hero.nextStaminaTime += points * kSecondsEachPoint;
        session.grant(SingleValue_Stamina, unsigned(std::min<int64_t>(points, missing)));
    }
}

void answerStaminaTime(Session& session, const NetPacket_Null& request) {
    recoverStamina(session);
    const int64_t next = session.hero().nextStaminaTime;
    session.send(NetPacket_Int(request.id, next ? int(secondsUntil(next)) : 0));
}

void answerBuyStamina(Session& session, const NetPacket_Null&) {
    const unsigned bought = session.hero().GetSingleValue(SingleValue_BuyStaNum);
    const auto* vip = session.hero().vip();
    const int* price = rowOrLast(vipTables().BuyStamina, bought);
    if (!vip || !price || int64_t(bought) >= vip->staminaPurchases || !session.pay(Money_Gold, *price))
        return;
    session.grant(SingleValue_BuyStaNum, 1);
    session.grant(SingleValue_Stamina, kStaminaEachPurchase);
    session.count(DailyCounter_Stamina);
}

}  // namespace localserver
