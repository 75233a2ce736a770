// Gold for an amount of real money that the player types, or chooses on a wheel.
#pragma once

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class WheelScroll;

class ChargeInputLayer : public CommonFullScreenFuncLayer, public CTextFieldDelegate {
public:
    LAYOUT_CALLBACKS(ChargeInputLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void renew() override;

    void onTextTooLong() override;
    void onTextInput() override { renew(); }
    void onInsertCharacter() override { renew(); }

private:
    void chooseAmount(engine::Node* wheel);
    int getAmount() const;  // in yuan; 0 when none is given
    void btnChargeCallback(engine::Object*);
    void pay(int amount);

    CTextField* field_ = nullptr;
    WheelScroll* wheel_ = nullptr;
    Tovic::Subscription recharged_;
};

}  // namespace Tarnhold
