// What the screens hear of the line to the game server.
#pragma once

#include "Classes/common/screen_events.h"

namespace Tarnhold {

struct LineScreens {
    // After a lost line all that the server has told again has come. What only a dialog asks for is asked
    // again, and what no model's event tells is shown anew.
    ScreenEvent<> caughtUp;
};

}  // namespace Tarnhold
