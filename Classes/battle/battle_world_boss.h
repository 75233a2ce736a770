// The fight of all players against one boss.
#pragma once

#include "Classes/battle/hero_battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"

namespace Tarnhold {

class BattleUnitsManager_WorldBoss : public BattleUnitsManager {
public:
    static stl::shared_ptr<BattleUnitsManager_WorldBoss> make() {
        return stl::shared_ptr<BattleUnitsManager_WorldBoss>::make();
    }
    BattleUnitsManager_WorldBoss() { kind = BattleKind::worldBoss; }
};

class HeroBattleManager_Boss : public HeroBattleManager {
public:
    static stl::shared_ptr<HeroBattleManager_Boss> make(QXHeroUnit* hero) {
        return stl::shared_ptr<HeroBattleManager_Boss>::make(hero);
    }
    using HeroBattleManager::HeroBattleManager;
};

}  // namespace Tarnhold
