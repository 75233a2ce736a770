// The server's news of guilds. Each goes to the lead hero's guild subject.
#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_guild.h"

namespace Tarnhold {

namespace {

QXGuildSubject* membership() {
    return leadSubject(&HeroParts::guildSubject);
}

// Some servers tell a skill's new level where others tell its place, and may name it by its first level.
NetPacket_SynSkill withPlace(NetPacket_SynSkill raised, const QXGuild& guild) {
    const auto& table = theAtt.table<SkillAttribute>();
    const SkillAttribute* record = table.find(raised.skill);
    if (!record || !record->firstLevel) return raised;
    const auto known = std::ranges::find_if(guild.skills, [&](const QXGuild::SkillInfo& skill) {
        return skill.record && skill.record->firstLevel == record->firstLevel;
    });
    if (known == guild.skills.end()) return raised;
    const auto told = std::ranges::find_if(table, [&](const SkillAttribute& one) {
        return one.firstLevel == record->firstLevel && one.level == raised.index && one.level > record->level;
    });
    const bool wouldFall = record->level < known->record->level;
    if (told != table.end() && (wouldFall || told->level == known->record->level + 1))
        raised.skill = told->Guid;
    raised.index = unsigned(known - guild.skills.begin());
    return raised;
}

}  // namespace

// ---- Finding, joining and leaving

void ProcessPacket_SynchGuildList(TcpClient*, NetPacket_SynchGuildList& packet) {
    if (auto guild = membership()) guild->UpdateGuildList(packet);
}

void ProcessPacket_GuildApply(TcpClient*, NetPacket_String& packet) {
    if (auto guild = membership()) guild->ApplyGuild(packet.text, true);
}

void ProcessPacket_GuildCancelApply(TcpClient*, NetPacket_String& packet) {
    if (auto guild = membership()) guild->CancelApply(packet.text, true);
}

void ProcessPacket_GuildApplyDenied(TcpClient*, NetPacket_String& packet) {
    if (auto guild = membership()) guild->ApplyDenied(packet.text);
}

void ProcessPacket_SynchGuildInfo(TcpClient*, NetPacket_SynchGuildInfo& packet) {
    if (auto guild = membership()) guild->UpdateGuildInfo(packet);
}

void ProcessPacket_GuildDismiss(TcpClient*, NetPacket_Null&) {
    if (auto guild = membership()) guild->GuildDismissed();
}

// ---- The guild as a whole

void ProcessPacket_SynchGuildLev(TcpClient*, NetPacket_Int& packet) {
    if (auto guild = membership()) guild->UpdateGuildLevel(packet.value);
}

void ProcessPacket_SynchGuildExp(TcpClient*, NetPacket_Int& packet) {
    if (auto guild = membership()) guild->UpdateGuildExp(unsigned(packet.value));
}

void ProcessPacket_SynchGuildRank(TcpClient*, NetPacket_Int& packet) {
    if (auto guild = membership()) guild->UpdateGuildRank(unsigned(packet.value));
}

void ProcessPacket_GuildAnnouncement(TcpClient*, NetPacket_String& packet) {
    if (auto guild = membership()) guild->PublicAnnouncement(packet.text, true);
}

void ProcessPacket_GuildForbidApply(TcpClient*, NetPacket_Int& packet) {
    if (auto guild = membership()) guild->ChangeApplyState(packet.value == 1, true);
}

void ProcessPacket_SynchGuildSavingContribution(TcpClient*, NetPacket_Int& packet) {
    if (auto guild = membership()) guild->UpdateGuildSavingContribution(unsigned(packet.value));
}

void ProcessPacket_SynchGuildClearTime(TcpClient*, NetPacket_Int64& packet) {
    if (auto guild = membership()) guild->UpdateGuildClearTime(packet.value);
}

// ---- Applicants and members

void ProcessPacket_SynchApplicantList(TcpClient*, NetPacket_SynchApplicantList& packet) {
    if (auto guild = membership()) guild->UpdateApplicantList(packet);
}

void ProcessPacket_GuildApplicantAdded(TcpClient*, NetPacket_SynchApplicant& packet) {
    if (auto guild = membership()) guild->ApplicantAdded(packet);
}

void ProcessPacket_GuildApplicantCanceled(TcpClient*, NetPacket_String& packet) {
    if (auto guild = membership()) guild->ApplicantCanceled(packet.text);
}

void ProcessPacket_GuildDenyApplicant(TcpClient*, NetPacket_String& packet) {
    if (auto guild = membership()) guild->DenyApplicant(packet.text, true);
}

void ProcessPacket_GuildMemberList(TcpClient*, NetPacket_SynchGuildMemberList& packet) {
    if (auto guild = membership()) guild->UpdateMemberList(packet);
}

void ProcessPacket_GuildMemberJoin(TcpClient*, NetPacket_SynchMember& packet) {
    if (auto guild = membership()) guild->MemberJoinGuild(packet);
}

void ProcessPacket_GuildMemberLeave(TcpClient*, NetPacket_String& packet) {
    if (auto guild = membership()) guild->MemberLeaveGuild(packet.text);
}

void ProcessPacket_GuildMemberBeExpeled(TcpClient*, NetPacket_String& packet) {
    if (auto guild = membership()) guild->MemberBeExpeled(packet.text);
}

void ProcessPacket_GuildMemberLevChanged(TcpClient*, NetPacket_IntString& packet) {
    if (auto guild = membership()) guild->MemberLevelChanged(packet.text, packet.value);
}

void ProcessPacket_GuildMemberOnlineChanged(TcpClient*, NetPacket_IntString& packet) {
    if (auto guild = membership()) guild->MemberOnlineChanged(packet.text, packet.value != 0);
}

void ProcessPacket_GuildMemberPositionChanged(TcpClient*, NetPacket_IntString& packet) {
    if (auto guild = membership()) guild->MemberPositionChanged(packet.text, packet.value);
}

void ProcessPacket_MemberCombatChanged(TcpClient*, NetPacket_IntString& packet) {
    if (auto guild = membership()) guild->MemberCombatChanged(packet.text, packet.value);
}

void ProcessPacket_GuildMemberNameChanged(TcpClient*, NetPacket_StringString& packet) {
    if (auto guild = membership()) guild->MemberNameChanged(packet.text, packet.text2);
}

void ProcessPacket_GuildMemberContributionChange(TcpClient*, NetPacket_IntIntIntString& packet) {
    if (auto guild = membership())
        guild->MemberContributionChanged(packet.text, packet.value, packet.value2 >> 4, packet.value2 & 0xF,
                                         packet.value3);
}

// ---- The hero's share, and the activities

void ProcessPacket_GuildMyConsumeContribution(TcpClient*, NetPacket_Int& packet) {
    if (auto guild = membership()) guild->ChgContribution(packet.value);
}

void ProcessPacket_GuildMyBit(TcpClient*, NetPacket_Int& packet) {
    if (auto guild = membership()) guild->ChgBit(packet.value);
}

void ProcessPacket_GuildHelp(TcpClient*, NetPacket_Int& packet) {
    if (auto guild = membership()) guild->guildHelpCount = packet.value;
}

void ProcessPacket_GuildLottery(TcpClient*, NetPacket_IntInt& packet) {
    if (auto guild = membership())
        guild->Activity_LotteryOnAward(unsigned(packet.value) & 0xFFFF, unsigned(packet.value) >> 16,
                                       unsigned(packet.value2));
}

void ProcessPacket_SynchGuildSkillLev(TcpClient*, NetPacket_SynSkill& packet) {
    auto guild = membership();
    if (!guild || !guild->guild) return;
    const auto raised = withPlace(packet, *guild->guild);
    guild->UpdateGuildSkillLevel(raised.skill, raised.index);
    screens<GuildScreens>().skillExpChanged(raised.index);
}

void ProcessPacket_SynchGuildSkillExp(TcpClient*, NetPacket_IntInt& packet) {
    auto guild = membership();
    if (!guild) return;
    auto exp = unsigned(packet.value), skill = unsigned(packet.value2);
    // Some servers name the skill first.
    const size_t skills = guild->guild ? guild->guild->skills.size() : 0;
    if (skill >= skills && exp < skills) std::swap(exp, skill);
    guild->UpdateGuildSkillExp(exp, skill);
    screens<GuildScreens>().skillExpChanged(skill);
}

void ProcessPacket_GuildQiFuNum(TcpClient*, NetPacket_Int& packet) {
    auto guild = membership();
    if (!guild) return;
    guild->UpdataQiFuNum(packet.value);
    screens<GuildScreens>().hallChanged();
}

// A prayer was heard. What it brought comes in messages of its own.
void ProcessPacket_GuildContribute(TcpClient*, NetPacket_IntString&) {
    if (membership()) screens<GuildScreens>().hallChanged();
}

}  // namespace Tarnhold
