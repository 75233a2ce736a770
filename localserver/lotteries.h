// How the hero has fared in the two lotteries, and in the tombs.
#pragma once

#include <cstdint>

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

// Each prize brings some luck, and luck brings treasures: those prizes of which a day has only so many.
struct Lottery {
    int32_t luck = 0, treasuresToday = 0;

    void fields(Tarnhold::XmlFields& x);
};

struct Lotteries {
    static constexpr int32_t kFreeEachDay = 5;

    void beginDay();
    void fields(Tarnhold::XmlFields& x);

    Lottery wheel, luxury;
    int32_t freeSpins = kFreeEachDay, spinsToday = 0;  // of the wheel
    int64_t nextFreeSpin = 0;
    int32_t points = 0, redeemed = 0;  // of the luxury lottery; a bit for each reward
    int32_t giftsTaken = 0;            // of those for points, which stay his
    bool hasDrawn = false;             // there, so that the gift for his first draw is gone
};

struct Tombs {
    void fields(Tarnhold::XmlFields& x);

    int32_t day = 0;  // of his last talismans
    int32_t raids = 0;
    int64_t nextRaid = 0;
};

}  // namespace localserver
