// Shows what comes with the first recharge, and leads there.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CFirstPayLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CFirstPayLayer, CommonLayer);

    bool initAfterCreate() override;
    void backKeyPressed() override { btnCloseCallback(nullptr); }

private:
    void btnCloseCallback(engine::Object*);
    void btnCharge(engine::Object*);
};

}  // namespace Tarnhold
