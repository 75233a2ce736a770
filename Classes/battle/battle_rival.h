// The rival of an arena fight or a duel: the placeholder on the map becomes whom the server has named.
#pragma once

#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/unit/qx_battlenpc.h"

namespace Tarnhold {

// The first on the monsters' side; empty when that is no such unit.
stl::shared_ptr<QXBattleNpc> findRival(const BattleUnitsManager& battle);

// Another player's hero. His skills come in threes: key, skill, attached skill. A life of 0 stands for all of
// it. False for an unknown profession.
bool becomeHero(QXBattleNpc& rival, unsigned profession, const XString& name, const BattleData& stats,
                const std::vector<uint32_t>& skills, unsigned life);

}  // namespace Tarnhold
