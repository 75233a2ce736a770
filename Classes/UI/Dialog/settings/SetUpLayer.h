// The settings. It keeps none itself: each control shows and sets a value of the application or the town.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CheckBoxButton;
class CRadioBtn;

class CSetUpLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CSetUpLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    // A choice of how many other players the town shows.
    struct Crowd {
        CRadioBtn* button = nullptr;
        int players = 0;
    };

    void checkboxSoundCallback(engine::Object* sender);
    void checkboxEnergyCallback(engine::Object* sender);
    void radioCallback(engine::Object* sender);
    void btnResetGoldInfoCallback(engine::Object* sender);
    void btnReturnLoginCallback(engine::Object* sender);
    void btnExitGameCallback(engine::Object* sender);
    void btnBindAccCallback(engine::Object* /*sender*/) {}  // accounts are the platform's matter
    static void onReturnLoginConfirmCallback(unsigned answer);

    CheckBoxButton* music_ = nullptr;
    CheckBoxButton* lowEnergy_ = nullptr;
    std::array<Crowd, 3> crowds_;
};

}  // namespace Tarnhold
