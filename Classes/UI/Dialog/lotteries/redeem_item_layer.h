// The rewards that the luxury wheel's points buy, each of them once.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class RedeemItemUnitCtl;

class CRedeemItemLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/activity/ui_config_activity_redeem_item_layer.xml";

    bool initAfterCreate() override;
    void renew() override;

private:
    std::array<RedeemItemUnitCtl*, 6> rows_{};
};

}  // namespace Tarnhold
