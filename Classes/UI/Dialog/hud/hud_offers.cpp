#include "Classes/UI/Dialog/hud/hud_offers.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_drop.h"
#include "Classes/att/screen_tables.h"
#include "Classes/subject/activities/qx_subject_online_award.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kNewbieShopTag = 4256, kTreasureBowlTag = 4257;
constexpr Rgb kClaimableColour{0, 255, 0}, kWaitingColour{255, 255, 255};

// The first day's button sparkles for 20 s after every rest of 20 to 39 s. A new HUD carries on with it.
struct SparkleClock {
    static constexpr float kSparkleSeconds = 20;

    float elapsed = 0, rest = float(20 + std::rand() % 20);
};

SparkleClock& sparkleClock() {
    static SparkleClock clock;
    return clock;
}

bool isFirstDayGiftOffered(const HeroParts& hero) {
    const MainBtnOpenRuleAtt* rule = rowOrLast(screenTables().mainButtonRules, OpenMainBtn_SevenDays);
    return rule && hero.get_Level() >= rule->heroLevel && hero.loginSevenSubject->today == 0;
}

}  // namespace

void HudOffers::findControls(const CommonLayer& hud) {
    if (auto* button = hud.find<CMenuTTFLabel>(8003)) {
        onlineAward_ = {.button = button,
                        .icon = button->getChildByTag(101),
                        .mark = button->getChildByTag(2),
                        .countdown = dynamic_cast<TimeCountCtl*>(button->getChildByTag(1))};
    }
    firstDay_ = {.button = hud.find<CMenuTTFLabel>(8007),
                 .restingLook = hud.find<CommonSprite>(8004),
                 .sparklingLook = hud.find<CommonSprite>(8005),
                 .star = hud.find(8006)};
    for (Node* offer : std::initializer_list<Node*>{onlineAward_.button, firstDay_.button,
                                                    hud.find(kNewbieShopTag), hud.find(kTreasureBowlTag)}) {
        if (offer) offers_.emplace_back(offer, offer->getPosition());
    }
}

// ---- The award for being in the game

void HudOffers::initOnlineAward() {
    const auto awards = leadSubject<QXOnlineAwardSubject>();
    if (awards) {
        awards->SynchInfo();
        subscriptions_.listen(awards->event,
                              [this](const QXOnlineAwardSubject* changed) { onOnlineAwardChanged(changed); });
        schedule(&HudOffers::updateOnlineAwardChanged, 0.5f);
    }
    onOnlineAwardChanged(awards.get());
}

void HudOffers::onOnlineAwardChanged(const QXOnlineAwardSubject* awards) {
    if (!onlineAward_.button) return;
    const OnlineAwardAttribute* next = awards ? awards->get_NextAward() : nullptr;
    onlineAward_.button->setVisible(next);
    if (!next) return;

    const auto* goods = theAtt.table<ItemDropSumListAttribute>().find(next->dropList);
    NodeUtil::createBgImage(onlineAward_.icon, goods ? goods->image : XString());
    if (onlineAward_.mark) onlineAward_.mark->setVisible(false);
    if (TimeCountCtl* clock = onlineAward_.countdown) {
        clock->setColor(kWaitingColour);
        clock->setListener(this, &HudOffers::OnCDTimerOut);
        clock->countDown(awards->countdown);
    }
    if (awards->countdown < 1) OnCDTimerOut();
}

void HudOffers::OnCDTimerOut() {
    if (onlineAward_.mark) onlineAward_.mark->setVisible(true);
    TimeCountCtl* clock = onlineAward_.countdown;
    if (!clock) return;
    clock->setColor(kClaimableColour);
    if (auto* label = clock->find<CTTFLabel>(TimeCountCtl::kLabelTag)) label->setString(translate("可领取"));
}

// ---- The gifts of the first seven days

void HudOffers::offerFirstDaysGift() {
    const auto hero = leadHero();
    if (hero && hero->loginSevenSubject) firstDay_.offer(isFirstDayGiftOffered(*hero));
    lineUp();
}

void HudOffers::withdrawFirstDaysGift() {
    firstDay_.offer(false);
    lineUp();
}

void HudOffers::updateOnlineAwardChanged(float dt) {
    lineUp();
    const auto week = leadSubject(&HeroParts::loginSevenSubject);
    if (!firstDay_.button || !week || !week->isStartActivity()) return;
    offerFirstDaysGift();
    if (!firstDay_.button->isEnabled()) return;

    SparkleClock& clock = sparkleClock();
    const bool canSparkle = firstDay_.restingLook && firstDay_.sparklingLook && firstDay_.star;
    if (canSparkle && clock.elapsed >= clock.rest + clock.kSparkleSeconds) clock = {};
    firstDay_.show(canSparkle && clock.elapsed >= clock.rest);
    clock.elapsed += dt;
}

// Those that have passed leave no gaps.
void HudOffers::lineUp() {
    auto place = offers_.begin();
    for (const auto& [offer, _] : offers_) {
        if (offer->isVisible()) offer->setPosition((place++)->second);
    }
}

// Its looks don't tell a disabled button from another.
void HudOffers::FirstDayButton::offer(bool offered) const {
    if (!button) return;
    button->setEnabled(offered);
    button->setVisible(offered);
}

void HudOffers::FirstDayButton::show(bool sparkling) const {
    if (restingLook) restingLook->setVisible(!sparkling);
    if (sparklingLook) sparklingLook->setVisible(sparkling);
    if (!star) return;
    if (sparkling && !star->isVisible())
        star->runAction(Sequence::create(ScaleTo::create(0.2f, 1.2f), ScaleTo::create(0.05f, 1)));
    star->setVisible(sparkling);
}

}  // namespace Tarnhold
