// Asks another player for a friendly duel, with a stake that both put up.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CPKApplyLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CPKApplyLayer, CommonFullScreenFuncLayer);

    void setVisible(bool visible) override;
    void SetTargetName(const XString& name);

private:
    void btnApply(engine::Object* sender);
    template <int points>
    void btnAdd(engine::Object*) {
        setStake(stake_ + points);
    }
    void setStake(int points);

    XString opponent_;
    int ownPoints_ = 0, stake_ = 0;
};

}  // namespace Tarnhold
