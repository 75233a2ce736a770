// The frame of the guild dialog: its two faces, its tabs, and the guild's news for its pages.
#include "Classes/UI/Dialog/guild/guild_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/guild/guild_activity_layer.h"
#include "Classes/UI/Dialog/guild/guild_applicant_layer.h"
#include "Classes/UI/Dialog/guild/guild_info_layer.h"
#include "Classes/UI/Dialog/guild/guild_list_layer.h"
#include "Classes/common/toast.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kTabsTag = 26001, kNoGuildTag = 26002, kCombatTag = 102, kTabDotTag = 3 };

template <class Page>
GuildPage* build(engine::Node* panel) {
    return UIXMLMgr::createLayerWithXmlByPath<Page>(Page::kLayout, panel);
}

struct PageKind {
    int tab;
    GuildPage* (*build)(engine::Node* panel);
};
constexpr PageKind kPages[] = {
    {CGuildLayer::kInfoTab, &build<GuildInfoLayer>},
    {CGuildLayer::kListTab, &build<GuildListLayer>},
    {CGuildLayer::kActivityTab, &build<GuildActivityLayer>},
    {CGuildLayer::kApplicantTab, &build<GuildApplicantLayer>},
};

}  // namespace

const CallbackTable<CGuildLayer> CGuildLayer::callbacks = {
    {"tabGuildInfo", &CGuildLayer::tabChosen},
    {"tabGuildList", &CGuildLayer::tabChosen},
    {"tabActivity", &CGuildLayer::tabChosen},
    {"tabApplicant", &CGuildLayer::tabChosen},
};

bool CGuildLayer::initAfterCreate() {
    if (need(tabs_, kTabsTag)) tabs_->setDelegate(this);
    if (const auto membership = leadSubject(&HeroParts::guildSubject))
        changes_.listen(membership->event, [this](auto... news) { OnGuildChanged(news...); });
    changes_.listen(screens<GuildScreens>().totalCombatValue, [this](int sum) { SetTotalCombatValue(sum); });
    changes_.listen(screens<HeroScreens>().guildValueChanged, [this] { SetTabNotifyVisible(); });
    return true;
}

void CGuildLayer::setVisible(bool visible) {
    if (visible) showFace();
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    SetTabNotifyVisible();
    if (const auto membership = leadSubject(&HeroParts::guildSubject)) membership->UpdataTotalCombatValue();
}

// ---- Pages

void CGuildLayer::showFace() {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    const bool isMember = membership && membership->HasGuild();
    showPart(this, kTabsTag, isMember);
    showPart(this, kNoGuildTag, !isMember);
    if (isMember && isMember_) return;
    isMember_ = isMember;
    if (!isMember) forgetGuild();
    const int firstTab = isMember ? kInfoTab : kListTab;
    if (tabs_) tabs_->activateBtnByTag(firstTab, false);
    switchChildLayer(firstTab);
}

// The next one has other members, applicants and functions.
void CGuildLayer::forgetGuild() {
    std::erase_if(pages_, [](const auto& page) {
        if (page.first != kListTab) page.second->removeFromParent();
        return page.first != kListTab;
    });
}

bool CGuildLayer::BeforeUnitBtnActive(unsigned index) {
    if (tabs_->getBtnTagByIndex(int(index)) != kApplicantTab) return true;
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (membership && membership->isOfficer()) return true;
    const bool mayBeOfficer = membership && membership->IsZhangLao();  // his rank is on its way
    return refuse(mayBeOfficer ? "请稍候" : "你的职位过低，不能开启这个页面");
}

void CGuildLayer::tabChosen(engine::Object* tab) {
    if (const engine::Node* chosen = tab ? tab->asNode() : nullptr) switchChildLayer(chosen->getTag());
}

void CGuildLayer::switchChildLayer(int tab) {
    for (const auto& [otherTab, page] : pages_) {
        page->setVisible(false);
    }
    showPart(this, kCombatTag, tab == kInfoTab);
    if (GuildPage* page = pageOf(tab)) page->setVisible(true);
}

GuildPage* CGuildLayer::pageOf(int tab) {
    if (const auto built = pages_.find(tab); built != pages_.end()) return built->second;
    const auto kind = std::ranges::find(kPages, tab, &PageKind::tab);
    GuildPage* page = kind == std::end(kPages) ? nullptr : kind->build(getPageGround());
    if (page) pages_.emplace(tab, page);
    return page;
}

// ---- News

void CGuildLayer::OnGuildChanged(GuildEvent event, int value, const XString& text) {
    for (const auto& [tab, page] : pages_) {
        page->OnGuildChanged(event, value, text);
    }
    if (event == GuildEvent::Joined || event == GuildEvent::NoGuild || event == GuildEvent::Dismissed)
        showFace();
    SetTabNotifyVisible();
}

// Without members it isn't known yet.
void CGuildLayer::SetTotalCombatValue(int value) {
    setPartText(this, kCombatTag, value ? translateFormat("总战力：%d", value) : XString());
}

void CGuildLayer::SetTabNotifyVisible() {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    if (!membership) return;
    showPart(find(kActivityTab), kTabDotTag, membership->IsShowStationNotify());
    showPart(find(kApplicantTab), kTabDotTag, membership->IsShowCheck());
}

}  // namespace Tarnhold
