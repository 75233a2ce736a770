// The reckoning of a hit. Its rates stand in the global data.
#include "Classes/battle/damage.h"

#include <mutex>

#include "Classes/att/battle_tables.h"
#include "Classes/att/skill_attribute.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

const JJCHeatRate& hitRates() {
    static constexpr JJCHeatRate kUsual{.leastShare = 0.1f, .leastDamage = 0, .duelShare = 1};
    const auto& rates = battleTables().JJCHitList;
    if (!rates.empty()) return rates[0];
    static std::once_flag told;
    std::call_once(told, [] { logLine("JJCHitList is empty"); });
    return kUsual;
}

}  // namespace

int damageOfHit(const SkillAttribute& skill, int attackFigure, int defence, bool pvp) {
    if (skill.classify == SkillClassify_Famous) return std::max(skill.damage, 1);
    const int64_t attack = int64_t(attackFigure) + std::max(skill.damage, 0);
    const JJCHeatRate& rates = hitRates();
    const auto share = float(attack) * rates.leastShare;
    int64_t damage = 0;
    if (attack > 0 && pvp) {
        damage =
            defence <= 0
                ? int64_t(share)
                : int64_t(std::max(rates.leastDamage + share, float(attack - defence) * rates.duelShare));
    } else if (attack > 0) {
        damage = defence <= 0 ? attack : std::max(int64_t(rates.leastDamage + share), attack - defence);
    }
    if (skill.damageMultiplier > 0) damage = damage * skill.damageMultiplier / 1000;
    return int(std::clamp<int64_t>(damage, 1, INT32_MAX));
}

int criticalChance(int critical) {
    const int64_t figure = std::max(critical, 0);
    return int((figure * 1000 + 300000) / (figure + 6000));
}

}  // namespace Tarnhold
