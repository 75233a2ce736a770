// What the hero has to tell the screens beside his own events.
#pragma once

#include "Classes/screen_events.h"

namespace Tarnhold {

struct HeroScreens {
    // An open guild hall: CGuildHallLayer::UpdateUI, CGuildLayer::SetTabNotifyVisible, and red dot 20 as the
    // guild subject's IsShowNotify says.
    ScreenEvent<> guildValueChanged;
    // A visible recharge dialog: ChargeMainLayer::OnOpenChargeMain, the lead hero's ShowNameLabel, and the
    // glow of the fashion button.
    ScreenEvent<> totalGoldChanged;
    ScreenEvent<> equipmentChanged;  // CEquipmentForgeLayer::SetTabNotifyVisible
    ScreenEvent<> setsOut;           // CMainGameLayer::ShowTalkToNpcBtn(nullptr)
};

}  // namespace Tarnhold
