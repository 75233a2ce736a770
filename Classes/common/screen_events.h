// What models, rules and handlers have to tell the screens where no model's own event says it. They know no
// dialog: one that is open subscribes, and without a subscriber nothing happens.
#pragma once

#include "foundation/delegate.h"

namespace Tarnhold {

// A feature's events are a struct of their own beside its models:
//
//     struct GuildScreens {
//         ScreenEvent<> hallChanged;  // CGuildHallLayer::renew
//     };
//     screens<GuildScreens>().hallChanged();
template <class... Arguments>
using ScreenEvent = Tovic::MultDelegate<void(Arguments...)>;

template <class Events>
Events& screens() {
    static Events events;
    return events;
}

// The HUD's function buttons.
enum OpenMainBtnClassify : int;
struct MainButtonScreens {
    ScreenEvent<OpenMainBtnClassify, bool /*on*/> glow;  // CMainGameLayer::setMainBtnEffect
};

// The red dots on the HUD's buttons.
struct RedDotScreens {
    ScreenEvent<> refreshAll;                             // NotifyManager::RefreshAllVisible
    ScreenEvent<unsigned /*id*/, bool /*visible*/> show;  // NotifyManager::SetNotifyVisible
};

struct LevelScreens {
    // Before the level is stored: if CMainGameLayer::testisOpenActivityEffect, buttons 34 and 39 glow.
    ScreenEvent<int /*level*/> levelComes;
};

}  // namespace Tarnhold
