#include "Classes/UI/Dialog/guild/guild_member_unit.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/common/UIDefine.h"
#include "Classes/unit/qx_guild.h"
#include "foundation/translate.h"

namespace Tarnhold {

void GuildMemberUnit::initData(const QXGuildMemberInfo& member) {
    name_ = member.name;
    const XString texts[] = {member.name,
                             translateFormat("%d级", member.level),
                             professionName(member.profession),
                             numberText(member.contribution),
                             guildPositionName(member.position()),
                             numberText(member.combat)};
    constexpr int kFirstTag = 100;
    constexpr engine::Rgb kAway{100, 100, 100};
    for (int i = 0; i < std::ssize(texts); ++i) {
        auto* label = find<CTTFLabel>(kFirstTag + i);
        if (!label) continue;
        label->setString(texts[i]);
        label->setColor(member.isOnline() ? label->getSavedColor() : kAway);
    }
}

}  // namespace Tarnhold
