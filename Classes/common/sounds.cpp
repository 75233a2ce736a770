#include "Classes/common/sounds.h"

#include "Classes/world/game.h"

namespace Tarnhold {

void playConfiguredSound(const char* key) {
    game().PlaySound(game().configDoc.FindAttribValueEx(key), false);
}

}  // namespace Tarnhold
