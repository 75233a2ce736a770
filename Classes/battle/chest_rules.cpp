// The rules by kind of stage: a VIP opens more chests, at prices that rise.
#include "Classes/battle/chest_rules.h"

#include <algorithm>

#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/vip_tables.h"

namespace Tarnhold {

PaidChests paidChestsOf(const BattleStageDLevelAttribute& level, int vipLevel, unsigned opened) {
    struct Rule {
        int type;
        int VipCapability::*easy, VipCapability::*hard;
        int easyCosts, hardCosts;
    };
    using Vip = VipCapability;
    static constexpr Rule kRules[] = {
        {2, &Vip::boxesType2, &Vip::boxesType2, 0, 0},     {3, &Vip::boxesType3, &Vip::boxesType3Hard, 1, 4},
        {4, &Vip::boxesType4, &Vip::boxesType4Hard, 2, 5}, {5, &Vip::boxesType5, &Vip::boxesType5, 3, 3},
        {6, &Vip::boxesType6, &Vip::boxesType6, 6, 6},
    };
    int more = 0, percent = 100;
    const auto* rule = std::ranges::find(kRules, level.type, &Rule::type);
    if (level.canAddTimes && rule != std::end(kRules)) {
        const bool easy = level.difficulty == 1;
        if (const auto* vip = rowOrLast(vipTables().vipLevels, vipLevel))
            more = std::max(vip->*(easy ? rule->easy : rule->hard), 0);
        const auto* costs = rowOrLast(battleTables().openBoxCosts, easy ? rule->easyCosts : rule->hardCosts);
        if (costs && opened < costs->percent.size()) percent = costs->percent[opened];
    }
    const auto share = [&](unsigned price) { return int(float(price) * (float(percent) / 100)); };
    return {more, share(level.costGold), share(level.costCoin)};
}

unsigned moreFreeChests(const BattleStageDLevelAttribute& level, int heroLevel) {
    return level.canAddTimes && heroLevel >= int(level.freeAddCondition) ? level.freeAddTimes : 0;
}

}  // namespace Tarnhold
