// The stages of the story, and the tutorial, whose monsters wait until they are shown.
#pragma once

#include "Classes/battle/hero_battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"

namespace Tarnhold {

class BattleUnitsManager_Newbie : public BattleUnitsManager {
public:
    static stl::shared_ptr<BattleUnitsManager_Newbie> make() {
        return stl::shared_ptr<BattleUnitsManager_Newbie>::make();
    }
    BattleUnitsManager_Newbie() { kind = BattleKind::newbie; }
    void update(float dt) override;
};

class HeroBattleManager_Normal : public HeroBattleManager {
public:
    static stl::shared_ptr<HeroBattleManager_Normal> make(QXHeroUnit* hero) {
        return stl::shared_ptr<HeroBattleManager_Normal>::make(hero);
    }
    using HeroBattleManager::HeroBattleManager;
    void BattleComplete(bool over) override;
    void OnDead() override;
    void OnRevive() override;
};

}  // namespace Tarnhold
