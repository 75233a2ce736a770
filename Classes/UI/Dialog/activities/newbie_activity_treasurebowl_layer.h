// The treasure bowl for newcomers: it takes gold, a tier after the other, and overflows with more.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/game/news_ticker.h"
#include "foundation/delegate.h"

namespace Tarnhold {

enum MoneyClassify : int;

class NewbieActivityTreasureBowlLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(NewbieActivityTreasureBowlLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void afterClose() override;
    void update(float) override { news_.tick(); }

private:
    // What moves, and its place at rest.
    struct Prop {
        engine::Node* node = nullptr;
        engine::Point place;
    };

    void btnStartTreasureCallback(engine::Object*);
    void RefreshData();
    void RefreshTime();
    void OnMoneyChanged(MoneyClassify kind, int value, int change);
    void RefreshRecord(const XString& records);
    void InsertNewRecord(const XString& name, int gold);

    // The gold falls into the bowl, which jumps and shakes. It overflows, and all that it gives flies to the
    // hero's purse.
    void PlayAnimation(int returned);
    void callbackClearlyBowlMoveUp();
    void callbackClearlyBowlMoveDown();
    void callbackGoldOverflow1();
    void callbackGoldOverflow2();
    void callbackGoldHarvest1();
    void callbackGoldHarvest2();
    void callbackGoldChange();
    void callbackAnimEnd();
    void ResetGoldAnim();

    Prop prop(int tag);
    void playFrames(int tag, float stay, void (NewbieActivityTreasureBowlLayer::*next)());
    engine::Point GetRandomDropPosition(int area) const;

    std::array<Prop, 3> piles_;
    std::array<Prop, 5> coins_;
    Prop bowl_;
    int returned_ = 0;  // shown once the bowl has given it
    bool isGiving_ = false;
    NewsTicker news_;
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
