// The controller of the boss whom all players fight together.
#pragma once

#include "Classes/battle/battle_manager.h"

namespace Tarnhold {

class BattleManager_WorldBoss : public BattleManager {
public:
    static stl::shared_ptr<BattleManager_WorldBoss> make() {
        return stl::shared_ptr<BattleManager_WorldBoss>::make();
    }
    void SkillAttack(const stl::shared_ptr<QXSkillUnit>& skill) override;
};

}  // namespace Tarnhold
