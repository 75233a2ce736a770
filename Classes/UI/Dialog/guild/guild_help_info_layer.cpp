#include "Classes/UI/Dialog/guild/guild_help_info_layer.h"

#include <numeric>

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/requests/guild.h"
#include "Classes/netpkt/send_request.h"

namespace Tarnhold {

const CallbackTable<GuildHelpInfoLayer> GuildHelpInfoLayer::callbacks = {
    {"btnSure", &GuildHelpInfoLayer::btnSureHelp},
};

void GuildHelpInfoLayer::ask(const XString& name) {
    constexpr int kFiguresTag = 310110;
    asked_ = name;
    show({});
    sendUntilAnswered(kAskForHelpersFigures(name));
    WaitingNote::awaitAnswers(*this, find(kFiguresTag));
}

// On a slow line those of another one may still come.
void GuildHelpInfoLayer::refresh(const NetPacket_GuildHelpInfo& helper) {
    if (!isSameName(helper.name, asked_)) return;
    asked_ = {};
    show(helper);
}

void GuildHelpInfoLayer::show(const NetPacket_GuildHelpInfo& helper) {
    using enum BattleDataExClassify;
    constexpr int kNameTag = 310101, kFirstStatTag = 310102, kTotalTag = 310109, kCallTag = 310111;
    constexpr BattleDataExClassify kStats[] = {PhysicDamage, PhysicDefence, MaxLife, MaxMana,
                                               MagicDamage,  MagicDefence,  Critical};
    shown_ = helper;
    setPartText(this, kNameTag, helper.name);
    int tag = kFirstStatTag;
    for (const BattleDataExClassify stat : kStats)
        setPartText(this, tag++, isWaiting() ? XString() : numberText(helper.stats[stat].x));
    // The guild's skills, the last, count among the passive ones.
    const unsigned total = std::accumulate(helper.combat.begin(), helper.combat.end() - 1, 0u);
    setPartText(this, kTotalTag, isWaiting() ? XString() : numberText(total));
    enablePart(this, kCallTag, !isWaiting());
}

}  // namespace Tarnhold
