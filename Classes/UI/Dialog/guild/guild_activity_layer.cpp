#include "Classes/UI/Dialog/guild/guild_activity_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/guild/guild_hall_layer.h"
#include "Classes/UI/Dialog/guild/guild_learning_layer.h"
#include "Classes/common/servers_clock.h"
#include "Classes/common/toast.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

enum Tag {
    kHallTag = 26302,
    kHallLockTag = 26305,
    kSavingTag = 26310,
    kClearTimeTag = 26311,
    kContributionTag = 26312,
    kAcademyLockTag = 26313,
    kNoticeTag = 26330,
};
constexpr int kHallDotTag = 1, kNoticeDotTag = 7;
constexpr int kMostSaving = 1000;

struct Lock {
    int tag;
    unsigned function;
};
constexpr Lock kLocks[] = {{26306, 0},
                           {kHallLockTag, QXGuildSubject::kHall},
                           {26309, 3},
                           {kAcademyLockTag, QXGuildSubject::kAcademy},
                           {26307, 5}};

QXGuildSubject* membership() {
    return leadSubject(&HeroParts::guildSubject);
}

}  // namespace

const CallbackTable<GuildActivityLayer> GuildActivityLayer::callbacks = {
    {"Lottery", &GuildActivityLayer::openHall},         {"Ceremony", &GuildActivityLayer::openHall},
    {"Contribution", &GuildActivityLayer::openAcademy}, {"GongGao", &GuildActivityLayer::openNotice},
    {"CangKuBtn", &GuildActivityLayer::openWorship},    {"HouShanBtn", &GuildActivityLayer::openLater},
    {"NeiTangBtn", &GuildActivityLayer::openLater},
};

bool GuildActivityLayer::initAfterCreate() {
    giftTaken_ = screens<HeroScreens>().guildValueChanged.subscribe([this] { renew(); });
    return true;
}

void GuildActivityLayer::setVisible(bool visible) {
    GuildPage::setVisible(visible);
    if (visible) SetGongGaoNotifyVisible();
}

// ---- What it shows

// What the guild's level has not opened yet is locked.
void GuildActivityLayer::renew() {
    const auto subject = membership();
    if (!subject) return;
    for (const Lock& lock : kLocks)
        showPart(this, lock.tag, !subject->IsStartFunction(lock.function));
    showPart(find(kHallTag), kHallDotTag, subject->IsShowStationNotify());
    const auto guild = ownGuild();
    setPartText(this, kSavingTag, numberText(guild ? guild->saving : 0) + "/" + numberText(kMostSaving));
    updateClearGuildTime();
    if (auto* value = find<IconValueCtl>(kContributionTag))
        value->setValue(subject->get_ConsumeContribution());
}

// A new level of the guild is news once.
void GuildActivityLayer::SetGongGaoNotifyVisible() {
    const auto guild = ownGuild();
    const bool isNews = guild && guild->notifiedLevel < guild->level;
    showPart(find(kNoticeTag), kNoticeDotTag, isNews);
    if (isNews) guild->setNotifyGuildLevel(guild->level);
}

// The server gives the time of day as a clock on the wall shows it.
void GuildActivityLayer::updateClearGuildTime() {
    auto* countdown = find<TimeCountCtl>(kClearTimeTag);
    if (!countdown) return;
    tzset();
    const auto guild = ownGuild();
    const int64_t left = guild ? uint32_t(guild->clearTime) + timezone - serversTime() : 0;
    countdown->countDown(left);
}

void GuildActivityLayer::OnGuildChanged(GuildEvent event, int, const XString&) {
    constexpr GuildEvent kHallNews[] = {GuildEvent::Joined, GuildEvent::Level, GuildEvent::Exp,
                                        GuildEvent::SpendableChanged};
    renew();
    if (!std::ranges::count(kHallNews, event)) return;
    if (hall_) hall_->renew();
    if (academy_) academy_->UpdateGuildInfo();
}

// ---- The ways into it

void GuildActivityLayer::openHall(engine::Object*) {
    const engine::Node* lock = find(kHallLockTag);
    if (!lock || !lock->isVisible()) openPopup(hall_);
}

void GuildActivityLayer::openAcademy(engine::Object*) {
    const engine::Node* lock = find(kAcademyLockTag);
    if (!lock || !lock->isVisible()) openPopup(academy_);
}

void GuildActivityLayer::openNotice(engine::Object*) {
    openGuildGongGaoDialog();
}

void GuildActivityLayer::openWorship(engine::Object*) {
    const auto worship = leadSubject(&HeroParts::expActivitySubject);
    if (worship) worship->SynchInfo();
}

void GuildActivityLayer::openLater(engine::Object*) {
    toast("此功能还未开启");
}

}  // namespace Tarnhold
