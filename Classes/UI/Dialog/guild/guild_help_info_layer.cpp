#include "Classes/UI/Dialog/guild/guild_help_info_layer.h"

#include <numeric>

#include "Classes/UI/Controller/layout/control_parts.h"

namespace Tarnhold {

const CallbackTable<GuildHelpInfoLayer> GuildHelpInfoLayer::callbacks = {
    {"btnSure", &GuildHelpInfoLayer::btnSureHelp},
};

void GuildHelpInfoLayer::refresh(const NetPacket_GuildHelpInfo& helper) {
    using enum BattleDataExClassify;
    constexpr int kNameTag = 310101, kFirstStatTag = 310102, kTotalTag = 310109;
    constexpr BattleDataExClassify kStats[] = {PhysicDamage, PhysicDefence, MaxLife, MaxMana,
                                               MagicDamage,  MagicDefence,  Critical};
    shown_ = helper;
    setPartText(this, kNameTag, helper.name);
    int tag = kFirstStatTag;
    for (const BattleDataExClassify stat : kStats)
        setPartText(this, tag++, numberText(helper.stats[stat].x));
    // The guild's skills, the last, count among the passive ones.
    setPartText(this, kTotalTag,
                numberText(std::accumulate(helper.combat.begin(), helper.combat.end() - 1, 0u)));
}

}  // namespace Tarnhold
