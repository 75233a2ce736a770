// The hero's membership of a guild: his guild if he has one, his applications, the list of all guilds, and
// what he has contributed. Its battle share is that of the guild's skills.
#pragma once

#include "Classes/subject/qx_subject.h"
#include "Classes/unit/qx_guild.h"

namespace Tarnhold {

// With the value or the text that comes with each.
enum class GuildEvent : int {
    NoGuild = 0,
    Applied = 1,           // the guild
    ApplicationEnded = 2,  // 0 withdrawn, -1 denied; the guild
    ApplicantDenied = 3,   // his name
    Joined = 4,
    MemberJoined = 5,  // his name
    MemberLeft = 6,    // his name
    Dismissed = 7,
    Announcement = 8,   // its text
    MemberChanged = 9,  // his name
    ApplyState = 11,
    Rank = 12,  // this and the next three: the new value
    Level = 13,
    Exp = 14,
    Saving = 15,
    ClearTime = 16,
    Info = 17,
    ListPage = 18,  // its start; -1 beyond the last
    ApplicantList = 19,
    ApplicantAdded = 20,     // his name
    ApplicantWithdrew = 21,  // his name
    MemberList = 22,
    TotalContribution = 23,  // the new value
    Bits = 24,               // the new word
    SpendableChanged = 26,   // by how much
    LotteryAward = 30,
    LotteryState = 31,
};

class QXGuildSubject : public NamedSubject<QXGuildSubject> {
public:
    static constexpr char kName[] = "Guild";
    static constexpr int kFoundingGold = 500, kMostApplications = 3;
    enum Function : unsigned { kHall = 2, kAcademy = 4 };

    // ---- Belonging to a guild: qx_subject_guild.cpp. With `fromServer` an action applies the answer.

    int SerializeXml(XmlNode& node, int load, int flags) override;

    bool HasGuild() const { return bool(guild); }
    stl::shared_ptr<QXGuild> GetGuild() const { return guild; }
    XString GetGuildName() const { return guild ? guild->name : XString(); }
    bool IsGuildMaster() const;
    bool IsZhangLao() const;  // the master, too, and anybody as long as the members are unknown
    bool isOfficer() const;   // the master, or an elder once the members are known
    XString GetGuildPosition(const XString& memberName) const;  // the title of an officer
    bool HasApplyGuild(const XString& guildName) const;

    // The red dots.
    bool IsShowStationNotify() const;
    bool IsShowCheck() const;
    bool IsShowNotify() const { return IsShowStationNotify() || IsShowCheck(); }

    bool CreateNewGuild(const XString& guildName);
    bool AskGuildList(int, unsigned start);
    bool ApplyGuild(const XString& guildName, bool fromServer);
    bool CancelApply(const XString& guildName, bool fromServer);
    bool LeaveGuild();
    bool DismissGuild();
    bool Talk(const XString& text);
    bool PublicAnnouncement(const XString& text, bool fromServer);
    bool ChangeApplyState(bool forbid, bool fromServer);

    void UpdateGuildInfo(const NetPacket_SynchGuildInfo& packet);
    void UpdateGuildList(const NetPacket_SynchGuildList& page);
    void ApplyDenied(const XString& guildName);
    void GuildDismissed();
    void UpdateGuildRank(unsigned rank);
    void UpdateGuildExp(unsigned exp);
    void UpdateGuildSavingContribution(unsigned value);
    void UpdateGuildClearTime(int64_t time);

    // ---- Its members and applicants: qx_subject_guild_members.cpp

    bool AskMemberList();
    bool AskApplicantList();
    bool Abdicate(const XString& member);
    bool ChangePosition(const XString& member, int position);
    bool ExpelMember(const XString& member, bool fromServer);
    bool AgreeApplicant(const XString& applicant);
    bool DenyApplicant(const XString& applicant, bool fromServer);
    void UpdataTotalCombatValue() const;

    void UpdateMemberList(const NetPacket_SynchGuildMemberList& page);
    void UpdateApplicantList(const NetPacket_SynchApplicantList& page);
    void ApplicantAdded(const ApplicantListNetDefine& applicant);
    void ApplicantCanceled(const XString& applicant);
    void MemberJoinGuild(const GuildMemberNetDefine& member);
    void MemberLeaveGuild(const XString& member);
    void MemberBeExpeled(const XString& member);
    void MemberPositionChanged(const XString& member, int position);
    void MemberContributionChanged(const XString& member, int contribution, int amount, int kind, int exp);
    void MemberOnlineChanged(const XString& member, bool online);
    void MemberLevelChanged(const XString& member, int level);
    void MemberCombatChanged(const XString& member, int value);
    void MemberNameChanged(const XString& oldName, const XString& newName);

    void OnOwnerOnlineChanged(bool online) override;
    void OnOwnerLevelChanged(int level) override;
    void OnOwnerNameChanged(const XString& before, const XString& now) override;

    // ---- Donations and skills: qx_subject_guild_activities.cpp

    bool IsStartFunction(unsigned function) const;  // a row of `guildFunctions`
    bool Activity_TestContribution(unsigned row, bool pay) const;
    bool Activity_Contribution(unsigned row);
    bool Activity_TestMaterial(unsigned row, bool pay, unsigned skillIndex) const;
    bool Activity_Material(unsigned row, unsigned skillIndex);
    bool Activity_Lottery() const;
    bool SureUp();
    bool OnGetTiLi();

    // In how many battles a day a member may have another's help, and how many are left.
    static int helpsEachDay(int guildLevel);
    int getHelpsLeft() const;

    int GetSkillUpForGuildLevel(unsigned skillIndex, const SkillAttribute* record) const;
    bool IsStudySkill(const _GUID& firstLevel) const;
    bool TestChgBit(unsigned bit, bool wanted) const;  // whether it differs
    bool TestChgContribution(int change) const;
    int get_ConsumeContribution() const { return spendableContribution; }

    void Activity_LotteryOnAward(unsigned award, unsigned second, unsigned third);
    void UpdateGuildLevel(int level);
    bool UpdateGuildSkillLevel(const _GUID& skill, unsigned skillIndex);
    void UpdateGuildSkillExp(unsigned exp, unsigned skillIndex);
    void ChgBit(int word);
    void ChgContribution(int value);
    void ContributionChanged(unsigned value);
    void UpdataQiFuNum(int count) { prayerCount = count; }
    void UpdateBD();

    Tovic::MultDelegate<void(GuildEvent, int, const XString&)> event;

    stl::shared_ptr<QXGuild> guild;
    std::vector<XString> applications;          // the guilds that have not answered yet
    std::vector<GuildListNetDefine> guildList;  // rows whose page has not come are empty
    std::vector<XString> rankedGuildNames;
    int32_t bits = 0;
    uint32_t totalContribution = 0;
    int32_t spendableContribution = 0;
    int32_t prayerCount = 0, guildHelpCount = 0;  // today
    int32_t helpsBeforeCall = 0;                  // what the latter was when he called his last helper

private:
    const XString& heroName() const;
    bool isHero(const XString& name) const;
    bool testInGuild() const;  // says so when he isn't
    void fire(GuildEvent what, int value = 0, const XString& text = {}) { event(what, value, text); }
    void tellGuild(const XString& line);  // in its chat channel

    void loadGuild(XmlNode& node);
    void loseGuild(GuildEvent how);
    void heroLeaves(const XString& news);

    uint32_t listStamp_ = 0, lastListStart_ = 0;
};

}  // namespace Tarnhold
