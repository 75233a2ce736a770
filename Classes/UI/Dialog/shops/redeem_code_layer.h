// A code from a leaflet or a newsletter is sent to the server, which knows what it is worth.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CTextField;

class RedeemCodeLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(RedeemCodeLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void btnCloseCallback(engine::Object* sender) override;

private:
    void btnConfirmCallback(engine::Object*);
    void btnPasteCallback(engine::Object*);

    CTextField* code_ = nullptr;
};

}  // namespace Tarnhold
