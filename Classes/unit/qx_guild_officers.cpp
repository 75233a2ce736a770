// The guild's requests: for its lists, and those that only its master and its elders may make.
#include <algorithm>

#include "Classes/common/player_name.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/guild.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/qx_guild.h"

namespace Tarnhold {

namespace {

constexpr int kMostElders = 2;

}  // namespace

// Somebody who isn't listed is refused without a word.
bool QXGuild::testRank(const XString& actor, int lowestAllowed) const {
    if (IsGuildMaster(actor)) return true;  // also before the members are listed
    auto member = findMember(actor);
    return member && (member->position() <= lowestAllowed || refuse("你的职位过低，不能执行此操作"));
}

bool QXGuild::testApplicant(const XString& actor, const XString& applicant) const {
    if (!testRank(actor, GuildPosition_Elder)) return false;
    if (HasMember(applicant)) return refuse("该玩家已经是宗门成员了");
    return findByName(applicants, applicant) || refuse("该玩家并未申请加入宗门");
}

bool QXGuild::AskMemberList(const HeroParts* hero) {
    if (!hero) return false;
    members.clear();
    hasAllMembers_ = false;
    return sendUntilAnswered(kAskForGuildMembers());
}

bool QXGuild::AskApplicantList(const HeroParts* hero) {
    if (!hero) return false;
    applicants.clear();
    return sendUntilAnswered(kAskForApplicants());
}

bool QXGuild::ChangeApplyState(const XString& actor, bool forbid, bool fromServer) {
    if (!fromServer) return testRank(actor, GuildPosition_Elder) && sendRequest(kForbidApplications(forbid));
    flag = uint8_t((flag & ~1) | forbid);
    return true;
}

bool QXGuild::PublicAnnouncement(const XString& actor, const XString& text, bool fromServer) {
    if (!fromServer) return testRank(actor, GuildPosition_Elder) && sendRequest(kAnnounceToGuild(text));
    announcement = text;
    return true;
}

bool QXGuild::Abdicate(const XString& actor, const XString& target) const {
    if (!HasMember(target) || !HasMember(actor)) return false;
    if (!IsGuildMaster(actor)) return refuse("只有宗主才能执行此操作");
    return sendRequest(kAbdicate(target));
}

bool QXGuild::ChangePosition(const XString& actor, const XString& target, int position) const {
    if (position != GuildPosition_Elder && position != GuildPosition_Member) return false;
    if (!HasMember(target) || !testRank(actor, position - 1)) return false;
    if (position == GuildPosition_Elder &&
        std::ranges::count(members, position, &QXGuildMemberInfo::position) >= kMostElders)
        return refuse("长老数量已达到最大");
    return sendRequest(kSetGuildPosition(position, target));
}

bool QXGuild::AgreeApplicant(const XString& actor, const XString& applicant) const {
    if (members.size() >= GetMaxMemberCount()) return refuse("不能再加入更多的成员了");
    return testApplicant(actor, applicant) && sendRequest(kAgreeApplicant(applicant));
}

bool QXGuild::DenyApplicant(const XString& actor, const XString& applicant, bool fromServer) {
    if (fromServer) return ApplicantCanceled(applicant);
    return testApplicant(actor, applicant) && sendRequest(kDenyApplicant(applicant));
}

bool QXGuild::ExpelMember(const XString& actor, const XString& target, bool fromServer) {
    if (fromServer) return MemberLeave(target);
    if (!testRank(actor, GuildPosition_Elder)) return false;
    if (!HasMember(target)) return refuse("该玩家不是宗门成员");
    if (IsGuildMaster(target)) return refuse("宗主不能被开除");
    return sendRequest(kExpelMember(target));
}

bool QXGuild::setNotifyGuildLevel(unsigned seenLevel) {
    notifiedLevel = seenLevel;
    return sendRequest(kGuildLevelSeen(int32_t(seenLevel)));
}

}  // namespace Tarnhold
