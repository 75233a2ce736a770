// The members of the hero's guild and those who apply: what he does with them, and what he hears of them.
#include "Classes/common/toast.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum ContributionKind { kDonation = 1, kSummoning = 2 };

// The members are unknown until they are asked for. Then only a new plain member counts as demoted.
int positionBefore(int listed, int now) {
    if (listed != GuildPosition_None || now == GuildPosition_None) return listed;
    return now == GuildPosition_Member ? GuildPosition_Elder : GuildPosition_Member;
}

}  // namespace

// ---- His requests

bool QXGuildSubject::AskMemberList() {
    return guild && guild->AskMemberList(owner_);
}

bool QXGuildSubject::AskApplicantList() {
    return (IsGuildMaster() || IsZhangLao()) && guild->AskApplicantList(owner_);
}

bool QXGuildSubject::Abdicate(const XString& member) {
    return testInGuild() && guild->Abdicate(heroName(), member);
}

bool QXGuildSubject::ChangePosition(const XString& member, int position) {
    return testInGuild() && guild->ChangePosition(heroName(), member, position);
}

bool QXGuildSubject::ExpelMember(const XString& member, bool fromServer) {
    return testInGuild() && guild->ExpelMember(heroName(), member, fromServer);
}

bool QXGuildSubject::AgreeApplicant(const XString& applicant) {
    return !applicant.IsEmpty() && testInGuild() && guild->AgreeApplicant(heroName(), applicant);
}

bool QXGuildSubject::DenyApplicant(const XString& applicant, bool fromServer) {
    if (applicant.IsEmpty() || !(fromServer ? HasGuild() : testInGuild())) return false;
    if (!guild->DenyApplicant(heroName(), applicant, fromServer)) return false;
    if (fromServer) fire(GuildEvent::ApplicantDenied, 0, applicant);
    return true;
}

void QXGuildSubject::UpdataTotalCombatValue() const {
    if (guild) guild->UpdataTotalCombatValue();
}

// ---- Who comes and goes

void QXGuildSubject::UpdateMemberList(const NetPacket_SynchGuildMemberList& page) {
    if (!guild) return;
    guild->UpdateMemberList(page);
    fire(GuildEvent::MemberList);
}

void QXGuildSubject::UpdateApplicantList(const NetPacket_SynchApplicantList& page) {
    if (!guild) return;
    guild->UpdateApplicnatList(page);
    fire(GuildEvent::ApplicantList);
}

void QXGuildSubject::ApplicantAdded(const ApplicantListNetDefine& applicant) {
    if (!guild) return;
    if (guild->ApplicantAdded(applicant))
        toastWith(translateFormat("【%s】申请加入宗门", applicant.name.c_str()), 5);
    fire(GuildEvent::ApplicantAdded, 0, applicant.name);
}

void QXGuildSubject::ApplicantCanceled(const XString& applicant) {
    if (guild && guild->ApplicantCanceled(applicant)) fire(GuildEvent::ApplicantWithdrew, 0, applicant);
}

void QXGuildSubject::MemberJoinGuild(const GuildMemberNetDefine& member) {
    if (!guild || !guild->MemberJoinGuild(member)) return;
    tellGuild(translateFormat("【%s】加入了宗门，大家鼓爪欢迎~", member.name.c_str()));
    fire(GuildEvent::MemberJoined, 0, member.name);
}

void QXGuildSubject::MemberLeaveGuild(const XString& member) {
    if (member.IsEmpty()) return;
    if (isHero(member)) {
        guildHelpCount = 0;
        return heroLeaves(translateFormat("你离开了宗门<%s>", GetGuildName().c_str()));
    }
    if (!guild) return fire(GuildEvent::NoGuild);
    guild->MemberLeave(member);
    tellGuild(translateFormat("【%s】离开了宗门，从此成为孤魂野鬼。。。", member.c_str()));
    fire(GuildEvent::MemberLeft, 0, member);
}

void QXGuildSubject::MemberBeExpeled(const XString& member) {
    if (member.IsEmpty()) return;
    if (isHero(member)) return heroLeaves(translateFormat("你被开除出了宗门<%s>", GetGuildName().c_str()));
    if (!guild) return fire(GuildEvent::NoGuild);
    guild->ExpelMember(heroName(), member, true);
    tellGuild(translateFormat("【%s】被踢出了宗门，大家欢送。。。", member.c_str()));
    fire(GuildEvent::MemberLeft, 0, member);
}

void QXGuildSubject::heroLeaves(const XString& news) {
    if (guild) toastWith(news, 5);
    spendableContribution = 0;
    loseGuild(GuildEvent::NoGuild);
}

// ---- What becomes of them

void QXGuildSubject::MemberPositionChanged(const XString& member, int position) {
    if (!guild || position < GuildPosition_None || position > GuildPosition_Member) return;
    const int before = positionBefore(guild->GetGuildPosition(member), position);
    const char *name = member, *title = guildPositionName(position);
    if (isHero(member)) {
        if (position > before) toastWith(translateFormat("你被降职为【%s】", title), 5);
        if (position < before) toastWith(translateFormat("你被升职为【%s】", title), 5);
    }
    if (position == GuildPosition_Master) {
        tellGuild(translateFormat("【%s】指定【%s】为新一任宗主！", guild->master.c_str(), name));
    } else if (position > before) {
        tellGuild(translateFormat("【%s】被降职为【%s】", name, title));
    } else if (position < before) {
        tellGuild(translateFormat("【%s】被升职为【%s】", name, title));
    }
    guild->MemberPositionChanged(member, position);
    fire(GuildEvent::MemberChanged, 0, member);
    if (position == GuildPosition_Master) fire(GuildEvent::Info);
}

void QXGuildSubject::MemberContributionChanged(const XString& member, int contribution, int amount, int kind,
                                               int exp) {
    if (!guild) return;
    const bool known = guild->HasMember(member);
    if (known && kind == kDonation) {
        tellGuild(translateFormat("【%s】通过捐献，为宗门增加了【%d】经验值", member.c_str(), exp));
    } else if (known && kind == kSummoning && isHero(member)) {
        const XString reward = translateFormat("恭喜唤魔成功，获得今天的唤魔奖励：%d贡献值", amount);
        toastWith(reward);
        tellGuild(reward);
    } else if (known && kind == kSummoning) {
        tellGuild(translateFormat("【%s】通过唤魔，为宗门增加了【%d】经验值", member.c_str(), amount));
    }
    if (amount != 0) UpdateGuildSavingContribution(guild->saving + unsigned(amount));
    guild->MemberContributionChange(member, contribution);
    if (isHero(member)) ContributionChanged(unsigned(contribution));
    fire(GuildEvent::MemberChanged, 0, member);
}

void QXGuildSubject::MemberOnlineChanged(const XString& member, bool online) {
    if (!guild) return;
    guild->MemberOnlineChanged(member, online);
    fire(GuildEvent::MemberChanged, 0, member);
}

void QXGuildSubject::MemberLevelChanged(const XString& member, int level) {
    if (!guild) return;
    guild->MemberLevelChanged(member, level);
    fire(GuildEvent::MemberChanged, 0, member);
}

void QXGuildSubject::MemberCombatChanged(const XString& member, int value) {
    if (guild) guild->MemberCombatChanged(member, value);
}

void QXGuildSubject::MemberNameChanged(const XString& oldName, const XString& newName) {
    if (guild) guild->MemberNameChanged(oldName, newName);
}

void QXGuildSubject::OnOwnerOnlineChanged(bool online) {
    MemberOnlineChanged(heroName(), online);
}

void QXGuildSubject::OnOwnerLevelChanged(int level) {
    MemberLevelChanged(heroName(), level);
}

void QXGuildSubject::OnOwnerNameChanged(const XString& before, const XString& now) {
    if (!guild) return;
    guild->MemberNameChanged(before, now);
    fire(GuildEvent::MemberChanged, 0, now);
}

}  // namespace Tarnhold
