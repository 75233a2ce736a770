// The operators' announcement on the login screen. All that it says is in its layout, which an update may
// bring.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CActivityOperationLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CActivityOperationLayer, CommonLayer);

    static CActivityOperationLayer* create(engine::Node* parent);  // hidden; null with a log line
    void backKeyPressed() override { setVisible(false); }

private:
    void btnCloseCallBack(engine::Object* sender);
};

}  // namespace Tarnhold
