// The hero joins the townsmen's guild, which takes him at once, or founds his own, to which they all apply.
// Whether he has the rank for a request is left to the client.
#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/qx_subject_guild.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

enum : uint16_t {
    kExpelled = 165,
    kPosition = 181,
};

std::vector<Guild::Skill> firstSkills() {
    std::vector<Guild::Skill> skills;
    for (const GuildSkillAtt& row : theAtt.global().guildSkills) {
        skills.push_back({uint32_t(row.skill)});
    }
    return skills;
}

Guild townsmensGuild() {
    return {.name = translate("听雨楼"),
            .announcement = translate("每日记得祈福。"),
            .level = 2,
            .exp = 3990,
            .members = {{nameOf(kTownsmen[0]), GuildPosition_Master, 900},
                        {nameOf(kTownsmen[1]), GuildPosition_Elder, 400},
                        {nameOf(kTownsmen[2]), GuildPosition_Member, 30}},
            .skills = firstSkills()};
}

Guild& guildOf(Session& session) {
    return session.hero().society.guild;
}

uint32_t contributionOf(const Hero& hero) {
    auto member = findByName(hero.society.guild.members, hero.name);
    return member ? member->contribution : 0;
}

ApplicantListNetDefine describe(const Hero& hero, const XString& name) {
    if (const Townsman* townsman = findTownsman(name)) return {name, townsman->level, townsman->profession};
    return {name, uint16_t(hero.level), uint8_t(hero.profession)};
}

GuildMemberNetDefine describe(const Hero& hero, const Guild::Member& member) {
    const auto [name, level, profession] = describe(hero, member.name);
    const auto flags = uint8_t(member.position << 1 | QXGuildMemberInfo::kOnline);
    return {name, level, profession, flags, member.contribution, combatOfLevel(level)};
}

NetPacket_SynchGuildInfo infoOf(const Hero& hero) {
    const Guild& guild = hero.society.guild;
    NetPacket_SynchGuildInfo info;
    info.name = guild.name;
    info.master = guild.master();
    info.announcement = guild.announcement;
    info.level = uint8_t(guild.level);
    info.experience = guild.exp;
    info.memberCount = uint8_t(guild.members.size());
    info.rank = 1;
    info.heroContribution = contributionOf(hero);
    info.savedContribution = guild.saving;
    info.clearTime = nextMidnight();
    for (const Guild::Skill& skill : guild.skills) {
        info.skills.push_back({skill.exp, skill.id});
    }
    return info;
}

void enter(Session& session, const Guild& guild, int position) {
    guildOf(session) = guild;
    guildOf(session).members.push_back({session.hero().name, position});
    session.send(infoOf(session.hero()));
}

void setPosition(Session& session, const XString& name, int position) {
    auto member = findByName(guildOf(session).members, name);
    if (!member) return;
    member->position = position;
    session.send(NetPacket_IntString(kPosition, position, name));
}

}  // namespace

XString Guild::master() const {
    auto found = std::ranges::find(members, int(GuildPosition_Master), &Member::position);
    return found == members.end() ? XString() : found->name;
}

void Guild::Member::fields(XmlFields& x) {
    x("Name", name)("Position", position)("Contribution", contribution);
}

void Guild::Skill::fields(XmlFields& x) {
    x("Id", id)("Exp", exp);
}

void Guild::fields(XmlFields& x) {
    x("Name", name)("Announcement", announcement)("Level", level)("Exp", exp)("Saving", saving);
    x("Closed", closed)("NotifiedLevel", notifiedLevel)("Applicants", applicants);
    x.children("member", members).children("skill", skills);
}

int& Society::prayersToday() {
    const int day = dayNow();
    if (std::exchange(prayerDay, day) != day) prayers = 0;
    return prayers;
}

void writeGuild(Hero& hero, XmlFields& x) {
    const Guild& guild = hero.society.guild;
    uint32_t contribution = contributionOf(hero);
    x("Contribute", contribution)("ConsumeCon", contribution)("QiFuNum", hero.society.prayersToday());
    x("GuildHelpCount", hero.society.helps);
    if (!guild) return;
    QXGuild model;
    model.initByNetPacket(infoOf(hero));
    model.flag = guild.closed;
    model.notifiedLevel = unsigned(guild.notifiedLevel);
    for (QXGuild::SkillInfo& skill : model.skills) {
        if (skill.record) skill.guid = skill.record->Guid;  // here it names the present level
    }
    model.SerializeXml(*x.node.AddNode("guild"), 0);
}

// ---- Coming and going

void answerGuildList(Session& session, const NetPacket_IntInt& request) {
    std::vector<Guild> guilds = {townsmensGuild()};
    if (const Guild& own = guildOf(session)) guilds.insert(guilds.begin(), own);
    if (guilds.size() > 1 && guilds[0].name == guilds[1].name) guilds.pop_back();

    NetPacket_SynchGuildList page;
    page.total = uint32_t(guilds.size());
    page.start = request.value2 == 0 ? 0 : page.total;
    for (const Guild& guild : std::span(guilds).subspan(page.start)) {
        page.guilds.push_back({guild.name, guild.master(), uint8_t(guild.level),
                               uint8_t(guild.members.size()), guild.closed,
                               uint32_t(page.guilds.size() + 1)});
        page.rankedNames += guild.name + ";";
    }
    session.send(page);
}

void answerFoundGuild(Session& session, const NetPacket_String& request) {
    if (guildOf(session)) return;
    if (!isUsableName(request.text) || request.text == townsmensGuild().name)
        return session.refuse(Topic::other, "宗门名称不可用");
    if (!session.pay(Money_Gold, QXGuildSubject::kFoundingGold)) return;
    Guild guild = {.name = request.text, .skills = firstSkills()};
    for (const Townsman& townsman : kTownsmen) {
        guild.applicants.push_back(nameOf(townsman));
    }
    enter(session, guild, GuildPosition_Master);
}

void answerApplyToGuild(Session& session, const NetPacket_String& request) {
    if (guildOf(session)) return session.refuse(Topic::other, "你已经有宗门了");
    if (request.text != townsmensGuild().name) return session.refuse(Topic::other, "没有这个宗门");
    // The application is not confirmed: it never waits, and its toast would swallow the welcome.
    enter(session, townsmensGuild(), GuildPosition_Member);
}

void answerLeaveGuild(Session& session, const NetPacket_Null& request) {
    if (std::exchange(guildOf(session), {})) session.send(NetPacket_String(request.id, session.hero().name));
}

void answerDismissGuild(Session& session, const NetPacket_Null& request) {
    if (std::exchange(guildOf(session), {})) session.send(request);
}

// ---- Members

void answerGuildMembers(Session& session, const NetPacket_Null&) {
    NetPacket_SynchGuildMemberList page;
    for (const Guild::Member& member : guildOf(session).members) {
        page.members.push_back(describe(session.hero(), member));
    }
    session.send(page);
    session.send(NetPacket_SynchGuildMemberList());
}

void answerGuildApplicants(Session& session, const NetPacket_Null&) {
    NetPacket_SynchApplicantList page;
    for (const XString& name : guildOf(session).applicants) {
        page.applicants.push_back(describe(session.hero(), name));
    }
    session.send(page);
}

void answerAgreeApplicant(Session& session, const NetPacket_String& request) {
    Guild& guild = guildOf(session);
    if (!eraseByName(guild.applicants, request.text)) return;
    guild.members.push_back({request.text});
    NetPacket_SynchMember joined;
    static_cast<GuildMemberNetDefine&>(joined) = describe(session.hero(), guild.members.back());
    session.send(joined);
}

void answerDenyApplicant(Session& session, const NetPacket_String& request) {
    if (eraseByName(guildOf(session).applicants, request.text)) session.send(request);
}

void answerExpelMember(Session& session, const NetPacket_String& request) {
    if (!eraseByName(guildOf(session).members, request.text)) return;
    if (isSameName(request.text, session.hero().name)) guildOf(session) = {};
    session.send(NetPacket_String(kExpelled, request.text));
}

void answerGuildPosition(Session& session, const NetPacket_IntString& request) {
    setPosition(session, request.text, request.value);
}

void answerAbdicate(Session& session, const NetPacket_String& request) {
    if (!findByName(guildOf(session).members, request.text) || isSameName(request.text, session.hero().name))
        return;
    setPosition(session, request.text, GuildPosition_Master);
    setPosition(session, session.hero().name, GuildPosition_Member);
}

void answerAnnouncement(Session& session, const NetPacket_String& request) {
    guildOf(session).announcement = request.text;
    session.send(request);
}

void answerCloseGuild(Session& session, const NetPacket_Int& request) {
    guildOf(session).closed = request.value == 1;
    session.send(request);
}

void answerGuildLevelSeen(Session& session, const NetPacket_Int& request) {
    guildOf(session).notifiedLevel = request.value;
}

}  // namespace localserver
