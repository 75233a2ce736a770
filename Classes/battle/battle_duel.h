// A duel with another player, who steers his hero himself.
#pragma once

#include "Classes/battle/hero_battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"

namespace Tarnhold {

struct NetPacket_EnterPK_HeroRival;
struct NetPacket_IntIntInt;

class BattleUnitsManager_PK : public BattleUnitsManager {
public:
    static stl::shared_ptr<BattleUnitsManager_PK> make() {
        return stl::shared_ptr<BattleUnitsManager_PK>::make();
    }
    BattleUnitsManager_PK() { kind = BattleKind::duel; }
    bool InitBattle(SceneWithBattle* map, const BattleSceneAttribute* scene, unsigned instance) {
        return BattleUnitsManager::InitBattle(map, nullptr, scene, instance);
    }

    bool InitHeroRival(const NetPacket_EnterPK_HeroRival& message);  // as in the arena
    void SynPlayerPos(const NetPacket_IntIntInt& message);           // the rival walks there
    void LeaveBattle() override;
};

// Only the server ends it.
class HeroBattleManager_PK : public HeroBattleManager {
public:
    static stl::shared_ptr<HeroBattleManager_PK> make(QXHeroUnit* hero) {
        return stl::shared_ptr<HeroBattleManager_PK>::make(hero);
    }
    using HeroBattleManager::HeroBattleManager;
    void BattleComplete(bool /*over*/) override {}
    void BattleFailed(bool /*over*/) override {}
    bool BattleResultAward(int /*chest*/, int /*paid*/) override { return true; }
};

}  // namespace Tarnhold
