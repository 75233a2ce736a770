// The units of one battle, and its rules.
#pragma once

namespace Tarnhold {

class BattleUnitsManager {
public:
    virtual ~BattleUnitsManager() = default;

    virtual void LeaveBattle();  // asks the server; its answer ends the battle
};

}  // namespace Tarnhold
