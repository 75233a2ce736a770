// What lies over the HUD in the tower: the floor, and what its buffs give.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class CBattleTimePrisionLayer : public CommonLayer {
public:
    static constexpr char kLayout[] = "ui/config/battle/ui_config_battle_time_prision_layer.xml";
    enum Tag { kBuffsTag = 33010, kFloorTag = 33011 };

    bool initAfterCreate() override;
    void SetFloor(unsigned floor);
};

}  // namespace Tarnhold
