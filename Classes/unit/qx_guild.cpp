// The guild's figures and its lists of members and applicants, as the server tells them.
#include "Classes/unit/qx_guild.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/player_name.h"
#include "foundation/translate.h"

namespace Tarnhold {

const char* guildPositionName(int position) {
    static constexpr const char* kNames[] = {"无", "宗主", "长老", "门众"};
    return translate(position > GuildPosition_None && position <= GuildPosition_Member ? kNames[position]
                                                                                       : "无");
}

bool GuildMemberOrder(const QXGuildMemberInfo& one, const QXGuildMemberInfo& other) {
    if (one.contribution != other.contribution) return one.contribution > other.contribution;
    if (one.isOnline() != other.isOnline()) return one.isOnline();
    return one.name < other.name;
}

void QXGuild::initByNetPacket(const NetPacket_SynchGuildInfo& packet) {
    name = packet.name;
    master = packet.master;
    announcement = packet.announcement;
    level = packet.level;
    exp = packet.experience;
    memberCount = packet.memberCount;
    rank = packet.rank;
    saving = packet.savedContribution;
    clearTime = packet.clearTime;
    skills.clear();
    for (const auto& skill : packet.skills) {
        const SkillAttribute* record = theAtt.table<SkillAttribute>().find(skill.skillId);
        skills.push_back({record ? record->firstLevel : _GUID(), skill.experience, record});
    }
    RefreshSkill();
}

int QXGuild::SerializeXml(XmlNode& node, int read) {
    XmlFields x(node, read);
    x("Name", name)("Master", master)("Announce", announcement)("Lev", level)("Exp", exp);
    x("Count", memberCount)("Rank", rank)("Flag", flag)("Saving", saving);
    x("NotifyGuildLevel", notifiedLevel)("ClearTime", clearTime);

    auto skillFields = [](XmlFields element, SkillInfo& skill) {
        element("Skill", skill.guid)("nCur", skill.exp);
    };
    if (!read) {
        for (SkillInfo& skill : skills) {
            skillFields({*node.AddNode("GuildSkill"), false}, skill);
        }
        return 1;
    }
    hasAllMembers_ = false;
    skills.clear();
    x.readEach("GuildSkill", [&](XmlFields& element) {
        SkillInfo skill;
        skillFields(element, skill);
        skill.record = theAtt.table<SkillAttribute>().find(skill.guid);
        if (skill.guid) skills.push_back(skill);  // also an unknown one: the server names them by place
    });
    RefreshSkill();
    return 1;
}

// ---- Look-ups

const QXGuildMemberInfo* QXGuild::findMember(const XString& member) const {
    return member.IsEmpty() ? nullptr : findByName(members, member);
}

QXGuildMemberInfo* QXGuild::findMember(const XString& member) {
    return member.IsEmpty() ? nullptr : findByName(members, member);
}

int QXGuild::GetGuildPosition(const XString& member) const {
    auto found = findMember(member);
    return found ? found->position() : GuildPosition_None;
}

bool QXGuild::IsGuildMaster(const XString& member) const {
    return !member.IsEmpty() && isSameName(member, master);
}

bool QXGuild::FindMemberData(const XString& member, QXGuildMemberInfo& out) const {
    auto found = findMember(member);
    if (found) out = *found;
    return found;
}

uint32_t QXGuild::FindMemberContribution(const XString& member) const {
    auto found = findMember(member);
    return found ? found->contribution : 0;
}

uint32_t QXGuild::GetMaxMemberCount() const {
    auto row = rowOrLast(guildTables().guildLevels, level);
    return row ? uint32_t(row->maxMembers) : 0;
}

int QXGuild::GetCurLevelToMaxLevlExp(unsigned level) {
    int sum = 0;
    for (; auto row = rowOrNothing(guildTables().guildLevels, level); ++level) {
        sum += row->exp;
    }
    return sum;
}

// ---- The server's news

void QXGuild::UpdateMemberList(const NetPacket_SynchGuildMemberList& page) {
    for (const GuildMemberNetDefine& member : page.members) {
        auto listed = findMember(member.name);  // when the list was asked for twice
        (listed ? *listed : members.emplace_back()) = {member};
    }
    if (!page.members.empty()) return;
    hasAllMembers_ = true;
    UpdateMemberCount();
    std::ranges::sort(members, GuildMemberOrder);
}

void QXGuild::UpdateApplicnatList(const NetPacket_SynchApplicantList& page) {
    for (const ApplicantListNetDefine& applicant : page.applicants) {
        ApplicantAdded(applicant);
    }
}

bool QXGuild::ApplicantAdded(const ApplicantListNetDefine& applicant) {
    if (auto listed = findByName(applicants, applicant.name)) {
        *listed = {listed->name, applicant.level, applicant.profession};
        return false;
    }
    applicants.push_back(applicant);
    return true;
}

bool QXGuild::ApplicantCanceled(const XString& applicant) {
    return eraseByName(applicants, applicant);
}

bool QXGuild::MemberJoinGuild(const GuildMemberNetDefine& member) {
    if (HasMember(member.name)) return false;
    members.push_back({member});
    std::ranges::sort(members, GuildMemberOrder);
    ++memberCount;
    UpdateMemberCount();
    ApplicantCanceled(member.name);
    return true;
}

bool QXGuild::MemberLeave(const XString& member) {
    eraseByName(members, member);
    if (memberCount > 0) --memberCount;
    UpdateMemberCount();
    return true;
}

void QXGuild::MemberLevelChanged(const XString& member, int newLevel) {
    if (auto found = findMember(member)) found->level = uint16_t(newLevel);
}

void QXGuild::MemberOnlineChanged(const XString& member, bool online) {
    if (auto found = findMember(member)) found->flags = uint8_t((found->flags & ~found->kOnline) | online);
}

void QXGuild::MemberCombatChanged(const XString& member, int value) {
    if (member.IsEmpty()) return;
    if (auto found = findMember(member)) found->combat = uint32_t(value);
    UpdataTotalCombatValue();
}

void QXGuild::MemberPositionChanged(const XString& member, int position) {
    if (member.IsEmpty()) return;
    if (auto found = findMember(member))
        found->flags = uint8_t((found->flags & ~found->kPosition) | (position << 1 & found->kPosition));
    if (position == GuildPosition_Master) master = member;
}

void QXGuild::MemberNameChanged(const XString& oldName, const XString& newName) {
    if (auto found = findMember(oldName)) found->name = newName;
    if (IsGuildMaster(oldName)) master = newName;
}

bool QXGuild::MemberContributionChange(const XString& member, int value) {
    auto found = findMember(member);
    if (!found) return false;
    found->contribution = uint32_t(value);
    std::ranges::sort(members, GuildMemberOrder);
    return true;
}

void QXGuild::UpdateMemberCount() {
    if (hasAllMembers_) memberCount = uint32_t(members.size());
    UpdataTotalCombatValue();
}

void QXGuild::UpdataTotalCombatValue() const {
    uint32_t sum = 0;
    for (const QXGuildMemberInfo& member : members) {
        sum += member.combat;
    }
    screens<GuildScreens>().totalCombatValue(int(sum));
}

}  // namespace Tarnhold
