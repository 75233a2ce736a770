// The friendly duels of the day: how many it has been, their reward, and the shop where their points are
// spent.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CProgressTimer;
class ImageButton;

class CPKActivityLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CPKActivityLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void askAgain() override;

private:
    void btnShop(engine::Object* sender);
    void btnAward(engine::Object* sender);
    void btnTalk(engine::Object* sender);

    CProgressTimer* progress_ = nullptr;
    ImageButton* reward_ = nullptr;
    Tovic::Subscriptions changes_;
};

}  // namespace Tarnhold
