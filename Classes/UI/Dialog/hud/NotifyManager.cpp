// Which buttons of the HUD carry a red dot, and which model says when it shows.
#include "Classes/UI/Dialog/hud/NotifyManager.h"

#include <algorithm>

#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/game/NotifyRedPoint.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/requests/famous.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

constexpr OpenMainBtnClassify kDottedFunctions[] = {OpenMainBtn_CultureGod, OpenMainBtn_Forge,
                                                    OpenMainBtn_Skill, OpenMainBtn_Famous, OpenMainBtn_Guild};

// The hero joins or leaves, another becomes the master, somebody applies or has his answer.
constexpr GuildEvent kGuildDotNews[] = {GuildEvent::Joined,          GuildEvent::NoGuild,
                                        GuildEvent::Dismissed,       GuildEvent::Info,
                                        GuildEvent::ApplicantList,   GuildEvent::ApplicantAdded,
                                        GuildEvent::ApplicantDenied, GuildEvent::ApplicantWithdrew,
                                        GuildEvent::MemberJoined};

}  // namespace

bool NotifyManager::init(const std::vector<MainFuncBtn*>* buttons, engine::Node* totalDot) {
    buttons_ = buttons;
    totalDot_ = totalDot;
    subscriptions_ = {
        screens<RedDotScreens>().refreshAll.subscribe([this] { RefreshAllVisible(); }),
        screens<RedDotScreens>().show.subscribe([this](auto... dot) { SetNotifyVisible(dot...); }),
        screens<HeroScreens>().guildValueChanged.subscribe([this] { showGuildDot(); }),
        screens<ClockScreens>().serverTime.subscribe([this](int seconds) { AddSchedule(seconds); }),
        screens<GameActivityScreens>().worshipped.subscribe([this] { awaitNextWorship(); })};
    if (const auto guild = leadSubject(&HeroParts::guildSubject))
        subscriptions_.push_back(guild->event.subscribe([this](GuildEvent news, int, const XString&) {
            if (std::ranges::count(kGuildDotNews, news)) showGuildDot();
            if (news == GuildEvent::NoGuild || news == GuildEvent::Dismissed)
                unschedule(&NotifyManager::ScheduleShowGuiBaiNotifyOrFalse);
        }));
    return true;
}

void NotifyManager::AutoAddAllMainBtnNotify() {
    const auto hero = leadUnit();
    if (!hero) return;
    for (MainFuncBtn* button : *buttons_) {
        const OpenMainBtnClassify function = button->getFuncClassify();
        if (!std::ranges::count(kDottedFunctions, function) || m_mapNotifyPoints.contains(function) ||
            !hero->functions->IsFuncOpened(function))
            continue;
        auto* dot = UIXMLMgr::createNodeFromCommonCtlName<NotifyRedPoint>("notify_red_point");
        if (dot && dot->initialization(button, CtrlShape_Round)) AddNotifyPoint(function, dot);
    }
    RefreshAllVisible();
}

void NotifyManager::AddNotifyPoint(unsigned id, NotifyRedPoint* dot) {
    if (dot) m_mapNotifyPoints.try_emplace(id, dot);
}

void NotifyManager::SetNotifyVisible(unsigned id, bool visible) {
    showDot(id, visible);
    showTotalDot();
}

void NotifyManager::RefreshAllVisible() {
    if (const auto hero = leadUnit(); hero && !m_mapNotifyPoints.empty()) {
        auto ask = [this](OpenMainBtnClassify function, const auto& model) {
            if (model && m_mapNotifyPoints.contains(function)) showDot(function, model->IsShowNotify());
        };
        ask(OpenMainBtn_CultureGod, hero->cultureGodSubject);
        ask(OpenMainBtn_Forge, hero);
        ask(OpenMainBtn_Skill, hero->skillSubject);
        if (hero->famousSubject) {
            hero->famousSubject->InitVisitList();
            // After a lost line each slot of the bags comes again, and with it a refresh.
            if (!unansweredRequests().awaits(kAskForVisitTimes.id)) hero->famousSubject->SynVisitTime();
        }
        ask(OpenMainBtn_Famous, hero->famousSubject);
        ask(OpenMainBtn_Guild, hero->guildSubject);
    }
    showTotalDot();
}

void NotifyManager::showGuildDot() {
    const auto guild = leadSubject(&HeroParts::guildSubject);
    if (guild) SetNotifyVisible(OpenMainBtn_Guild, guild->IsShowNotify());
}

void NotifyManager::showDot(unsigned id, bool visible) {
    const auto found = m_mapNotifyPoints.find(id);
    if (found != m_mapNotifyPoints.end() && found->second) found->second->setVisible(visible);
}

void NotifyManager::showTotalDot() {
    if (!totalDot_) return;
    totalDot_->setVisible(std::ranges::any_of(
        m_mapNotifyPoints, [](const auto& entry) { return entry.second && entry.second->isVisible(); }));
}

// ---- The worship

void NotifyManager::AddSchedule(int seconds) {
    m_nGuiBaiTime = secondsFromNow(seconds);
    schedule(&NotifyManager::ScheduleShowGuiBaiNotifyOrFalse, 1);
}

// The dot has called him to this one, and calls again when the next is due.
void NotifyManager::awaitNextWorship() {
    const auto worship = leadSubject(&HeroParts::expActivitySubject);
    if (!worship) return;
    showGuildDot();
    // He may have been quicker than the call.
    unschedule(&NotifyManager::ScheduleShowGuiBaiNotifyOrFalse);
    if (worship->usesToday < worship->kUsesEachDay) AddSchedule(int(cooldownLeft(worship->cooldown)));
}

// A worship that is due lights the dot even when the day's are used up.
void NotifyManager::ScheduleShowGuiBaiNotifyOrFalse(float) {
    const auto hero = leadUnit();
    if (!hero) return;
    const auto& worship = hero->expActivitySubject;
    const bool usedUp = worship && worship->usesToday >= worship->kUsesEachDay;
    const bool due = secondsUntil(m_nGuiBaiTime) <= 0;
    if (due) SetNotifyVisible(OpenMainBtn_Guild, true);
    if (due || usedUp) unschedule(&NotifyManager::ScheduleShowGuiBaiNotifyOrFalse);
}

}  // namespace Tarnhold
