// The shop for newcomers: a few offers for gold, each to be bought once, while the days of the event last.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;

class NewbieActivityShopLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;

private:
    void RefreshGoods();
    void RefreshTime();
    void btnBuyGoodsCallBack(engine::Node* cell);

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* grid_ = nullptr;
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
