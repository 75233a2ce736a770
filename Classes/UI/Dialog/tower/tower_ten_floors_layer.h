// Asks before ten floors of the time prison are cleared at once, and whether to buy their boxes, too.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CheckBoxButton;

class TimePrisonTenGuanLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(TimePrisonTenGuanLayer, CommonLayer);

    bool initAfterCreate() override;
    void renew() override;
    void backKeyPressed() override { btnClose(nullptr); }

private:
    void btnok(engine::Object*);
    void btnClose(engine::Object*);
    void btnbox(engine::Object*) {}  // it is asked for its state in the end

    CheckBoxButton* boxes_ = nullptr;
};

}  // namespace Tarnhold
