// The controller of the lead hero: what only the player's own figure does in a battle.
#pragma once

#include "Classes/battle/battle_manager.h"

namespace Tarnhold {

class QXHeroUnit;

// Each kind of battle has its own.
class HeroBattleManager : public BattleManager {
public:
    static stl::shared_ptr<HeroBattleManager> make(QXHeroUnit* hero) {
        return stl::shared_ptr<HeroBattleManager>::make(hero);
    }
    explicit HeroBattleManager(QXHeroUnit* hero) : hero_(hero) {}

protected:
    QXHeroUnit* hero_;
};

}  // namespace Tarnhold
