// What the screens before the town have to hear.
#pragma once

#include "Classes/common/screen_events.h"

namespace Tarnhold {

struct EntryScreens {
    ScreenEvent<> heroRefused;  // RoleCreationLayer::OnCreateFailReturn
};

}  // namespace Tarnhold
