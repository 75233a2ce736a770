// A map on which a resident is chosen, to whom the hero then walks.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class BigMap : public CommonLayer {
public:
    LAYOUT_CALLBACKS(BigMap, CommonLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void DelayNavigateTo(const XString& scene, const XString& target);

private:
    void startMoveToTarget();
    void leaveCallback(engine::Object* sender);

    XString scene_, target_;
};

}  // namespace Tarnhold
