#include "Classes/UI/Dialog/guild/guild_info_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/level_bar.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/guild/edit_announcement_layer.h"
#include "Classes/UI/Dialog/guild/guild_member_edit.h"
#include "Classes/UI/Dialog/guild/guild_member_unit.h"
#include "Classes/UI/Dialog/guild/guild_society_btns_layer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/guild_tables.h"
#include "Classes/common/player_name.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kListTag = 26102,
    kNameTag = 26103,
    kLevelTag = 26104,
    kMembersTag = 26105,
    kRankTag = 26106,
    kExpBarTag = 26107,
    kExpTag = 26108,
    kAnnouncementTag = 26109,
    kMasterTag = 26112,
    kLeaveTag = 26101,
    kAnnounceTag = 26110,
    kDismissTag = 26111,
};

bool isListedBefore(const QXGuildMemberInfo& one, const QXGuildMemberInfo& other) {
    if (one.position() != other.position()) return one.position() < other.position();
    return one.contribution > other.contribution;
}

}  // namespace

const CallbackTable<GuildInfoLayer> GuildInfoLayer::callbacks = {
    {"btnAnnouncement", &GuildInfoLayer::btnAnnouncement},
    {"btnLeave", &GuildInfoLayer::btnLeave},
    {"btnDismiss", &GuildInfoLayer::btnDismiss},
};

bool GuildInfoLayer::initAfterCreate() {
    buttons_ =
        UIXMLMgr::createLayerWithXmlByPath<GuildSocietyBtnsLayer>(GuildSocietyBtnsLayer::kLayout, this);
    if (!buttons_) return false;
    buttons_->setListener(this, &GuildInfoLayer::onOpenEditMemeber);
    CommonPageScroll* list = nullptr;
    if (!need(list, kListTag)) return true;
    rows_.init<GuildMemberUnit>(*list, "guild_mem_unit", [this](GuildMemberUnit& row, int index) {
        row.initData(members_[size_t(index)]);
        row.setListener(this, &GuildInfoLayer::onListUnitClicked);
    });
    return true;
}

void GuildInfoLayer::setVisible(bool visible) {
    GuildPage::setVisible(visible);
    if (!visible) return;
    buttons_->setVisible(false);
    askForMembers();
}

void GuildInfoLayer::askForMembers() {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (!membership || !membership->HasGuild() || membership->guild->hasAllMembers()) return;
    membership->AskMemberList();
    WaitingNote::awaitAnswers(*this, find(kListTag));
}

// ---- News

void GuildInfoLayer::OnGuildChanged(GuildEvent event, int, const XString&) {
    infoIsStale_ = true;
    if (event == GuildEvent::Info && isVisible()) askForMembers();  // the connection may have been lost
    if (event == GuildEvent::MemberJoined || event == GuildEvent::MemberLeft ||
        event == GuildEvent::MemberChanged || event == GuildEvent::MemberList)
        listIsStale_ = true;
}

// Much may change at once: it is shown once, and only if somebody looks.
void GuildInfoLayer::visit() {
    if (isVisible() && std::exchange(listIsStale_, false)) updateList();
    if (isVisible() && std::exchange(infoIsStale_, false)) updateInfo();
    GuildPage::visit();
}

void GuildInfoLayer::updateInfo() {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (!membership || !membership->HasGuild()) return;
    const QXGuild& guild = *membership->guild;
    setPartText(this, kNameTag, guild.name);
    setPartText(this, kMasterTag, guild.master);
    setPartText(this, kLevelTag, numberText(guild.level));
    setPartText(this, kRankTag, numberText(guild.rank));
    setPartText(this, kMembersTag,
                numberText(guild.GetMemberCount()) + "/" + numberText(guild.GetMaxMemberCount()));
    setPartText(this, kAnnouncementTag,
                guild.announcement.IsEmpty() ? XString(translate("你家宗主很懒，什么公告都没发布"))
                                             : guild.announcement);
    updateExp(guild);

    const bool isMaster = membership->IsGuildMaster();
    showPart(this, kLeaveTag, !isMaster);
    showPart(this, kDismissTag, isMaster);
    showPart(this, kAnnounceTag, isMaster || membership->isOfficer());
}

void GuildInfoLayer::updateExp(const QXGuild& guild) {
    const auto* level = rowOrLast(guildTables().guildLevels, guild.level);
    const float percent = level && level->exp > 0 ? float(guild.exp) / float(level->exp) * 100 : 0;
    XString text;
    text.Format("%.2f%%", percent);
    setPartText(this, kExpTag, text);
    if (auto* bar = find<CProgressTimer>(kExpBarTag)) runLevelBar(*bar, percent);
}

void GuildInfoLayer::updateList() {
    buttons_->setVisible(false);  // the rows change places
    members_.clear();
    if (const auto membership = leadSubject(&HeroParts::guildSubject); membership && membership->HasGuild()) {
        members_ = membership->guild->members;
        std::ranges::stable_sort(members_, isListedBefore);
        buttons_->setExpelBtnVisible(membership->isOfficer());
    }
    rows_.update(int(members_.size()));
    updateEditor();
}

// A member who has left can't be managed any more.
void GuildInfoLayer::updateEditor() {
    if (!editor_ || !editor_->isVisible()) return;
    const auto* member = findByName(members_, editor_->getMemberName());
    member ? editor_->initData(*member) : editor_->setVisible(false);
}

// ---- What can be done

void GuildInfoLayer::onListUnitClicked(engine::Node* row) {
    buttons_->openOver(*row, static_cast<GuildMemberUnit*>(row)->getMemberName());
}

void GuildInfoLayer::onOpenEditMemeber(engine::Node*) {
    const auto* member = findByName(members_, buttons_->getTargetName());
    if (!member) return;
    if (openPopup(editor_)) editor_->initData(*member);
}

void GuildInfoLayer::btnAnnouncement(engine::Object*) {
    openPopup(announcement_);
}

void GuildInfoLayer::btnLeave(engine::Object*) {
    askForGuild(translate("确定要离开宗门么？\n你的贡献值将被清空！"),
                [](QXGuildSubject& membership) { membership.LeaveGuild(); });
}

void GuildInfoLayer::btnDismiss(engine::Object*) {
    askForGuild(translate("确定要解散宗门么？\n宗门的等级经验以及成员的贡献值都将被清空！"),
                [](QXGuildSubject& membership) { membership.DismissGuild(); });
}

}  // namespace Tarnhold
