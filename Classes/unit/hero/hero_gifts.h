// The hero claims his gifts and awards, and takes up the offers to newcomers.
#pragma once

#include "foundation/text.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class QXHeroUnit;
class TreasureItemSetAttribute;
struct ChargeReturnAtt;

class HeroGifts {
public:
    explicit HeroGifts(QXHeroUnit& hero) : hero_(hero) {}

    // A gift is named by its row in its table.
    bool TestAwardLevelGift(unsigned row) const;  // not whether he has the level
    bool AwardLevelGift(unsigned row);
    bool IsAwardLevel() const;  // one waits for him
    bool TestAwardTotalLoginGift(unsigned row) const;
    bool AwardTotalLoginGift(unsigned row);
    bool TestGetAwardGoods() const;  // one waits for him
    bool TestAwardGet();             // and their dialog should open by itself
    void ShowLandReward();

    bool TestAwardTopListGift(const _GUID& item) const;
    bool AwardTopListGift(const _GUID& item);  // sends nothing
    bool AwardAchievementGift(unsigned type, int step);
    bool SubmitRedeemCode(const XString& code);

    bool IsHaveChargeFlag(unsigned flags) const;
    bool IsGetChargeRtDay() const;  // today's return of the monthly card is still to be taken

    void NewbieActivity_QueryLastSecs() const;
    void NewbieActivity_QueryReward();
    bool NewbieActivity_ReturnCharge(unsigned tier);
    bool NewbieActivity_TestBuyGoods(unsigned id, bool checkGold) const;
    bool NewbieActivity_BuyGoods(unsigned id);

    // Null below the first set's level, and from the last one's on.
    static const TreasureItemSetAttribute* getTreasureItemSet(unsigned level);

private:
    QXHeroUnit& hero_;
};

// The highest row of returns that a recharge reaches; below the first, a share in per cent.
void _ChargeReturnGold(unsigned amount, ChargeReturnAtt& out);

}  // namespace Tarnhold
