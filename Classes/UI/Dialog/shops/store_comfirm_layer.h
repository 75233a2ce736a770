// How many of the store's goods are bought, and what they cost together.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class StoreComfirmLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(StoreComfirmLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void UpdateGoodsInfo(unsigned goodsId, unsigned unitPrice);

private:
    void Refresh();
    void setQuantity(unsigned quantity);
    void btnCallback(engine::Object* button);

    unsigned goodsId_ = 0, unitPrice_ = 0, quantity_ = 1;
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
