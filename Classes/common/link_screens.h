// The line to the game server.
#pragma once

#include "Classes/common/screen_events.h"

namespace Tarnhold {

struct LinkScreens {
    // After a lost line. What was asked just before may not have reached the server, or its answer the game:
    // whoever still waits for one asks again.
    ScreenEvent<> isBack;
};

}  // namespace Tarnhold
