// Copper for gold from the hometown, a few times a day. Nothing opens it: no hero has the subject that it
// shows.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CoinExchangeLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CoinExchangeLayer, CommonLayer);

    bool initAfterCreate() override;
    void backKeyPressed() override { hideCallback(nullptr); }
    void renew() override;

private:
    void exchangeCallback(engine::Object*);
    void hideCallback(engine::Object*);

    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
