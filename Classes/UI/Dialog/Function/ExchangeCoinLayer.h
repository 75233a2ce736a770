// The dialog in which gold is changed into coins.
#pragma once

#include "Classes/UI/Controller/CommonLayer.h"

namespace Tarnhold {

class ExchangeCoinLayer : public CommonLayer {
public:
    // Without a parent. Null when it cannot be built.
    static ExchangeCoinLayer* create() { return engine::make<ExchangeCoinLayer>(); }
    bool init() override;
    void backKeyPressed() override { removeFromParent(); }
};

}  // namespace Tarnhold
