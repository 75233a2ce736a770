#include "Classes/UI/Dialog/guild/guild_member_edit.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/guild/guild_page.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kNameTag = 1000,
    kLevelTag = 1001,
    kProfessionTag = 1002,
    kContributionTag = 1003,
    kPositionTag = 1004,
    kMasterTag = 2000,
    kElderTag = 2001,
    kDemoteTag = 2002,
    kExpelTag = 2003,
};

int ownPosition() {
    const auto hero = leadHero();
    const int position = hero && hero->guildSubject && hero->guildSubject->HasGuild()
                             ? hero->guildSubject->guild->GetGuildPosition(hero->get_ShowName())
                             : GuildPosition_None;
    return position == GuildPosition_None ? GuildPosition_Member : position;
}

}  // namespace

const CallbackTable<GuildMemberEdit> GuildMemberEdit::callbacks = {
    {"btnMaster", &GuildMemberEdit::btnMaster},
    {"btnViceMaster", &GuildMemberEdit::btnViceMaster},
    {"btnNewbie", &GuildMemberEdit::btnNewbie},
    {"btnKickout", &GuildMemberEdit::btnKickout},
};

void GuildMemberEdit::initData(const QXGuildMemberInfo& member) {
    name_ = member.name;
    setPartText(this, kNameTag, member.name);
    setPartText(this, kLevelTag, translateFormat("%d级", member.level));
    setPartText(this, kProfessionTag, professionName(member.profession));
    setPartText(this, kContributionTag, numberText(member.contribution));
    setPartText(this, kPositionTag, guildPositionName(member.position()));

    // The lower number is the higher rank.
    const int own = ownPosition(), his = member.position();
    enablePart(this, kMasterTag, own == GuildPosition_Master && his != GuildPosition_Master);
    enablePart(this, kElderTag, own == GuildPosition_Master && his > GuildPosition_Elder);
    enablePart(this, kDemoteTag, own < his && his < GuildPosition_Member);
    enablePart(this, kExpelTag, own < his && own < GuildPosition_Member);
}

void GuildMemberEdit::btnMaster(engine::Object*) {
    askForGuild(translateFormat("确定要将宗主的位置让位给【%s】么？", name_.c_str()),
                [name = name_](QXGuildSubject& membership) { membership.Abdicate(name); });
}

void GuildMemberEdit::btnViceMaster(engine::Object*) {
    askForGuild(
        translateFormat("确定要将【%s】升至长老职位么？\n长老将与宗主拥有相同的操作权限", name_.c_str()),
        [name = name_](QXGuildSubject& membership) { membership.ChangePosition(name, GuildPosition_Elder); });
}

void GuildMemberEdit::btnNewbie(engine::Object*) {
    if (const auto membership = leadSubject(&HeroParts::guildSubject))
        membership->ChangePosition(name_, GuildPosition_Member);
}

void GuildMemberEdit::btnKickout(engine::Object*) {
    askForGuild(translateFormat("确定要开除【%s】么？", name_.c_str()),
                [name = name_](QXGuildSubject& membership) { membership.ExpelMember(name, false); });
}

}  // namespace Tarnhold
