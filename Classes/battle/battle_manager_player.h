// The controller of a unit whose actions are decided elsewhere: another player's, or a rival's.
#pragma once

#include "Classes/battle/battle_manager.h"

namespace Tarnhold {

class BattleManager_Player : public BattleManager {
public:
    static stl::shared_ptr<BattleManager_Player> make() {
        return stl::shared_ptr<BattleManager_Player>::make();
    }
};

}  // namespace Tarnhold
