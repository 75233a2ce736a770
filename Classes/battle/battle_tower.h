// A floor of the tower.
#pragma once

#include "Classes/battle/hero_battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"

namespace Tarnhold {

class BattleUnitsManager_TimePrision : public BattleUnitsManager {
public:
    static stl::shared_ptr<BattleUnitsManager_TimePrision> make() {
        return stl::shared_ptr<BattleUnitsManager_TimePrision>::make();
    }
    BattleUnitsManager_TimePrision() { kind = BattleKind::timePrison; }

    unsigned floor = 0;
};

class HeroBattleManager_TimePrision : public HeroBattleManager {
public:
    static stl::shared_ptr<HeroBattleManager_TimePrision> make(QXHeroUnit* hero) {
        return stl::shared_ptr<HeroBattleManager_TimePrision>::make(hero);
    }
    using HeroBattleManager::HeroBattleManager;
    void BattleComplete(bool over) override;
    void OnDead() override;
    void OnRevive() override;
    bool BattleResultAward(int chest, int price) override;
};

}  // namespace Tarnhold
