// A piece of advice in the guide: "helper_ctl".
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"

namespace Tarnhold {

class HelperOptionAttribute;

class HelperUnit : public CommonNode, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(HelperUnit, CallbackNodeProtocol);

    void SetUnit(const HelperOptionAttribute& goal);

private:
    void btnGotoCallback(engine::Object* button);

    int kind_ = 0;
};

}  // namespace Tarnhold
