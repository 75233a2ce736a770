// Where the hero earns his activeness.
#pragma once

namespace Tarnhold {

class CommonFullScreenFuncLayer;

// Closes `dialog` when that is left for the place; the player is told when he can't go there yet.
void leadToTask(unsigned kind, CommonFullScreenFuncLayer& dialog);

}  // namespace Tarnhold
