// What the hero has bought in the store, and which of the day's offers he has taken.
#pragma once

#include <cstdint>
#include <vector>

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

struct Offers {
    struct Purchase {
        uint32_t goodsId = 0, today = 0, total = 0;

        void fields(Tarnhold::XmlFields& x);
    };

    void beginDay();
    Purchase& purchaseOf(uint32_t goodsId);
    void fields(Tarnhold::XmlFields& x);

    std::vector<Purchase> purchases;
    std::vector<int32_t> vipBags;              // by their levels
    int32_t coinExchanges = 0;                 // today
    int32_t turnedCard = 0;                    // today's, from 1
    int32_t cardLevel = 0;                     // the hero's when they were dealt
    uint32_t seriesDays = 0, seriesTaken = 0;  // of a week of days on which he has played
    uint8_t weekGifts = 0;                     // of the first seven days, a bit for each that he has taken
    uint32_t onlineAwards = 0;                 // taken today
    int64_t onlineWaitBegan = 0;               // 0: he has not asked for the next one yet
    int64_t newcomersEnd = 0;                  // of the shop and the bowl for newcomers
    int32_t bowlReturn = 0;                    // the last gold that the bowl gave back
    int64_t treasuresEnd = 0;                  // when the ghost market gets other goods
    int32_t cardEnd = 0, cardGoldDay = 0;      // days: of the monthly card, and when he last took its gold
    bool codeRedeemed = false;
    std::vector<int32_t> orders;  // the latest payments
};

}  // namespace localserver
