// The tea house: three times a day the hero may light its lamp, and gets stamina for it.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CFixTimeActivityLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CFixTimeActivityLayer, CommonFullScreenFuncLayer);
    bool initAfterCreate() override;
    void renew() override;

private:
    void SetCandleLight(bool lit);
    void playAnimation();
    void callbackAddOilAnim();
    void btnAddStamina(engine::Object* button);

    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
