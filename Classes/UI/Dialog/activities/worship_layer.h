// The worship: three times a day the hero bows, and gains experience for it; in a guild he gains more.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class GuiBaiLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(GuiBaiLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void renew() override;

private:
    void showGuild();
    void ShowAnim();
    void OnCDTimerOut();
    void btnGuiBaiCallback(engine::Object* button);

    Tovic::Subscription worshipped_;
};

}  // namespace Tarnhold
