// The day of shooting the suns: eight of them drift over the sky, and whichever the hero's arrow hits drops a
// prize.
#pragma once

#include <array>
#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/news_ticker.h"
#include "Classes/netpkt/packets_common.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonSprite;
class ItemAttribute;
class ItemIconCtl;
class ShootDayArmoryLayer;
class ShootDayItemsUnitCtrl;
struct NetPacket_AwardItemsShowTip;
struct NetPacket_ShootSunRecords;

class ActivityShootDayLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(ActivityShootDayLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void afterClose() override;
    void setVisible(bool visible) override;
    void renew() override;
    void update(float) override { news_.tick(); }
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    float getAim() const { return aim_; }
    static std::vector<size_t> placesInLine(float aim);  // of the eight, those that the bow points at

private:
    enum ActionTag { kMoveAction = 2, kHitAction = 3 };

    static constexpr size_t kSuns = 8;
    static constexpr int kGifts = 3;

    void findSuns();
    void findGifts();
    void listen();

    void RefreshTime();
    void onTotalAwardClicked(int gift);
    void shakeGift(int gift, bool waits);
    void RefreshRecord(const NetPacket_ShootSunRecords& records);
    void InsertNewRecord(const XString& winner, int item);
    void onUnitCtrlClicked(engine::Node* sun);
    void btnArmoryCallback(engine::Object*);
    void ignores(engine::Object*) {}

    // ---- The bow

    void InitDatas();
    void btnArrowChoosedCallBack(engine::Node* cell);
    void updateChooseFrame(int arrow);
    CommonSprite* arrowSprite(bool chosen) const;
    void aimAt(engine::Point place);
    void turnBow(float angle);
    void Shoot();
    void showMasks(bool shown);

    // ---- The sky

    void Reset();
    void SunLoop();
    void callbackSunLoopEnd();
    float moveSuns(int hit = -1);
    size_t placeInLine(size_t sun) const;
    void PlayHitAnimation(const NetPacket_AwardItemsShowTip& award);
    void RefreshSunRowAnimation();
    void callbackHitMoveAnimationEnd();
    void callbackHitAnimationEnd();
    void dropFrom(engine::Node& sun, const ItemAttribute& item);
    void callLater(int tag, float seconds, void (ActivityShootDayLayer::*next)());

    struct Hit {
        size_t sun;
        const ItemAttribute* item;
    };

    std::array<ShootDayItemsUnitCtrl*, kSuns> suns_{};
    std::array<engine::Point, kSuns> places_;
    std::array<ItemIconCtl*, kGifts> gifts_{};
    engine::Node *bow_ = nullptr, *bowArea_ = nullptr, *effects_ = nullptr;
    CommonSprite* string_ = nullptr;  // of the bow
    CommonGrid* arrows_ = nullptr;
    ShootDayArmoryLayer* armory_ = nullptr;  // from its first opening on
    NewsTicker news_;
    Tovic::Subscriptions events_;

    int arrow_ = 0;
    engine::Point arrowStart_;
    float aim_ = 0;  // degrees to the right
    bool isAiming_ = false, isShooting_ = false;
    bool isHit_ = false;  // by a shot whose prize the next move of the sky brings down
    std::vector<ItemCount> won_;
    std::vector<Hit> hits_;  // of a shot with many arrows one sun may be hit many times
};

}  // namespace Tarnhold
