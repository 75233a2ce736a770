// What the server tells of a town as a whole.
#pragma once

#include "Classes/common/screen_events.h"

namespace Tarnhold {

struct TownScreens {
    ScreenEvent<> allUnitsAnnounced;  // MainGameScene::OnAllUnitsAnnounced
};

}  // namespace Tarnhold
