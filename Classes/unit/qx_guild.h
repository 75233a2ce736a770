// The guild that the hero belongs to. Its actions check his rights and ask the server; only the server's
// answers change it. Names are compared ignoring case.
#pragma once

#include "Classes/common/screen_events.h"
#include "Classes/netpkt/packets_guild.h"

namespace Tarnhold {

class HeroParts;
class SkillAttribute;
struct GuildSkillAtt;

// The lower number is the higher rank.
enum GuildPosition : int {
    GuildPosition_None = 0,
    GuildPosition_Master = 1,
    GuildPosition_Elder = 2,
    GuildPosition_Member = 3,
};

const char* guildPositionName(int position);  // translated; "无" for an unknown one

struct QXGuildMemberInfo : GuildMemberNetDefine {
    static constexpr uint8_t kOnline = 1, kPosition = 0b1110;  // of the flags

    bool isOnline() const { return flags & kOnline; }
    int position() const { return (flags & kPosition) >> 1; }
};

// By contribution, then those who are online, then by name.
bool GuildMemberOrder(const QXGuildMemberInfo& one, const QXGuildMemberInfo& other);

class QXGuild {
public:
    struct SkillInfo {
        _GUID guid;
        uint32_t exp = 0;
        const SkillAttribute* record = nullptr;  // of its present level; null when the table lacks it
    };

    // ---- The guild and its members: qx_guild.cpp

    void initByNetPacket(const NetPacket_SynchGuildInfo& packet);
    int SerializeXml(XmlNode& node, int read);

    int GetGuildPosition(const XString& name) const;
    bool IsGuildMaster(const XString& name) const;
    bool HasMember(const XString& name) const { return findMember(name); }
    bool FindMemberData(const XString& name, QXGuildMemberInfo& out) const;
    uint32_t FindMemberContribution(const XString& name) const;
    int GetMemberCount() const { return int(memberCount); }
    bool hasAllMembers() const { return hasAllMembers_; }  // else ask for them
    void outdateMembers() { hasAllMembers_ = false; }      // nobody has told who came and went
    uint32_t GetMaxMemberCount() const;                    // 0 without a table
    static int GetCurLevelToMaxLevlExp(unsigned level);
    bool forbidsApplications() const { return flag & 1; }

    // The lists come in pages; that of the members ends with an empty one.
    void UpdateMemberList(const NetPacket_SynchGuildMemberList& page);
    void UpdateApplicnatList(const NetPacket_SynchApplicantList& page);
    bool ApplicantAdded(const ApplicantListNetDefine& applicant);  // false when he was listed before
    bool ApplicantCanceled(const XString& name);
    bool MemberJoinGuild(const GuildMemberNetDefine& member);
    bool MemberLeave(const XString& name);
    void MemberLevelChanged(const XString& name, int level);
    void MemberOnlineChanged(const XString& name, bool online);
    void MemberCombatChanged(const XString& name, int value);
    void MemberPositionChanged(const XString& name, int position);
    void MemberNameChanged(const XString& oldName, const XString& newName);
    bool MemberContributionChange(const XString& name, int value);
    bool MemberContributionMaterialChange(const XString& name, int value) {
        return MemberContributionChange(name, value);
    }
    void GuildAddExp(unsigned amount) { exp = amount; }  // a store
    void UpdateMemberCount();                            // by the list, once it is complete
    void UpdataTotalCombatValue() const;

    // ---- What its officers do: qx_guild_officers.cpp. With `fromServer` an action applies the answer.

    bool AskMemberList(const HeroParts* hero);
    bool AskApplicantList(const HeroParts* hero);
    bool ChangeApplyState(const XString& actor, bool forbid, bool fromServer);
    bool PublicAnnouncement(const XString& actor, const XString& text, bool fromServer);
    bool Abdicate(const XString& actor, const XString& target) const;
    bool ChangePosition(const XString& actor, const XString& target, int position) const;
    bool AgreeApplicant(const XString& actor, const XString& applicant) const;
    bool DenyApplicant(const XString& actor, const XString& applicant, bool fromServer);
    bool ExpelMember(const XString& actor, const XString& target, bool fromServer);
    bool setNotifyGuildLevel(unsigned level);

    // ---- Skills and donations: qx_guild_activities.cpp. A donation's kind is a row of `guildDonations`.

    const SkillInfo* GetSkillInfoForIndex(unsigned index) const;
    std::vector<_GUID> GetSkillGuid() const { return openSkills; }
    static const std::vector<GuildSkillAtt>* skillRows(unsigned index);  // null beyond the table's skills
    // The row that allows the skill at the guild's level. A skill's first row never does.
    bool GetSkillAttSturct(unsigned index, const GuildSkillAtt** out) const;
    size_t GuildSkillExp(unsigned exp, unsigned index);  // answers how many skills there are
    void GuildAddSkill(const _GUID& guid, unsigned index);
    void RefreshSkill();

    bool MemberTestContributionChange(const XString& name, int change) const;
    bool Activity_TestContribution(const XString& name, unsigned kind, bool checkMoney) const;
    bool Activity_Contribution(const XString& name, unsigned kind) const;
    bool Activity_TestActivity_Material(const XString& name, unsigned kind, bool checkMoney) const;
    bool Activity_ActivityMaterial(const XString& name, unsigned kind, unsigned skillIndex) const;
    bool Activity_Lottery(const XString& name) const { return !name.IsEmpty(); }

    std::vector<QXGuildMemberInfo> members;          // not all until they are asked for
    std::vector<ApplicantListNetDefine> applicants;  // likewise
    XString name, master, announcement;
    uint32_t memberCount = 0;
    uint32_t exp = 0, rank = 0;
    uint32_t saving = 0;  // contribution saved since `clearTime`
    uint8_t level = 1;
    uint32_t notifiedLevel = 0;  // the last of which the player was told
    std::vector<SkillInfo> skills;
    std::vector<_GUID> openSkills;  // those that count at the guild's level
    int64_t clearTime = 0;
    uint8_t flag = 0;

private:
    const QXGuildMemberInfo* findMember(const XString& name) const;
    QXGuildMemberInfo* findMember(const XString& name);
    bool testRank(const XString& actor, int lowestAllowed) const;
    bool testApplicant(const XString& actor, const XString& applicant) const;

    bool hasAllMembers_ = false;  // until then `members` holds at most those of whom there was news
};

struct GuildScreens {
    ScreenEvent<int> totalCombatValue;      // CGuildLayer::SetTotalCombatValue
    ScreenEvent<> hallChanged;              // CGuildHallLayer::renew
    ScreenEvent<unsigned> skillExpChanged;  // CGuildLearningLayer::UpdateSkillInfo, with the skill's index
};

}  // namespace Tarnhold
