// The hero's outfits: how each looks on him, what it adds to his figures, and putting it on.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/contests/stand_figure.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class FashionUnitCtl;

class FashionLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(FashionLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void renew() override;

private:
    enum Action { kCharge, kDress, kUndress, kNothing };

    void btnChargeCallBack(engine::Object*);
    void btnDressCallBack(engine::Object*);
    void btnUndressCallBack(engine::Object*);
    void btnFashionChoosedCallBack(engine::Node* cell);

    void InitDatas();
    void updateChooseFrame();
    void ShowActionShape();
    void UpdateDatas();
    void UpdateShowBTType();
    void ShowBTType(Action action);

    CommonGrid* cells_ = nullptr;
    FashionUnitCtl* chosen_ = nullptr;  // the cell's tag is the outfit's number; null when he has none
    StandFigure figure_;
    Tovic::Subscription figuresChanged_;
};

}  // namespace Tarnhold
