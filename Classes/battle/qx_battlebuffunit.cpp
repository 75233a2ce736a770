// Which figures a buff changes.
#include "Classes/battle/qx_battlebuffunit.h"

#include <algorithm>

#include "Classes/att/buff_attribute.h"

namespace Tarnhold {

using enum BattleDataExClassify;

bool QXBattleBuffUnit::HasBuff(int classify) const {
    return record && std::ranges::count(record->parts, classify, &SingleBuffEffect::classify) > 0;
}

void QXBattleBuffUnit::ChangeBattleData(BattleData_Buff& sum) const {
    if (!record) return;
    for (const SingleBuffEffect& part : record->parts)
        ChangeSingleBuffData(part, sum);
}

void QXBattleBuffUnit::ChangeSingleBuffData(const SingleBuffEffect& effect, BattleData_Buff& sum) {
    const auto add = [&](BattleData::Stat& figure) {
        figure.x += effect.value.x;
        figure.y += effect.value.y;
    };
    const auto addTo = [&](auto... stats) { (add(sum.stats[stats]), ...); };
    const int number = effect.classify;
    switch (number) {
        case BuffEffect_Damage:
            return addTo(PhysicDamage, MagicDamage);
        case BuffEffect_Defence:
            return addTo(PhysicDefence, MagicDefence);
        case BuffEffect_HeroStats:
            return addTo(Strenth, Dexterity, Intelligence);
        case BuffEffect_SkillCooldown:
        case BuffEffect_ExtraAnger:
        case BuffEffect_SkillStiff:
            return add(sum.special[size_t(number - BattleData_Buff::kFirstSpecial)]);
        case BuffEffect_Invincible:
            sum.superMan = true;
            return;
        default:
            if (number >= int(MaxLife) && number <= int(Intelligence)) addTo(BattleDataExClassify(number));
    }
}

}  // namespace Tarnhold
