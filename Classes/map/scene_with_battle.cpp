// Who lives on a battle's map without fighting there.
#include "Classes/map/scene_with_battle.h"

#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

bool SceneWithBattle::updatesUnit(const QXUnit& unit) const {
    const auto* fighter = dynamic_cast<const QXBattleUnit*>(&unit);
    return !fighter || !fighter->battleManager || !fighter->battleManager->get_Battle();
}

}  // namespace Tarnhold
