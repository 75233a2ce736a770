// What both lotteries have: eight prizes in a ring, a light that runs round them and stops on the one that is
// won, and three lines that tell what others have won.
#pragma once

#include <array>
#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/news_ticker.h"
#include "Classes/netpkt/packets_common.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/goods/goods_screens.h"

namespace engine {
class MenuItem;
}

namespace Tarnhold {

class PrizeAttribute;
class ShootDayItemsUnitCtrl;

class LotteryPage : public CommonFullScreenFuncLayer {
public:
    enum Tag {
        kFirstLineTag = 1001,
        kFirstCellTag = 2001,
        kLightTag = 2010,
        kDrawTag = 4001,
        kTenDrawsTag = 4002,
        kPriceTag = 40003,
        kTenPriceTag = 40004,
    };
    LAYOUT_CALLBACKS(LotteryPage, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void afterClose() override;
    void setVisible(bool visible) override { CommonLayer::setVisible(visible); }  // without a sound
    void update(float) override { news_.tick(); }

protected:
    static constexpr unsigned kCells = 8, kLines = 3;

    virtual const PrizeAttribute* prizeOf(unsigned id) const = 0;
    virtual XString newsOf(const char* winner, const char* item) const = 0;
    virtual bool shoot(int kind) = 0;  // 0 is one, 1 is ten; false when he may not

    void follow(LotteryScreens::Page& news, ScreenEvent<GoodsScreens::Award, bool&>& awards);
    bool isShown() const;
    bool spins() const { return spins_; }
    void showPrices(const std::vector<int>& prices);
    void enableDraws(bool enabled);

    Tovic::Subscriptions events_;

private:
    void btnDrawCallback(engine::Object*);
    void btnTenDrawCallback(engine::Object*);
    void onUnitCtrlClicked(engine::Node* cell);

    void RefreshRecord(const NetPacket_ShootSunRecords& records);
    void InsertNewRecord(const XString& winner, int item);
    XString recordOf(const XString& winner, unsigned item) const;  // empty for an unknown item

    void PlayAnimation(const NetPacket_AwardItemsShowTip& award);
    void startLottery();
    void updateSecs(float);
    static void openAwardResultLayer(const std::vector<ItemCount>& items);

    std::array<ShootDayItemsUnitCtrl*, kCells> cells_{};
    NewsTicker news_;
    engine::Node* light_ = nullptr;
    engine::MenuItem *one_ = nullptr, *ten_ = nullptr;

    // The light goes on from where it stopped the last time.
    std::vector<ItemCount> won_;
    bool spins_ = false;
    unsigned step_ = 0, laps_ = 0, target_ = 0;
    float stepSeconds_ = 0;
};

}  // namespace Tarnhold
