// Who fights on a battle's map, and who only lives there.
#include "Classes/map/scene_with_battle.h"

#include "Classes/battle/battle_manager.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

// The hero outlives his battles.
SceneWithBattle::~SceneWithBattle() {
    for (const auto& held : fighters_) {
        if (const auto unit = held.lock(); unit && unit->scene == this) unit->scene = nullptr;
    }
}

void SceneWithBattle::ShowFighter(const stl::shared_ptr<QXUnit>& unit, ActionShape& figure) {
    fighters_.push_back(unit);
    unit->scene = this;
    unit->SetActionShape(&figure);
    figure.SetShadow(this);
}

bool SceneWithBattle::updatesUnit(const QXUnit& unit) const {
    const auto* fighter = dynamic_cast<const QXBattleUnit*>(&unit);
    return !fighter || !fighter->battleManager || !fighter->battleManager->get_Battle();
}

}  // namespace Tarnhold
