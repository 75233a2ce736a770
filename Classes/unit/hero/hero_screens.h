// What the hero has to tell the screens beside his own events.
#pragma once

#include "Classes/common/screen_events.h"

namespace Tarnhold {

class QXHeroUnit;
struct NetPacket_GuildHelpInfo;

struct HeroScreens {
    // The guild's red dot; an open guild hall: CGuildHallLayer::renew, CGuildLayer::SetTabNotifyVisible.
    ScreenEvent<> guildValueChanged;
    ScreenEvent<> totalGoldChanged;  // the HUD: recharge in place of the first payment, a glow for fashion
    ScreenEvent<> vipLevelChanged;   // dialogs that show how often a day he may do a thing
    ScreenEvent<> equipmentChanged;  // CEquipmentForgeLayer::SetTabNotifyVisible
    ScreenEvent<> setsOut;           // CMainGameLayer::ShowTalkToNpcBtn(nullptr)
};

struct ClockScreens {
    ScreenEvent<int /*seconds*/> serverTime;   // NotifyManager::AddSchedule
    ScreenEvent<int /*seconds*/> nextStamina;  // CMainGameLayer::refreshStamina
};

// For the stage-level dialog, while it holds its list of helpers.
struct GuildHelpScreens {
    ScreenEvent<const NetPacket_GuildHelpInfo&> helperCame;  // GuildHelpInfoLayer::refresh
    ScreenEvent<QXHeroUnit&> confirmed;    // he enters the level for which he has called a member,
    ScreenEvent<QXHeroUnit&> stageBegins;  // and there gets the figures: HeroFigures::GuildHelp
};

}  // namespace Tarnhold
