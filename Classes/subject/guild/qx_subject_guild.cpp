// Finding, founding, joining and leaving a guild, and the news of the guild as a whole.
#include "Classes/subject/guild/qx_subject_guild.h"

#include "Classes/att/xml_fields.h"
#include "Classes/common/player_name.h"
#include "Classes/common/question.h"
#include "Classes/common/renewals.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/guild.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr uint32_t kMostGuilds = 40'000;

}  // namespace

int QXGuildSubject::SerializeXml(XmlNode& node, int load, int flags) {
    const bool wasMember = HasGuild();
    if (load) loadGuild(node);
    XmlFields x(node, load);
    x("Apply", applications)("Contribute", totalContribution);
    auto spendable = uint32_t(spendableContribution);
    x("ConsumeCon", spendable);
    spendableContribution = int32_t(spendable);
    x(flags ? "MyBit" : "Bit", bits)("QiFuNum", prayerCount)("GuildHelpCount", guildHelpCount);
    if (load && (guild || wasMember))
        fire(!guild ? GuildEvent::NoGuild : wasMember ? GuildEvent::Info : GuildEvent::Joined);
    return 1;
}

// The server may give the whole guild, or only its name.
void QXGuildSubject::loadGuild(XmlNode& node) {
    XmlNode* whole = node.FindFirstNode("guild");
    const XString name = node.FindAttribValue("Name");
    if (!whole && name.IsEmpty()) {
        if (std::exchange(guild, nullptr)) UpdateBD();
        return;
    }
    if (!guild) guild = stl::shared_ptr<QXGuild>::make();
    if (whole) {
        guild->SerializeXml(*whole, 1);
        UpdateBD();
    } else {
        guild->name = name;
    }
}

const XString& QXGuildSubject::heroName() const {
    return owner_->get_ShowName();
}

bool QXGuildSubject::isHero(const XString& name) const {
    return isSameName(name, heroName());
}

bool QXGuildSubject::testInGuild() const {
    return guild || refuse("你还未加入任何宗门");
}

void QXGuildSubject::tellGuild(const XString& line) {
    owner_->chat->Chat_receivedNewMsg(Chat_Guild, line, {}, {}, 0);
}

// ---- Where he stands

bool QXGuildSubject::IsGuildMaster() const {
    return guild && guild->IsGuildMaster(heroName());
}

bool QXGuildSubject::IsZhangLao() const {
    return guild && guild->GetGuildPosition(heroName()) < GuildPosition_Member;
}

bool QXGuildSubject::isOfficer() const {
    return IsGuildMaster() || (IsZhangLao() && guild->HasMember(heroName()));
}

XString QXGuildSubject::GetGuildPosition(const XString& memberName) const {
    if (!guild) return {};
    if (guild->IsGuildMaster(memberName)) return translate("宗主");
    return guild->GetGuildPosition(memberName) == GuildPosition_Elder ? translate("长老") : "";
}

bool QXGuildSubject::HasApplyGuild(const XString& guildName) const {
    return findByName(applications, guildName);
}

bool QXGuildSubject::IsShowStationNotify() const {
    return guild && owner_->GetSingleValue(SingleValue_Guild) != 1;
}

bool QXGuildSubject::IsShowCheck() const {
    return IsGuildMaster() && !guild->applicants.empty();
}

// ---- Finding a guild

bool QXGuildSubject::CreateNewGuild(const XString& guildName) {
    if (guildName.IsEmpty()) return false;
    if (guild) return refuse("退出当前所在宗门才能建立新的宗门");
    return owner_->testPay(Money_Gold, kFoundingGold) && sendRequest(kFoundGuild(guildName));
}

// The stamp goes with a page that the player turns back to.
bool QXGuildSubject::AskGuildList(int, unsigned start) {
    const uint32_t stamp = start <= lastListStart_ ? listStamp_ : 0;
    lastListStart_ = start;
    return sendUntilAnswered(kAskForGuilds(int32_t(stamp), int32_t(start)));
}

void QXGuildSubject::UpdateGuildList(const NetPacket_SynchGuildList& page) {
    if (page.start > page.total || page.total > kMostGuilds) return;
    if (page.start == 0) listStamp_ = page.stamp;
    if (guildList.size() > page.total) guildList.resize(page.total);
    if (page.start == page.total) return fire(GuildEvent::ListPage, -1);

    guildList.resize(page.total);
    const size_t rows = std::min<size_t>(page.total - page.start, page.guilds.size());
    std::copy_n(page.guilds.begin(), rows, guildList.begin() + page.start);
    if (page.start == 0) {
        rankedGuildNames.clear();
        _tovicSplitStringA(page.rankedNames, ';', rankedGuildNames, 1);
    }
    fire(GuildEvent::ListPage, int(page.start));
}

bool QXGuildSubject::ApplyGuild(const XString& guildName, bool fromServer) {
    if (guildName.IsEmpty()) return false;
    if (fromServer) {
        if (!HasApplyGuild(guildName)) applications.push_back(guildName);
        fire(GuildEvent::Applied, 0, guildName);
        toastWith(translateFormat("你向宗门<%s>递交了加入申请", guildName.c_str()), 5);
        return true;
    }
    if (applications.size() >= kMostApplications)
        return refuseWith(translateFormat("最多只能向%d个宗门递交申请", kMostApplications));
    if (HasApplyGuild(guildName)) return refuse("已向该宗门递交过申请了");
    return sendRequest(kApplyToGuild(guildName));
}

bool QXGuildSubject::CancelApply(const XString& guildName, bool fromServer) {
    if (guildName.IsEmpty()) return false;
    if (!fromServer) {
        if (!HasApplyGuild(guildName)) return refuse("你未向该宗门递交过申请");
        return sendRequest(kWithdrawApplication(guildName));
    }
    if (!eraseByName(applications, guildName)) return false;
    toastWith(translateFormat("你取消了向宗门<%s>递交的加入申请", guildName.c_str()), 5);
    fire(GuildEvent::ApplicationEnded, 0, guildName);
    return true;
}

void QXGuildSubject::ApplyDenied(const XString& guildName) {
    if (!eraseByName(applications, guildName)) return;
    toastWith(translateFormat("宗门<%s>拒绝了你递交的加入申请", guildName.c_str()), 5);
    fire(GuildEvent::ApplicationEnded, -1, guildName);
}

void QXGuildSubject::UpdateGuildInfo(const NetPacket_SynchGuildInfo& packet) {
    const bool joins = !guild;
    if (joins) guild = stl::shared_ptr<QXGuild>::make();
    guild->initByNetPacket(packet);
    totalContribution = packet.heroContribution;
    applications.clear();
    owner_->unit().ShowNameLabel();
    if (joins && !IsGuildMaster()) {
        closeToast();  // the receipt of his application may have just come, and would swallow the welcome
        toastWith(translateFormat("你加入了宗门<%s>", guild->name.c_str()), 5);
    }
    UpdateBD();
    ++stateRenewals;
    fire(joins ? GuildEvent::Joined : GuildEvent::Info);
}

// ---- Leaving it

bool QXGuildSubject::LeaveGuild() {
    if (!testInGuild()) return false;
    return IsGuildMaster() ? refuse("宗主不能离开宗门") : sendRequest(kLeaveGuild());
}

bool QXGuildSubject::DismissGuild() {
    if (!testInGuild()) return false;
    return IsGuildMaster() ? sendRequest(kDismissGuild()) : refuse("只有宗主才能执行此操作");
}

void QXGuildSubject::GuildDismissed() {
    loseGuild(GuildEvent::Dismissed);
    tellWith(translate("你所在的宗门被解散了"), nullptr, translate("确  定"));
}

void QXGuildSubject::loseGuild(GuildEvent how) {
    guild = nullptr;
    totalContribution = 0;
    fire(how);
    owner_->unit().ShowNameLabel();
    UpdateBD();
}

// ---- Life in it

bool QXGuildSubject::Talk(const XString& text) {
    return !text.IsEmpty() && testInGuild() &&
           sendUntilAnswered(NetPacket_Msg::said(Chat_Guild, text, heroName()));
}

bool QXGuildSubject::PublicAnnouncement(const XString& text, bool fromServer) {
    if (!fromServer)
        return !text.IsEmpty() && testInGuild() && guild->PublicAnnouncement(heroName(), text, false);
    if (!guild) {
        fire(GuildEvent::NoGuild);
        return false;
    }
    guild->PublicAnnouncement(heroName(), text, true);
    tellGuild(translate("[公告]") + text);
    fire(GuildEvent::Announcement, 0, text);
    return true;
}

bool QXGuildSubject::ChangeApplyState(bool forbid, bool fromServer) {
    if (!fromServer) return testInGuild() && guild->ChangeApplyState(heroName(), forbid, false);
    if (!guild) {
        fire(GuildEvent::NoGuild);
        return false;
    }
    guild->ChangeApplyState(heroName(), forbid, true);
    toast(forbid ? "已禁止其他玩家申请加入宗门" : "已允许其他玩家申请加入宗门");
    fire(GuildEvent::ApplyState);
    return true;
}

void QXGuildSubject::UpdateGuildRank(unsigned rank) {
    if (!guild) return;
    const int before = int(std::exchange(guild->rank, rank)), now = int(rank);
    const bool isRanked = before != 0 && now != 0;
    if (isRanked && now < before)
        tellGuild(translateFormat("宗门排名从【第%d名】升到了【第%d名】，大家鼓爪庆祝啊~", before, now));
    if (isRanked && now > before)
        tellGuild(translateFormat("宗门排名从【第%d名】降到了【第%d名】，大家要努力啊。。。", before, now));
    fire(GuildEvent::Rank, now);
}

void QXGuildSubject::UpdateGuildExp(unsigned exp) {
    if (!guild) return;
    guild->GuildAddExp(exp);
    fire(GuildEvent::Exp, int(exp));
}

void QXGuildSubject::UpdateGuildSavingContribution(unsigned value) {
    if (!guild) return;
    guild->saving = value;
    fire(GuildEvent::Saving, int(value));
}

void QXGuildSubject::UpdateGuildClearTime(int64_t time) {
    if (!guild) return;
    guild->clearTime = time;
    UpdateGuildSavingContribution(0);
    fire(GuildEvent::ClearTime);
}

}  // namespace Tarnhold
