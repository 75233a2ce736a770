// The waves of a battle scene, and the numbers by which the data knows their rules.
#include "Classes/rules/battle_area_effectors.h"

#include <algorithm>

#include "Classes/att/rule_families.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

void BattleHeroInAreaEffector_RefreshNextWave::OnTrigger(const stl::shared_ptr<BattleUnitsManager>&,
                                                         unsigned reached) const {
    if (reached == area) sendRequest(kAskForWave(int(area)));
}

void registerAreaEffectors() {
    auto& factory = BattleHeroInAreaEffector::Factory::GetInstance();
    factory.Register<BattleHeroInAreaEffector_RefreshNextWave>(0x66B2CE8253A1715A, "刷怪");
}

// ---- the ends of a scene

void FlashMonsterWave::fields(XmlFields& x) {
    MonsterFlashAtt::children(x("D", d)("C", c), flashes);
    if (x.reads) std::ranges::stable_sort(flashes, {}, &MonsterFlashAtt::mp);
}

void BattleEndEffector_RefreshNextWave::CollectExtraMonster(std::vector<_GUID>& monsters) const {
    for (const FlashMonsterWave& wave : waves) {
        for (const MonsterFlashAtt& flash : wave.flashes) {
            if (flash.monster) monsters.push_back(flash.monster);
        }
    }
}

REF<BattleEndEffector> BattleEndEffector_RefreshNextWave::Clone() const {
    REF copy(new BattleEndEffector_RefreshNextWave(*this));
    if (end) copy->end = end->Clone();
    return copy;
}

void BattleEndEffector_RefreshNextWave::fields(XmlFields& x) {
    x.children("Wave", waves);
    if (x.reads) child(x, "End", end);
}

void registerBattleEndEffectors() {
    auto& factory = BattleEndEffector::Factory::GetInstance();
    factory.Register<BattleEndEffector_ShowTransDoor>(0xC6100BEE52609CEA, "显示传送门");
    factory.Register<BattleEndEffector_RefreshNextWave>(0xB28DC01452609D3E, "刷怪");
    factory.Register<BattleEndEffector_EndResult>(0x1295DEF85260EEF2, "战斗结算");
}

}  // namespace Tarnhold
