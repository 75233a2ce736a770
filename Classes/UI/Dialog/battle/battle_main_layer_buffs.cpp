// Buffs and the pet.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

void CBattleMainLayer::initBuffs() {}
void CBattleMainLayer::onBuffGridTouched(engine::Node*) {}
void CBattleMainLayer::flushBattleBuffGrid() {}
void CBattleMainLayer::initPetShow() {}
void CBattleMainLayer::setPetDisapper() {}
void CBattleMainLayer::callbackPetDisappeared() {}

}  // namespace Tarnhold
