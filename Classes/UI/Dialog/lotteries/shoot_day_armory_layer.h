// The three best archers of the sun-shooting day, and what their places are worth.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
struct NetPacket_ShootSunRecords;

class ShootDayArmoryLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr char kLayout[] = "ui/config/activity/ui_config_activity_shootday_armory_layer.xml";

    bool initAfterCreate() override;
    void QueryArmoryDatas();

private:
    void RefreshData(const NetPacket_ShootSunRecords& best);

    CommonGrid* places_ = nullptr;
    Tovic::Subscription best_;
};

}  // namespace Tarnhold
