#include "Classes/UI/Dialog/guild/guild_help_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/guild/guild_help_info_layer.h"
#include "Classes/UI/Dialog/guild/guild_help_unit.h"
#include "Classes/UI/Dialog/guild/guild_page.h"
#include "Classes/UI/Dialog/stages/battle_dlevel_choose_layer.h"
#include "Classes/UI/Dialog/stages/stage_dialogs.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/guild.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kRowsTag = 310001, kCountTag = 310010, kNobodyTag = 310011;

std::vector<QXGuildMemberInfo> othersByStrength(const QXGuild& guild) {
    std::vector<QXGuildMemberInfo> others = guild.members;
    std::erase_if(others, [](const QXGuildMemberInfo& member) { return isHeroHimself(member.name); });
    std::ranges::sort(others, std::greater(), &QXGuildMemberInfo::combat);
    return others;
}

}  // namespace

bool GuildHelpLayer::initAfterCreate() {
    findOrMake(list_, kRowsTag);
    rows_.init<GuildHelpUnit>(*list_, "guild_help_info", [this](GuildHelpUnit& row, int index) {
        row.refresh(members_[size_t(index)]);
        row.clickEvent += {this, &GuildHelpLayer::onHelpClicked};
    });
    auto& screen = screens<GuildHelpScreens>();
    helpNews_.listen(screen.helperCame, [this](const NetPacket_GuildHelpInfo& info) {
        if (helper_) helper_->refresh(info);
    });
    helpNews_.listen(screen.confirmed, [this](HeroParts& hero) { enterStage(hero); });
    helpNews_.listen(screen.stageBegins, [this](HeroParts& hero) { lendFigures(hero); });
    return true;
}

CBattleDLevelChooseLayer* GuildHelpLayer::levels() const {
    return dynamic_cast<CBattleDLevelChooseLayer*>(getParent());
}

void GuildHelpLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    memberNews_.clear();
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (!visible || !membership || !membership->HasGuild()) return;
    memberNews_.listen(membership->event, [this](GuildEvent event, int, const XString&) {
        if (event == GuildEvent::MemberList) renew();
    });
    if (!membership->guild->hasAllMembers()) askAgain();
    list_->setChoosedPageIndex(0, false, true);
}

// The arrow to the fight has made way for it.
void GuildHelpLayer::callbackVisibleFalse() {
    CommonFullScreenFuncLayer::callbackVisibleFalse();
    CLeadInfoLayer::ShowStepOf(getParent());
}

// ---- The members

void GuildHelpLayer::askAgain() {
    if (const auto membership = leadSubject(&HeroParts::guildSubject)) membership->AskMemberList();
}

void GuildHelpLayer::renew() {
    const auto hero = leadUnit();
    const auto guild = ownGuild();
    if (!guild) return;
    setPartText(this, kCountTag, translateFormat("宗门援助次数:%d", hero->guildSubject->getHelpsLeft()));
    members_ = othersByStrength(*guild);
    rows_.update(int(members_.size()));
    showPart(this, kNobodyTag, members_.empty() && guild->hasAllMembers());
}

void GuildHelpLayer::onHelpClicked(const XString& name) {
    if (!helper_) {
        helper_ = UIXMLMgr::createLayerWithXmlByPath<GuildHelpInfoLayer>(GuildHelpInfoLayer::kLayout, this);
        if (!helper_) return;
        helpNews_.listen(helper_->called,
                         [this](const NetPacket_GuildHelpInfo& called) { callHelper(called); });
    }
    helper_->setVisible(true);
    helper_->ask(name);
}

// ---- Calling one

void GuildHelpLayer::callHelper(const NetPacket_GuildHelpInfo& helper) {
    const auto hero = leadUnit();
    if (!hero || !hero->guildSubject || !levels()) return;
    if (hero->guildSubject->getHelpsLeft() == 0) return toast("今日援助次数已用尽");
    call_ = {helper, levels()->getChosenLevel()};
    hero->guildSubject->helpsBeforeCall = hero->guildSubject->guildHelpCount;
    sendUntilAnswered(kCallHelper(helper.name));
    hero->chat->Chat_sayMsg(Chat_Guild,
                            translateFormat("%s请求%s援助，副本轻轻松松5星过关", hero->get_ShowName().c_str(),
                                            helper.name.c_str()),
                            {});
    helper_->setVisible(false);
    setVisible(false);
    levels()->setVisible(false);
}

// Whatever the player looks at by now, he enters the level for which he has called.
void GuildHelpLayer::enterStage(HeroParts& hero) {
    if (!call_ || !levels()) return;
    call_->isAgreed = true;
    levels()->enterLevel(hero, call_->level);
    logStageChoice(Log_StageEntry, 0);
}

void GuildHelpLayer::lendFigures(HeroParts& hero) {
    if (!call_ || !call_->isAgreed) return;
    hero.figures->GuildHelp(call_->helper.stats, call_->helper.combat);
    call_.reset();
}

}  // namespace Tarnhold
