// The stick, and who gets a touch.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

void CBattleMainLayer::stopJoystick() {}

}  // namespace Tarnhold
