// What is special about the tower: its floors follow each other only when the player says so.
#include "Classes/battle/battle_tower.h"

#include "Classes/battle/battle_screens.h"

namespace Tarnhold {

void HeroBattleManager_TimePrision::BattleComplete(bool) {
    endAutoFight();
}

void HeroBattleManager_TimePrision::OnDead() {
    constexpr int kPanel = 3000;  // ms
    HeroBattleManager::OnDead();
    screens<BattleHudScreens>().OnHeroTimePrisonDead(kPanel);
}

void HeroBattleManager_TimePrision::OnRevive() {
    HeroBattleManager::OnRevive();
    screens<BattleHudScreens>().OnRevie();
}

bool HeroBattleManager_TimePrision::BattleResultAward(int chest, int price) {
    return testPay(std::max(price, 0), 0) && openOneOfEach(chest, price);
}

}  // namespace Tarnhold
