// What is special about the battles of the story.
#include "Classes/battle/battle_stage.h"

#include "Classes/battle/battle_screens.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

// Beaten monsters stay, and no area calls others: the tutorial shows the monsters when it is time.
void BattleUnitsManager_Newbie::update(float dt) {
    for (int side : {kMonsters, kPlayers}) {
        for (const auto& unit : Party(getBattleRoleMap(side))) {
            if (side == kPlayers || unit->isVisible()) unit->updateBattle(dt);
        }
    }
}

// Whom the AI plays goes on to the next scene by himself; who lies dead, once he has risen.
void HeroBattleManager_Normal::BattleComplete(bool over) {
    const auto battle = get_Battle();
    if (over || !battle) return HeroBattleManager::BattleComplete(over);
    if (!autoFight || hero_->IsDead() || !battle->get_DoorOpenOrClose()) return;
    engine::Point door;
    if (battle->BeCloseToDoor(hero_->get_Location(), door)) {
        walkThroughDoor(door);
    } else {
        AddGoToNextAreaAI(door);
    }
}

void HeroBattleManager_Normal::OnDead() {
    HeroBattleManager::OnDead();
    screens<BattleHudScreens>().OnHeroDead(kRevivePanel);
}

void HeroBattleManager_Normal::OnRevive() {
    HeroBattleManager::OnRevive();
    screens<BattleHudScreens>().OnRevie();
}

}  // namespace Tarnhold
