// A fight in the arena against a monster, or another hero whom the AI plays.
#pragma once

#include "Classes/battle/hero_battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"

namespace Tarnhold {

struct NetPacket_EnterJJC_HeroRival;
struct NetPacket_EnterJJC_NpcRival;

class BattleUnitsManager_JJC : public BattleUnitsManager {
public:
    static stl::shared_ptr<BattleUnitsManager_JJC> make() {
        return stl::shared_ptr<BattleUnitsManager_JJC>::make();
    }
    BattleUnitsManager_JJC() { kind = BattleKind::arena; }
    bool InitBattle(SceneWithBattle* map, const BattleSceneAttribute* scene, unsigned instance) {
        return BattleUnitsManager::InitBattle(map, nullptr, scene, instance);
    }

    // The rival stands on the map by now; these give him his name, his stats and his skills. False when they
    // can't.
    bool InitHeroRival(const NetPacket_EnterJJC_HeroRival& message);
    bool InitNpcRival(const NetPacket_EnterJJC_NpcRival& message);

    void LeaveBattle() override;
};

class HeroBattleManager_JJC : public HeroBattleManager {
public:
    static stl::shared_ptr<HeroBattleManager_JJC> make(QXHeroUnit* hero) {
        return stl::shared_ptr<HeroBattleManager_JJC>::make(hero);
    }
    using HeroBattleManager::HeroBattleManager;
    void BattleComplete(bool over) override;
    bool BattleResultAward(int chest, int price) override;

    static unsigned GetAwardCustomCoin(unsigned rank);  // the gold that a chest costs him
};

}  // namespace Tarnhold
