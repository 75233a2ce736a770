// The hero's first fight.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

void CBattleMainLayer::setNewbie() {}
void CBattleMainLayer::FlushNewbieMonster() {}

}  // namespace Tarnhold
