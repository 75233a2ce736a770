// Buys copper for gold, a few times a day.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class ExchangeCoinLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(ExchangeCoinLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void renew() override;
    void btnCloseCallback(engine::Object* sender) override;

private:
    void btnExchange(engine::Object*);
    void btnMultiExchange(engine::Object*);
    void refresh(int exchangesToday);

    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
