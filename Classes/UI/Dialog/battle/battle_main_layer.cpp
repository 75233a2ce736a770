// The hero's bars and labels.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

void CBattleMainLayer::updateHeroHp() {}
void CBattleMainLayer::updateHeroMp() {}
void CBattleMainLayer::updateHeroExp() {}
void CBattleMainLayer::updateHeroXp() {}
void CBattleMainLayer::updateHeroLevel() {}
void CBattleMainLayer::updateHeroVIP() {}
void CBattleMainLayer::updateHeroName() {}
void CBattleMainLayer::updateHeroCombatValue() {}

}  // namespace Tarnhold
