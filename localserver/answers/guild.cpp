// The hero joins a guild, of which two take him at once, or founds his own, to which many apply.
// Whether he has the rank for a request is left to the client.
#include "Classes/att/guild_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/player_name.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/message_ids.h"
#include "localserver/people.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kExpelled = messageId("GuildMemberBeExpeled"),
                   kPosition = messageId("GuildMemberPositionChanged"),
                   kSpendable = messageId("GuildMyConsumeContribution"), kGuildHelps = messageId("GuildHelp");

constexpr size_t kApplicants = NetPacket_SynchApplicantList::kMostApplicants;  // to a new guild
constexpr int kOpenGuilds = 2;  // the first ones take everybody at once

std::vector<Guild::Skill> firstSkills() {
    std::vector<Guild::Skill> skills;
    for (const GuildSkillAtt& row : guildTables().guildSkills) {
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

// Those that he has left and his own with what he knows of them, new ones as the last.
std::vector<Guild> allGuilds(const Hero& hero) {
    std::vector<Guild> guilds = strollersGuilds();
    for (Guild& guild : guilds)
        guild.skills = firstSkills();
    guilds.insert(guilds.begin(), townsmensGuild());
    std::vector<Guild> known = hero.society.leftGuilds;
    known.push_back(hero.society.guild);
    for (const Guild& guild : known) {
        if (Guild* listed = findByName(guilds, guild.name))
            *listed = guild;
        else if (guild)
            guilds.push_back(guild);
    }
    return guilds;
}

// By which they are listed.
uint32_t renownOf(size_t place) {
    return uint32_t(98'765 / (place + 2));
}

Guild& guildOf(Session& session) {
    return session.hero().society.guild;
}

uint32_t contributionOf(const Hero& hero) {
    auto member = findByName(hero.society.guild.members, hero.name);
    return member ? member->contribution : 0;
}

bool hasRoom(const Guild& guild) {
    const GuildLevelAtt* row = rowOrLast(guildTables().guildLevels, guild.level);
    return !row || std::ssize(guild.members) < row->maxMembers;
}

ApplicantListNetDefine describe(const Hero& hero, const XString& name) {
    const Person person = personCalled(hero, name);
    return {name, person.level, person.profession};
}

GuildMemberNetDefine describe(const Hero& hero, const Guild::Member& member) {
    const Person person = personCalled(hero, member.name);
    const bool isAway =
        !isSameName(member.name, hero.name) && !findTownsman(member.name) && person.level % 3 == 0;
    const auto flags = uint8_t(member.position << 1 | !isAway);
    return {member.name, person.level, person.profession, flags, member.contribution, person.combat};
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
    const std::vector<Guild> guilds = allGuilds(hero);
    info.rank = uint32_t(findByName(guilds, guild.name) - guilds.data() + 1);
    info.heroContribution = contributionOf(hero);
    info.savedContribution = guild.saving;
    info.clearTime = nextMidnight();
    for (const Guild::Skill& skill : guild.skills) {
        info.skills.push_back({skill.exp, skill.id});
    }
    return info;
}

void enter(Session& session, const Guild& guild, int position) {
    session.hero().society.applications.clear();
    eraseByName(session.hero().society.leftGuilds, guild.name);
    guildOf(session) = guild;
    guildOf(session).members.push_back({session.hero().name, position});
    session.send(NetPacket_Int(kGuildHelps, session.hero().society.helps));  // the client began to count anew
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

void writeGuild(Hero& hero, XmlFields& x) {
    const Guild& guild = hero.society.guild;
    uint32_t contribution = contributionOf(hero);
    x("Contribute", contribution)("ConsumeCon", contribution)("QiFuNum", hero.society.prayers);
    x("GuildHelpCount", hero.society.helps);
    x("Apply", hero.society.applications);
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
    const std::vector<Guild> guilds = allGuilds(session.hero());
    NetPacket_SynchGuildList page;
    page.total = uint32_t(guilds.size());
    page.start = std::min(uint32_t(request.value2), page.total);
    for (const Guild& guild : std::span(guilds).subspan(page.start)) {
        if (page.guilds.size() == page.kMostGuilds) break;
        const size_t place = page.start + page.guilds.size();
        page.guilds.push_back({guild.name, guild.master(), uint8_t(guild.level),
                               uint8_t(guild.members.size()), guild.closed, renownOf(place)});
    }
    for (size_t place = 0; place < 3; ++place)
        page.rankedNames += guilds[place].name + ";";
    session.send(page);
}

void answerFoundGuild(Session& session, const NetPacket_String& request) {
    if (guildOf(session)) return;
    const std::vector<Guild> others = allGuilds(session.hero());
    if (!isUsableName(request.text) || findByName(others, request.text))
        return session.refuse(Topic::other, "宗门名称不可用");
    if (!session.pay(Money_Gold, QXGuildSubject::kFoundingGold)) return;
    Guild guild = {.name = request.text, .skills = firstSkills()};
    for (const Townsman& townsman : kTownsmen) {
        guild.applicants.push_back(nameOf(townsman));
    }
    while (guild.applicants.size() < kApplicants)
        guild.applicants.push_back(nameOfStroller(unsigned(guild.applicants.size())));
    enter(session, guild, GuildPosition_Master);
    tellMasterWhoApplies(session);
}

// A guild that takes him at once sends its welcome together with the receipt.
void answerApplyToGuild(Session& session, const NetPacket_String& request) {
    if (guildOf(session)) return session.refuse(Topic::other, "你已经有宗门了");
    const std::vector<Guild> guilds = allGuilds(session.hero());
    const Guild* guild = findByName(guilds, request.text);
    if (!guild || guild->closed) return session.refuse(Topic::other, "没有这个宗门");
    if (!hasRoom(*guild)) return session.refuse(Topic::other, "不能再加入更多的成员了");
    session.send(request);
    const bool knowsHim = findByName(session.hero().society.leftGuilds, guild->name);
    if (knowsHim || guild - guilds.data() < kOpenGuilds) return enter(session, *guild, GuildPosition_Member);
    session.hero().society.applications.push_back(guild->name);
}

void answerWithdrawApplication(Session& session, const NetPacket_String& request) {
    if (eraseByName(session.hero().society.applications, request.text)) session.send(request);
}

void answerLeaveGuild(Session& session, const NetPacket_Null& request) {
    Guild& guild = guildOf(session);
    if (!guild) return;
    eraseByName(guild.members, session.hero().name);
    session.hero().society.leftGuilds.push_back(std::exchange(guild, {}));
    session.send(NetPacket_String(request.id, session.hero().name));
}

void answerDismissGuild(Session& session, const NetPacket_Null& request) {
    if (!std::exchange(guildOf(session), {})) return;
    session.send(NetPacket_Int(kSpendable, 0));
    session.send(request);
}

// ---- Members

// The others have prayed, too. What the guild has saved in the day becomes its own, and while it has room,
// somebody new turns up.
void beginGuildDay(Hero& hero) {
    constexpr unsigned kPrayer = 100, kMostSaved = 1000;
    Guild& guild = hero.society.guild;
    if (!guild) return;
    guild.exp += std::min(std::exchange(guild.saving, 0), kMostSaved);
    for (Guild::Member& member : guild.members) {
        if (isSameName(member.name, hero.name)) continue;
        member.contribution += kPrayer;
        guild.exp += kPrayer;
    }
    for (unsigned number = 0; hasRoom(guild) && number < kStrollers; ++number) {
        const XString name = nameOfStroller(number);
        if (findByName(guild.members, name) || findByName(guild.applicants, name)) continue;
        if (!isSameName(guild.master(), hero.name)) {
            guild.members.push_back({name});
        } else if (guild.applicants.size() < kApplicants) {
            guild.applicants.push_back(name);
        }
        return;
    }
}

void answerGuildMembers(Session& session, const NetPacket_Null&) {
    NetPacket_SynchGuildMemberList page;
    for (const Guild::Member& member : guildOf(session).members) {
        page.members.push_back(describe(session.hero(), member));
        if (page.members.size() < page.kMostMembers) continue;
        session.send(page);
        page.members.clear();
    }
    if (!page.members.empty()) session.send(page);
    session.send(NetPacket_SynchGuildMemberList());
}

void answerGuildApplicants(Session& session, const NetPacket_Null&) {
    NetPacket_SynchApplicantList page;
    for (const XString& name : guildOf(session).applicants) {
        page.applicants.push_back(describe(session.hero(), name));
    }
    session.send(page);
}

void tellMasterWhoApplies(Session& session) {
    const Guild& guild = guildOf(session);
    if (!guild.applicants.empty() && isSameName(guild.master(), session.hero().name))
        answerGuildApplicants(session, {});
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
