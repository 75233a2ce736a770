#include "Classes/UI/Dialog/guild/guild_hall_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/guild/donation_row.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/vip_tables.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kRaiseTag = 101,
    kNextStaminaTag = 104,
    kNextGoldTag = 105,
    kGuildTag = 1001,
    kPrayersTag = 1002,
    kStaminaTag = 4113,
    kTakeTag = 4114,
    kNextLevelTag = 4115,
    kTakenTag = 4116,
    kGoldTag = 4123,
};
enum GuildBoxTag { kLevelTag = 3, kExpTag = 5, kExpCaptionTag = 102 };
constexpr unsigned kKinds = 3;
constexpr int kFirstRowTag = 2, kCountTag = 6;  // the last row has the day's count

constexpr unsigned kTaken = 1;  // SingleValue_Guild
constexpr int kMostLevel = 10;

}  // namespace

const CallbackTable<CGuildHallLayer> CGuildHallLayer::callbacks = {
    {"btnContribution0", &CGuildHallLayer::btnContribution0},
    {"btnContribution1", &CGuildHallLayer::btnContribution1},
    {"btnContribution2", &CGuildHallLayer::btnContribution2},
    {"btnOkUp", &CGuildHallLayer::btnOkUp},
    {"btnOkGet", &CGuildHallLayer::btnOkGetTiLi},
};

// The tags repeat from box to box.
bool CGuildHallLayer::needParts(const engine::Node* box, std::initializer_list<int> tags) const {
    return std::ranges::all_of(tags, [&](int tag) {
        const bool found = findControl(box, tag);
        if (!found) NodeUtil::logMissingControl(*this, tag);
        return found;
    });
}

bool CGuildHallLayer::initAfterCreate() {
    if (!needParts(this, {kRaiseTag, kTakeTag, kGuildTag, kPrayersTag}) ||
        !needParts(find(kGuildTag), {kLevelTag, kExpTag, kExpCaptionTag}))
        return false;
    for (unsigned kind = 0; kind < kKinds; ++kind) {
        if (!needParts(rowOf(kind), {kDonationTextTag, kDonationPriceTag})) return false;
    }
    enablePart(this, kRaiseTag, false);
    enablePart(this, kTakeTag, false);
    fillRows();
    news_.listen(screens<GuildScreens>().hallChanged, [this] { renew(); });
    news_.listen(screens<HeroScreens>().guildValueChanged, [this] { renew(); });
    news_.listen(screens<HeroScreens>().vipLevelChanged, [this] { renew(); });
    return true;
}

const engine::Node* CGuildHallLayer::rowOf(unsigned kind) const {
    return findControl(find(kPrayersTag), kFirstRowTag + int(kind));
}

void CGuildHallLayer::fillRows() {
    for (unsigned kind = 0; kind < kKinds; ++kind)
        showDonation(rowOf(kind), kind, "增加%d点灵气获得%d点贡献值");
    auto* price = findControl<IconValueCtl>(rowOf(1), kDonationPriceTag);
    if (price) price->setString(MoneyConvert(price->getValue()));
}

// ---- What it shows

void CGuildHallLayer::renew() {
    const auto hero = leadHero();
    if (!hero || !hero->guildSubject || !hero->guildSubject->HasGuild()) return;
    const QXGuild& guild = *hero->guildSubject->GetGuild();
    showLevel(guild);
    showGifts(guild, hero->GetSingleValue(SingleValue_Guild) == kTaken);
    showPrayers(*hero, hero->guildSubject->prayerCount);
}

void CGuildHallLayer::showLevel(const QXGuild& guild) {
    const engine::Node* box = find(kGuildTag);
    const GuildLevelAtt* level = rowOrLast(guildTables().guildLevels, guild.level);
    setPartText(box, kLevelTag, numberText(guild.level));
    enablePart(this, kRaiseTag, level && int64_t(guild.exp) >= level->exp);
    if (level) setPartText(box, kExpTag, numberText(guild.exp) + "/" + numberText(level->exp));
}

void CGuildHallLayer::showGifts(const QXGuild& guild, bool taken) {
    if (const GuildLevelAtt* level = rowOrLast(guildTables().guildLevels, guild.level)) {
        setPartText(this, kStaminaTag, numberText(level->dailyStamina));
        setPartText(this, kGoldTag, numberText(level->dailyGold));
    }
    enablePart(this, kTakeTag, !taken);
    showPart(this, kTakenTag, taken);

    const int nextLevel = guild.level + 1;
    const GuildLevelAtt* next = rowOrNothing(guildTables().guildLevels, nextLevel);
    for (const int tag : {kNextLevelTag, kNextStaminaTag, kNextGoldTag})
        showPart(this, tag, next && nextLevel <= kMostLevel);
    if (!next) return;
    setPartText(this, kNextLevelTag, translateFormat("宗门达到%d级", nextLevel));
    setPartText(this, kNextStaminaTag, translateFormat("领取体力：%d", next->dailyStamina));
    setPartText(this, kNextGoldTag, translateFormat("领取元宝：%d", next->dailyGold));
}

// Who has prayed enough comes back another day, or with a higher VIP level.
void CGuildHallLayer::showPrayers(const HeroParts& hero, int prayers) {
    const VipCapability* vip = hero.vip();
    const int limit = vip ? vip->guildPrayers : 0;
    for (unsigned kind = 0; kind < kKinds; ++kind)
        enablePart(rowOf(kind), kDonationButtonTag, prayers < limit);
    setPartText(
        rowOf(kKinds - 1), kCountTag,
        translateFormat("VIP%d特权次数：%d/%d次", int(hero.get_VipLevel()), std::min(prayers, limit), limit));
}

// ---- What it asks the server for

void CGuildHallLayer::pray(unsigned kind) {
    if (const auto membership = leadSubject<QXGuildSubject>()) membership->Activity_Contribution(kind);
}

void CGuildHallLayer::btnOkUp(engine::Object*) {
    if (const auto membership = leadSubject<QXGuildSubject>()) membership->SureUp();
}

void CGuildHallLayer::btnOkGetTiLi(engine::Object*) {
    const auto hero = leadHero();
    if (hero && hero->guildSubject && hero->GetSingleValue(SingleValue_Guild) != kTaken)
        hero->guildSubject->OnGetTiLi();
}

}  // namespace Tarnhold
