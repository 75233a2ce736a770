// The worship; the layout is ui_config_guibai.xml.
#include "Classes/UI/Dialog/activities/worship_layer.h"

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/guild_tables.h"
#include "Classes/map/shape_function.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kUsesTag = 30000,
    kWorshipTag,
    kCooldownTag,
    kEffectTag,
    kBonusTag = 31002,
    kGuildLevelTag,
    kGuildBonusTag,
    kHarvestTag = 31007,
};

constexpr int kBonusPercent = 50;

}  // namespace

const CallbackTable<GuiBaiLayer> GuiBaiLayer::callbacks = {
    {"btnGuiBai", &GuiBaiLayer::btnGuiBaiCallback},
};

bool GuiBaiLayer::initAfterCreate() {
    worshipped_ = screens<GameActivityScreens>().worshipped.subscribe([this] {
        renew();
        ShowAnim();
    });
    return true;
}

void GuiBaiLayer::renew() {
    const auto worship = leadSubject(&HeroParts::expActivitySubject);
    if (!worship) return;
    const int usesLeft = worship->kUsesEachDay - std::max(worship->usesToday, 0);
    const auto wait = cooldownLeft(worship->cooldown);
    setPartText(this, kUsesTag, numberText(usesLeft) + "/" + numberText(worship->kUsesEachDay));
    enablePart(this, kWorshipTag, wait == 0 && usesLeft > 0);
    showPart(this, kCooldownTag, wait > 0);
    if (auto* clock = find<TimeCountCtl>(kCooldownTag)) {
        clock->setListener(this, &GuiBaiLayer::OnCDTimerOut);
        clock->countDown(wait);
    }
    setPartText(this, kBonusTag, translateFormat("经验额外加成%d%%", kBonusPercent));
    setPartText(this, kHarvestTag, " +" + numberText(worship->harvestedExp));
    showGuild();
}

void GuiBaiLayer::showGuild() {
    const auto guilds = leadSubject(&HeroParts::guildSubject);
    if (!guilds || !guilds->HasGuild()) return;
    const int level = guilds->GetGuild()->level;
    const GuildLevelAtt* row = rowOrLast(guildTables().guildLevels, level);
    setPartText(this, kGuildLevelTag, translateFormat("宗门等级%d级:", level));
    setPartText(this, kGuildBonusTag, translateFormat("经验额外加成%d%%", row ? row->worshipExpPercent : 0));
}

void GuiBaiLayer::ShowAnim() {
    constexpr unsigned kWorshipEffect = 27;  // in "ImgPath"
    constexpr float kAbove = 30;
    engine::Node* place = find(kEffectTag);
    if (!place) return;
    const engine::Size size = place->getContentSize();
    ShapeFunction::AddDelayRemoveShape(place, uiXml().ImgPath[kWorshipEffect],
                                       {size.width / 2, size.height / 2 + kAbove}, 1000, 1, false);
}

void GuiBaiLayer::OnCDTimerOut() {
    if (const auto worship = leadSubject(&HeroParts::expActivitySubject)) worship->cooldown = 0;
    renew();
}

void GuiBaiLayer::btnGuiBaiCallback(engine::Object*) {
    if (const auto worship = leadSubject(&HeroParts::expActivitySubject))
        worship->Activity_GuiBaiJiTian(true);
}

}  // namespace Tarnhold
