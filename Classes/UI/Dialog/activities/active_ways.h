// Where the hero earns his activeness.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

class CommonFullScreenFuncLayer;

// What keeps him away as yet, in a few words; empty when he can go there.
XString whyTaskIsClosed(unsigned kind);

// Closes `dialog` when that is left for the place; the player is told when he can't go there yet.
void leadToTask(unsigned kind, CommonFullScreenFuncLayer& dialog);

}  // namespace Tarnhold
