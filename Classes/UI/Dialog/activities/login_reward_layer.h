// The daily sign-in: one of three cards is turned, and a week of days brings two more gifts.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CMenuTTFLabel;
class IconValueCtl;
class ItemAttribute;
enum ValueIconShow : unsigned;

class CLandRewardLayer : public CommonFullScreenFuncLayer, public ActionCallbackProtocol {
public:
    LAYOUT_CALLBACKS(CLandRewardLayer, CommonFullScreenFuncLayer);
    ActionSelector getActionCallBackFunc(const char* name) override { return actions.find(name); }

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void btnCloseCallback(engine::Object*) override;

private:
    static const ActionCallbackTable<CLandRewardLayer> actions;

    void btnEnterGame(engine::Object*) { btnCloseCallback(nullptr); }
    void btnscard(engine::Object* button);
    void GetRewardBtn(engine::Object* button);
    void callbackShow();
    void callbackAnimeEnd();

    void InitCard();
    void LoadCard();
    void showCard(int index, int picture);
    void showSeries(bool quiet);
    void SetVisibleSeriesCard(unsigned type, bool quiet);
    // An item, or without one a value.
    void ShowAnimation(IconValueCtl* gain, ValueIconShow kind, int amount, const ItemAttribute* item);

    struct SeriesCard {
        engine::Node* card = nullptr;
        CMenuTTFLabel* button = nullptr;
    };

    std::array<engine::Node*, 3> cards_{};
    std::array<SeriesCard, 2> series_;
    bool cardWaits_ = false;  // as they are shown
    Tovic::Subscription rewardChanged_;
};

}  // namespace Tarnhold
