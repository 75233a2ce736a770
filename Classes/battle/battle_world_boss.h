// The fight of all players against one boss.
#pragma once

#include "Classes/battle/hero_battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"

namespace Tarnhold {

class BattleUnitsManager_WorldBoss : public BattleUnitsManager {
public:
    static stl::shared_ptr<BattleUnitsManager_WorldBoss> make() {
        return stl::shared_ptr<BattleUnitsManager_WorldBoss>::make();
    }
    BattleUnitsManager_WorldBoss() { kind = BattleKind::worldBoss; }
    void OnEnterScene() override;
    void LeaveBattle() override;
};

// The hero's bar of buffs tells how many of the boss's blows he need not fear.
void countShells(QXBattleUnit& hero, unsigned count);

// Who dies stays until he is revived.
class HeroBattleManager_Boss : public HeroBattleManager {
public:
    static stl::shared_ptr<HeroBattleManager_Boss> make(QXHeroUnit* hero) {
        return stl::shared_ptr<HeroBattleManager_Boss>::make(hero);
    }
    using HeroBattleManager::HeroBattleManager;

    bool TestBeAtkBySkill(const SkillAttribute* skill) const override;
    void OnDead() override;
    int GetReviveGold() const override { return 5; }
    void Revive() override;
    void OnRevive() override;
    void OnUseRegain(int /*life*/, int /*mana*/) override {}
    bool BattleResultAward(int /*chest*/, int /*paid*/) override { return false; }

protected:
    int GetGhostSecs() const override { return QXBattleStateUnit::kForEver; }
    bool strikesEverywhere() const override { return true; }  // there is but one enemy, and he is huge
};

}  // namespace Tarnhold
