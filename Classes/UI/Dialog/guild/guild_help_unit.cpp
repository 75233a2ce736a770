#include "Classes/UI/Dialog/guild/guild_help_unit.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/unit/qx_guild.h"

namespace Tarnhold {

const CallbackTable<GuildHelpUnit> GuildHelpUnit::callbacks = {
    {"btnClick", &GuildHelpUnit::btnClick},
};

void GuildHelpUnit::refresh(const QXGuildMemberInfo& member) {
    enum Tag { kNameTag = 1, kLevelTag = 2, kProfessionTag = 3, kCombatTag = 4 };
    name_ = member.name;
    const int profession = member.profession & 15;
    setPartText(this, kNameTag, member.name);
    setPartText(this, kLevelTag, numberText(member.level));
    setPartText(this, kProfessionTag, profession < kProfessionCount ? professionName(profession) : "");
    setPartText(this, kCombatTag, numberText(member.combat));
}

void GuildHelpUnit::btnClick(engine::Object*) {
    clickEvent(XString(name_));
}

}  // namespace Tarnhold
