#include "Classes/UI/Dialog/lotteries/luxury_draw_layer.h"

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/lotteries/redeem_item_layer.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kRewardsTag = 3001,
    kPointsTag = 3002,
    kTimeCaptionTag = 5000,
    kTimeTag = 5001,
    kFirstDrawTag = 7001,
};

}  // namespace

const CallbackTable<CLuxuryLotteryDrawLayer> CLuxuryLotteryDrawLayer::callbacks = {
    {"btnExchange", &CLuxuryLotteryDrawLayer::btnExchangeCallback},
};

bool CLuxuryLotteryDrawLayer::initAfterCreate() {
    follow(screens<LotteryScreens>().luxury, screens<GoodsScreens>().luxuryDrawn);
    events_.listen(screens<LotteryScreens>().redeemed, [this] { renew(); });
    return LotteryPage::initAfterCreate();
}

void CLuxuryLotteryDrawLayer::setVisible(bool visible) {
    LotteryPage::setVisible(visible);
    const auto lottery = leadSubject(&HeroParts::shootSunSubject);
    if (!visible || !lottery) return;
    RefreshTime();
    showPrices(activityTables().LuxuryLotteryDrawCost);
    if (!spins()) enableDraws(lottery->secondsLeft != 0);
    enablePart(this, kRewardsTag, lottery->secondsLeft != 0);
}

void CLuxuryLotteryDrawLayer::SynchInfo() {
    if (const auto lottery = leadSubject(&HeroParts::shootSunSubject)) lottery->SynchInfo();
}

const PrizeAttribute* CLuxuryLotteryDrawLayer::prizeOf(unsigned id) const {
    return theAtt.table<ShootDayItemAttribute>().find(id);
}

XString CLuxuryLotteryDrawLayer::newsOf(const char* winner, const char* item) const {
    return translateFormat("%s 人品爆发，在豪华转盘中获得：%s", winner, item);
}

bool CLuxuryLotteryDrawLayer::shoot(int kind) {
    const auto lottery = leadSubject(&HeroParts::shootSunSubject);
    return lottery && lottery->Shoot(unsigned(kind));
}

void CLuxuryLotteryDrawLayer::renew() {
    const auto lottery = leadSubject(&HeroParts::shootSunSubject);
    if (!lottery) return;
    XString points;
    points.Format("%u", lottery->points);
    setPartText(this, kPointsTag, points);
    showPart(this, kFirstDrawTag, lottery->firstDrawLottery == 0);
    if (rewards_) rewards_->renew();
}

void CLuxuryLotteryDrawLayer::RefreshTime() {
    const auto lottery = leadSubject(&HeroParts::shootSunSubject);
    auto* time = find<TimeCountCtl>(kTimeTag);
    if (!lottery || !time) return;
    const bool runs = lottery->secondsLeft != 0;
    setPartText(this, kTimeCaptionTag, translate(runs ? "距活动结束还有：" : "距下次活动开启还有："));
    time->setListener(this, &CLuxuryLotteryDrawLayer::SynchInfo);
    time->countDown(runs ? lottery->secondsLeft : unsigned(std::max(lottery->secondsToNextStart, 0)),
                    TimeCountCtl::kWordsWithDays);
}

void CLuxuryLotteryDrawLayer::btnExchangeCallback(engine::Object*) {
    using Popup = CRedeemItemLayer;
    if (!rewards_) rewards_ = UIXMLMgr::createLayerWithXmlByPath<Popup>(Popup::kLayout, this);
    if (rewards_) rewards_->setVisible(true);
}

}  // namespace Tarnhold
