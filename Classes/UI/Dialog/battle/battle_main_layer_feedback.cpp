// Numbers, hits and notices.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

void CBattleMainLayer::awardItem(const std::vector<ItemCount>&) {}
void CBattleMainLayer::updateContinueCount(int) {}

}  // namespace Tarnhold
