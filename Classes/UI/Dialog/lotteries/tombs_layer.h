// Tomb raiding: the hero hears of a tomb and walks to the resident who knows the way in, who lets him raid it
// for a talisman.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CActivityMoJinLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CActivityMoJinLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;  // each time with another tomb
    void renew() override;
    unsigned getTomb() const { return tomb_; }

private:
    void btnGotoCallback(engine::Object*);
    void OnCDTimerOut();

    unsigned tomb_ = 0;
    Tovic::Subscription talismansCame_;
};

class CActivityMoJinAwardLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CActivityMoJinAwardLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void renew() override;

private:
    void btnCallback(engine::Object*);
    void RefreshUI();

    Tovic::Subscription raided_;
};

}  // namespace Tarnhold
