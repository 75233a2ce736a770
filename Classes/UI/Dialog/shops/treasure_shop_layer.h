// The ghost market: treasures that the server offers the hero for a few hours, each to be bought once. His
// bag stands beside it.
#pragma once

#include <utility>
#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CommonPageScroll;
class ItemAttribute;
class QXWallet;
class TimeCountCtl;

class CTreasureShopLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CTreasureShopLayer, CommonFullScreenFuncLayer);

    CTreasureShopLayer();
    ~CTreasureShopLayer() override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void askAgain() override { onTimerEnd(); }

private:
    void updateGoods();
    void updateSecs();
    void showRenewal();
    void onTimerEnd();

    void btnBuyCallback(engine::Object* button);
    void btnUpdateCallback(engine::Object*);
    void onUpdateSpendGoldCallback(unsigned answer);

    CommonPageScroll* list_ = nullptr;
    TimeCountCtl* countdown_ = nullptr;
    stl::shared_ptr<QXWallet> offers_;
    std::vector<std::pair<const ItemAttribute*, uint32_t>> treasures_;  // that he sees, with their prices
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
