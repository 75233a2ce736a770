#include "Classes/UI/Dialog/guild/guild_list_unit.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/guild_tables.h"
#include "Classes/common/player_name.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kPlaceTag = 100,
    kNameTag = 101,
    kLevelTag = 102,
    kSecondNameTag = 103,
    kMembersTag = 104,
    kApplyTag = 105,
    kNumberTag = 106,
    kRankTag = 107,
};

}  // namespace

const CallbackTable<GuildListUnit> GuildListUnit::callbacks = {
    {"btnApply", &GuildListUnit::btnApply},
};

void GuildListUnit::initData(int place, const GuildListNetDefine& guild, const QXGuildSubject& hero) {
    name_ = guild.name;
    const auto* level = rowOrLast(guildTables().guildLevels, guild.level);
    setPartText(this, kPlaceTag, numberText(place + 1));
    setPartText(this, kNameTag, guild.name);
    setPartText(this, kLevelTag, translateFormat("%d级", guild.level));
    setPartText(this, kSecondNameTag, guild.secondName);
    setPartText(this, kMembersTag,
                numberText(guild.memberCount) + "/" + numberText(level ? level->maxMembers : 0));
    setPartText(this, kNumberTag, numberText(guild.shownNumber));
    constexpr uint8_t kTakesNobody = 1;
    setApplyBtnEnableState(!hero.HasGuild() && !(guild.flags & kTakesNobody), hero.HasApplyGuild(guild.name));
    setHundredWalkRankShow(hero);
}

void GuildListUnit::setApplyBtnEnableState(bool canApply, bool applied) {
    setPartText(this, kApplyTag, translate(applied ? "取消申请" : canApply ? "申 请" : "不可申请"));
    enablePart(this, kApplyTag, applied || canApply);
}

// The server names the best guilds. The first few have a badge.
void GuildListUnit::setHundredWalkRankShow(const QXGuildSubject& hero) {
    const XString* ranked = findByName(hero.rankedGuildNames, name_);
    const XString& badge = uiXml().TopListImgPath[ranked ? ranked - hero.rankedGuildNames.data() : -1];
    showPart(this, kRankTag, !badge.IsEmpty());
    if (!badge.IsEmpty()) changePartPicture(this, kRankTag, badge);
}

void GuildListUnit::btnApply(engine::Object*) {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (!membership) return;
    membership->HasApplyGuild(name_) ? membership->CancelApply(name_, false)
                                     : membership->ApplyGuild(name_, false);
}

}  // namespace Tarnhold
