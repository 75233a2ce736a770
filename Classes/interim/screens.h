// What the screens before the town share.
#pragma once

#include "Classes/interim/widgets.h"

namespace Tarnhold::interim {

engine::Node* addEntryLayer(engine::Node* scene);  // its back key leads to the login screen
void tellAndLeave(const char* text);               // a box whose only way out is the login screen

}  // namespace Tarnhold::interim
