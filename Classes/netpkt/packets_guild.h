// The messages of guilds.
#pragma once

#include "Classes/netpkt/packets_common.h"

namespace Tarnhold {

// The hero's guild.
struct NetPacket_SynchGuildInfo : Packet<NetPacket_SynchGuildInfo, 159> {
    struct Skill {
        uint32_t experience = 0;
        uint32_t skillId = 0;

        void fields(auto& w) { w.u32(experience).u32(skillId); }
    };

    uint8_t level = 0;
    uint32_t experience = 0;
    uint8_t memberCount = 0;
    uint32_t rank = 0;
    uint8_t unused = 0;
    uint32_t heroContribution = 0, savedContribution = 0;
    int64_t clearTime = 0;
    XString name, master, announcement;
    std::vector<Skill> skills;

    void fields(auto& w) {
        w.u8(level).u32(experience).u8(memberCount).u32(rank).u8(unused);
        w.u32(heroContribution).u32(savedContribution).u64(clearTime);
        w.text(name).text(master).text(announcement).list(Count::u32, skills);
    }
};

// A row of the list of guilds.
struct GuildListNetDefine {
    XString name, secondName;
    uint8_t level = 0, memberCount = 0;
    uint8_t flags = 0;  // bit 0: it takes no applications
    uint32_t shownNumber = 0;

    void fields(auto& w) {
        w.text(name).text(secondName).u8(level).u8(memberCount).u8(flags).u32(shownNumber);
    }
};

// A page of the list of guilds.
struct NetPacket_SynchGuildList : Packet<NetPacket_SynchGuildList, 160> {
    static constexpr size_t kMostGuilds = 7;

    uint32_t start = 0, total = 0;
    uint32_t stamp = 0;
    std::vector<GuildListNetDefine> guilds;
    XString rankedNames;  // with ";" between them

    void fields(auto& w) {
        w.uvar(start).uvar(total).u32(stamp).boundedList(Count::u8, kMostGuilds, guilds).text(rankedNames);
    }
};

struct ApplicantListNetDefine {
    XString name;
    uint16_t level = 0;
    uint8_t profession = 0;

    void fields(auto& w) { w.text(name).u16(level).u8(profession); }
};

// The players who want to join.
struct NetPacket_SynchApplicantList : Packet<NetPacket_SynchApplicantList, 161> {
    static constexpr size_t kMostApplicants = 12;

    std::vector<ApplicantListNetDefine> applicants;

    void fields(auto& w) { w.boundedList(Count::u8, kMostApplicants, applicants); }
};

// One more player wants to join.
struct NetPacket_SynchApplicant : Packet<NetPacket_SynchApplicant, 168>, ApplicantListNetDefine {};

struct GuildMemberNetDefine {
    XString name;
    uint16_t level = 0;
    uint8_t profession = 0;
    uint8_t flags = 0;  // bit 0: online, bits 1 to 3: his position
    uint32_t contribution = 0, combat = 0;

    void fields(auto& w) { w.text(name).u16(level).u8(profession).u8(flags).u32(contribution).u32(combat); }
};

// A page of the guild's members. An empty one is the last.
struct NetPacket_SynchGuildMemberList : Packet<NetPacket_SynchGuildMemberList, 162> {
    static constexpr size_t kMostMembers = 10;

    std::vector<GuildMemberNetDefine> members;

    void fields(auto& w) { w.boundedList(Count::u8, kMostMembers, members); }
};

// A player has joined.
struct NetPacket_SynchMember : Packet<NetPacket_SynchMember, 174>, GuildMemberNetDefine {};

// A guild skill has a new level.
struct NetPacket_SynSkill : Packet<NetPacket_SynSkill, 199> {
    uint32_t index = 0;  // among the guild's skills
    _GUID skill;         // the record of that level

    void fields(auto& w) { w.u32(index).guid(skill); }
};

// Who belongs to the guild of the first rank: all of them, or one change.
struct NetPacket_FirstGuildList : Packet<NetPacket_FirstGuildList, 203> {
    uint8_t mode = 0;  // 0: all of them

    XString guild, leader;
    std::vector<XString> members, elders;

    int32_t changedList = 0;  // 1 the leader, 2 the elders, else the members
    XString changedName;

    void fields(auto& w) {
        w.u8(mode);
        if (mode == 0)
            w.text(guild).text(leader).list(Count::u32, members).list(Count::u32, elders);
        else if (mode <= 3)
            w.u32(changedList).text(changedName);
    }
};

// The figures of a member whom the hero may call for help.
struct NetPacket_GuildHelpInfo : Packet<NetPacket_GuildHelpInfo, 421> {
    XString name;
    CombatValues combat{};
    BattleData stats;

    void fields(auto& w) { wireStats(w.text(name).array(combat), stats); }
};

}  // namespace Tarnhold
