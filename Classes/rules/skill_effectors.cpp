// What the skill effectors do, and the numbers by which the data knows them.
#include "Classes/rules/skill_effectors.h"

#include <algorithm>

#include "Classes/att/rule_families.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {
namespace {

bool fights(const QXBattleUnit* unit) {
    return unit && unit->battleManager;
}

}  // namespace

bool SkillEffector_Recover::DoEffector(QXBattleUnit* caster, QXBattleUnit*, const SkillAttribute*,
                                       const stl::shared_ptr<BattleUnitsManager>&) const {
    const uint64_t maxLife = uint32_t(caster->GetBattleDataWithBuff(BattleDataExClassify::MaxLife));
    const auto share = uint64_t(float(maxLife * uint32_t(std::max<int32_t>(value.y, 0))) / 1000.0);
    const auto amount = uint32_t(uint32_t(value.x) + share);
    caster->AddLife(amount);
    caster->battlePresenter.ShowSingleDamage(int(amount), false, 0, false, 0);
    return true;
}

bool SkillEffector_BattleBuff::DoEffector(QXBattleUnit*, QXBattleUnit* struck, const SkillAttribute* skill,
                                          const stl::shared_ptr<BattleUnitsManager>&) const {
    return fights(struck) && skill;
}

void SkillEffector_BattleBuff::fields(XmlFields& x) {
    x("Buff", buff)("Secs", seconds)("T", target);
    if (x.reads) return;
    // These two are written even when they are 0.
    if (!buff) x.node.AddAttrib("Buff") = _Guid2StringA(buff);
    if (seconds == 0) x.node.AddAttrib("Secs") = "0";
}

bool SkillEffector_Buff::DoEffector(QXBattleUnit* caster, QXBattleUnit*, const SkillAttribute* skill,
                                    const stl::shared_ptr<BattleUnitsManager>&) const {
    return fights(caster) && skill;
}

bool SkillEffector_State::DoEffector(QXBattleUnit* caster, QXBattleUnit*, const SkillAttribute*,
                                     const stl::shared_ptr<BattleUnitsManager>&) const {
    const auto hero = leadUnit();
    return hero && hero.get() == caster && hero->heroStateSubject;
}

bool SkillEffector_Suicide::DoEffector(QXBattleUnit* caster, QXBattleUnit*, const SkillAttribute* skill,
                                       const stl::shared_ptr<BattleUnitsManager>&) const {
    if (!fights(caster) || !skill) return false;
    caster->SetDead();
    return true;
}

void registerSkillEffectors() {
    auto& factory = SkillEffector::Factory::GetInstance();
    factory.Register<SkillEffector_Recover>(0x971EEF1D53783E87, "治疗");
    factory.Register<SkillEffector_BattleBuff>(0x5B01196C5397FB3E, "战斗内BUFF");
}

}  // namespace Tarnhold
