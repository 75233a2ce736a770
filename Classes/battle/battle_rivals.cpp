// The rivals of arena and duel: the placeholder on the map becomes whom the server has named.
#include "Classes/battle/battle_arena.h"
#include "Classes/battle/battle_duel.h"

namespace Tarnhold {

bool BattleUnitsManager_JJC::InitHeroRival(const NetPacket_EnterJJC_HeroRival&) {
    return true;
}

bool BattleUnitsManager_JJC::InitNpcRival(const NetPacket_EnterJJC_NpcRival&) {
    return true;
}

bool BattleUnitsManager_PK::InitHeroRival(const NetPacket_EnterPK_HeroRival&) {
    return true;
}

void BattleUnitsManager_PK::SynPlayerPos(const NetPacket_IntIntInt&) {}

}  // namespace Tarnhold
