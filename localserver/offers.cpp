// The days of the hero's offers, and how they are kept.
#include "localserver/offers.h"

#include <algorithm>

#include "Classes/att/xml_fields.h"

namespace localserver {

void Offers::Purchase::fields(Tarnhold::XmlFields& x) {
    x("Goods", goodsId)("Today", today)("Total", total);
}

void Offers::fields(Tarnhold::XmlFields& x) {
    x("VipBags", vipBags)("CoinExchanges", coinExchanges)("TurnedCard", turnedCard)("CardLevel", cardLevel);
    x("SeriesDays", seriesDays)("SeriesTaken", seriesTaken)("WeekGifts", weekGifts);
    x("OnlineAwards", onlineAwards)("OnlineWaitBegan", onlineWaitBegan).children("purchase", purchases);
    x("TreasuresEnd", treasuresEnd)("CardEnd", cardEnd)("CardGoldDay", cardGoldDay);
    x("CodeRedeemed", codeRedeemed)("NewcomersEnd", newcomersEnd)("BowlReturn", bowlReturn)("Orders", orders);
}

void Offers::beginDay() {
    for (Purchase& purchase : purchases)
        purchase.today = 0;
    coinExchanges = turnedCard = cardLevel = 0;
    onlineAwards = 0;
    onlineWaitBegan = 0;
    if (seriesDays == 7) seriesDays = seriesTaken = 0;
    ++seriesDays;
}

Offers::Purchase& Offers::purchaseOf(uint32_t goodsId) {
    const auto found = std::ranges::find(purchases, goodsId, &Purchase::goodsId);
    return found != purchases.end() ? *found : purchases.emplace_back(Purchase{goodsId});
}

}  // namespace localserver
