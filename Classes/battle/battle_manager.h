// The controller of one unit in a battle. Monsters have this one.
#pragma once

#include "Classes/att/battle_data.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

// What the buffs on a unit add up to.
struct BattleData_Buff {
    static constexpr int kFirstSpecial = 53, kLastSpecial = 55;

    BattleData stats;
    std::array<BattleData::Stat, kLastSpecial - kFirstSpecial + 1> special;
    bool superMan = false;
};

class BattleManager {
public:
    static stl::shared_ptr<BattleManager> make() { return stl::shared_ptr<BattleManager>::make(); }
    virtual ~BattleManager() = default;

    virtual void update_Client(float dt);
    virtual void update_Sprite(float dt);  // its projectiles
    void ReInitAfterOwnerChanged();        // the unit has another record now

    bool finished = false;  // the unit's death has been shown: the battle drops it
    BattleData_Buff buffData;
};

}  // namespace Tarnhold
