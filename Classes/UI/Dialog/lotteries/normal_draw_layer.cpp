#include "Classes/UI/Dialog/lotteries/normal_draw_layer.h"

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/screen_events.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kFreeTag = 40005,
    kCountdownTag = 6001,
    kDrawsLeftTag = 6002,
    kFreeLeftTag = 6003,
    kVipTag = 6004,
    kVipDrawsTag = 6005,
    kCountdownBoxTag = 10001,
};

int drawsADay(unsigned vipLevel) {
    const auto* row = rowOrLast(vipTables().vipLevels, vipLevel);
    return row ? row->luckyWheelDraws : 0;
}

XString number(int64_t value) {
    XString text;
    text.Format("%lld", static_cast<long long>(std::max<int64_t>(value, 0)));
    return text;
}

void glow(bool on) {
    screens<MainButtonScreens>().glow(OpenMainBtn_Lottery, on);
}

}  // namespace

bool CNormalLotteryDrawLayer::initAfterCreate() {
    follow(screens<LotteryScreens>().normal, screens<GoodsScreens>().normalDrawn);
    events_.listen(screens<HeroScreens>().vipLevelChanged, [this] {
        if (isShown()) renew();
    });
    return LotteryPage::initAfterCreate();
}

void CNormalLotteryDrawLayer::setVisible(bool visible) {
    LotteryPage::setVisible(visible);
    if (!visible) return;
    showPrices(activityTables().NormalLotteryDrawCost);
    if (!spins()) enableDraws(true);
    glow(false);
}

void CNormalLotteryDrawLayer::SynchInfo() {
    if (const auto wheel = leadSubject(&HeroParts::lotteryDrawSubject)) wheel->SynchInfo();
}

const PrizeAttribute* CNormalLotteryDrawLayer::prizeOf(unsigned id) const {
    return theAtt.table<LotteryDrawItemAttribute>().find(id);
}

XString CNormalLotteryDrawLayer::newsOf(const char* winner, const char* item) const {
    return translateFormat("%s 人品爆发，在幸运转盘中获得 %s", winner, item);
}

bool CNormalLotteryDrawLayer::shoot(int kind) {
    const auto wheel = leadSubject(&HeroParts::lotteryDrawSubject);
    return wheel && wheel->Shoot(unsigned(kind));
}

void CNormalLotteryDrawLayer::renew() {
    const auto hero = leadHero();
    if (!hero || !hero->lotteryDrawSubject) return;
    const QXLotteryDrawSubject& wheel = *hero->lotteryDrawSubject;
    const unsigned vipLevel = hero->GetSingleValue(SingleValue_VipLevel);
    setPartText(this, kDrawsLeftTag, number(int64_t(drawsADay(vipLevel)) - wheel.spinsToday));
    setPartText(this, kFreeLeftTag, number(wheel.freeSpins));
    showPart(this, kVipTag, vipLevel > 0);
    showPart(this, kVipDrawsTag, vipLevel > 0);
    if (vipLevel > 0) {
        setPartText(this, kVipTag, translateFormat("VIP%d次数 ：", int(vipLevel)));
        setPartText(this, kVipDrawsTag, number(drawsADay(vipLevel) - drawsADay(0)));
    }

    const int64_t wait = cooldownLeft(wheel.cooldown);
    showPart(this, kCountdownBoxTag, wheel.freeSpins > 0);
    if (auto* countdown = find<TimeCountCtl>(kCountdownTag)) {
        countdown->setListener(this, &CNormalLotteryDrawLayer::OnCDTimerOut);
        countdown->countDown(wait);
    }
    showFreeDraw(wheel.freeSpins > 0 && wait == 0);
}

void CNormalLotteryDrawLayer::showFreeDraw(bool ready) {
    showPart(this, kPriceTag, !ready);
    showPart(this, kFreeTag, ready);
}

void CNormalLotteryDrawLayer::OnCDTimerOut() {
    const auto wheel = leadSubject(&HeroParts::lotteryDrawSubject);
    if (!wheel || wheel->freeSpins == 0) return;
    showFreeDraw(true);
    glow(true);
}

}  // namespace Tarnhold
