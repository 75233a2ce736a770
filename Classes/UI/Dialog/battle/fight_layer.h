// A button that doubles the speed of a fight, and the strip of the server's notices. Nothing opens it.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class FightLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(FightLayer, CommonLayer);

    bool initAfterCreate() override;

private:
    void btnAccelerate(engine::Object*);
    void btnResult(engine::Object*) {}
};

}  // namespace Tarnhold
