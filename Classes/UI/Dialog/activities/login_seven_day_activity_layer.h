// The gifts of the first seven days, a card for each.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonPageScroll;

class CLoginSevenDayActivityLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CLoginSevenDayActivityLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

private:
    void btnCallback(engine::Object* button);
    void leftbtnCallBack(engine::Object*);
    void rightbtnCallBack(engine::Object*);

    void InitUnit(unsigned day);
    void turnToToday();

    CommonPageScroll* cards_ = nullptr;
    Tovic::Subscription changed_;
};

}  // namespace Tarnhold
