// What happens when the hero reaches an area of a battle scene, and what could when the scene ends.
#pragma once

#include "Classes/att/battle_area_effector.h"
#include "Classes/att/battle_stage_attribute.h"

namespace Tarnhold {

// Asks the server for the area's monsters.
class BattleHeroInAreaEffector_RefreshNextWave
    : public Cloneable<BattleHeroInAreaEffector_RefreshNextWave, BattleHeroInAreaEffector> {
public:
    std::vector<MonsterFlashAtt> flashes;

    void OnTrigger(const stl::shared_ptr<BattleUnitsManager>&, unsigned reached) const override;
    void fields(XmlFields& x) override { MonsterFlashAtt::children(x("Area", area), flashes); }
};

// ---- The ends of a scene. The server sees to those, so the game leaves them unregistered.

void registerBattleEndEffectors();

class BattleEndEffector_ShowTransDoor : public Cloneable<BattleEndEffector_ShowTransDoor, BattleEndEffector> {
public:
    void fields(XmlFields&) override {}
};

class BattleEndEffector_EndResult : public Cloneable<BattleEndEffector_EndResult, BattleEndEffector> {
public:
    void fields(XmlFields&) override {}
};

struct FlashMonsterWave {
    uint32_t d = 0, c = 0;
    // Those without `mp` by falling `p`, then the others by rising `mp`.
    std::vector<MonsterFlashAtt> flashes;

    void fields(XmlFields& x);
};

class BattleEndEffector_RefreshNextWave : public BattleEndEffector {
public:
    std::vector<FlashMonsterWave> waves;
    REF<BattleEndEffector> end;  // after the last wave; may be null

    void CollectExtraMonster(std::vector<_GUID>& monsters) const override;
    REF<BattleEndEffector> Clone() const override;
    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
