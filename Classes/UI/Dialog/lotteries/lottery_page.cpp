#include "Classes/UI/Dialog/lotteries/lottery_page.h"

#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/rows/prize_rows.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/row_lookup.h"
#include "Classes/common/sounds.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr float kNewsSeconds = 2, kStepSeconds = 0.05f, kTenDrawsSeconds = 2;
constexpr unsigned kSlowingLap = 3;

}  // namespace

const CallbackTable<LotteryPage> LotteryPage::callbacks = {
    {"btnDraw", &LotteryPage::btnDrawCallback},
    {"btnTenDraws", &LotteryPage::btnTenDrawCallback},
};

bool LotteryPage::initAfterCreate() {
    for (unsigned i = 0; i < kCells; ++i) {
        findOrMake(cells_[i], int(kFirstCellTag + i));
        cells_[i]->SetUnit(prizeOf(i + 1));
        cells_[i]->setListener(this, &LotteryPage::onUnitCtrlClicked);
    }
    news_.findLines(*this, kFirstLineTag, kLines);
    findOrMake(light_, kLightTag);
    findOrMake(one_, kDrawTag);
    findOrMake(ten_, kTenDrawsTag);
    mark(one_, kCostly);
    mark(ten_, kCostly);
    schedule(&LotteryPage::update, kNewsSeconds);
    return true;
}

void LotteryPage::follow(LotteryScreens::Page& news, ScreenEvent<GoodsScreens::Award, bool&>& awards) {
    events_.listen(news.drawn, [this] {
        if (isShown()) renew();
    });
    events_.listen(news.records, [this](const NetPacket_ShootSunRecords& records) {
        if (isShown()) RefreshRecord(records);
    });
    events_.listen(news.recordAdded, [this](const XString& winner, int item) {
        if (isShown()) InsertNewRecord(winner, item);
    });
    events_.listen(awards, [this](GoodsScreens::Award award, bool& takes) {
        if (!isShown()) return;
        takes = true;
        PlayAnimation(award);
    });
}

bool LotteryPage::isShown() const {
    const engine::Node* node = this;
    while (node && node->isVisible())
        node = node->getParent();
    return !node;
}

void LotteryPage::onUnitCtrlClicked(engine::Node* cell) {
    const PrizeAttribute* prize = static_cast<ShootDayItemsUnitCtrl*>(cell)->getPrize();
    if (prize) openItemSetListDialog(prize->item);
}

// ---- The buttons

// Copper is written negative in the list. One that has no price for ten repeats the first.
void LotteryPage::showPrices(const std::vector<int>& prices) {
    for (const int tag : {kPriceTag, kTenPriceTag}) {
        const int* price = rowOrLast(prices, tag - kPriceTag);
        if (auto* shown = find<IconValueCtl>(tag); shown && price) shown->setValue(std::abs(*price));
    }
}

void LotteryPage::enableDraws(bool enabled) {
    for (engine::MenuItem* button : {one_, ten_}) {
        resumeButton(*button);
        button->setEnabled(enabled);
    }
}

// Until the light has stopped; or for some seconds, when the server gives him nothing.
void LotteryPage::btnDrawCallback(engine::Object*) {
    if (!shoot(0)) return;
    for (engine::MenuItem* button : {one_, ten_})
        pauseButton(*button, [this] { return spins_; });
}

void LotteryPage::btnTenDrawCallback(engine::Object*) {
    ten_->setEnabled(false);
    ten_->runAction(callAfter(kTenDrawsSeconds, [this] {
        if (one_->isEnabled()) ten_->setEnabled(true);  // else one draw is under way
    }));
    shoot(1);
}

// ---- What others have won

XString LotteryPage::recordOf(const XString& winner, unsigned itemId) const {
    const auto* item = theAtt.table<ItemAttribute>().find(itemId);
    if (!item) return {};
    return newsOf(winner, item->Name.IsEmpty() ? translate("未知物品") : item->Name.c_str());
}

void LotteryPage::RefreshRecord(const NetPacket_ShootSunRecords& records) {
    for (const auto& record : records.records)
        news_.add(recordOf(record.name, record.itemOrProfession));
}

// It is the next to be read. His own luck is no news to him.
void LotteryPage::InsertNewRecord(const XString& winner, int item) {
    const XString news = recordOf(winner, unsigned(item));
    if (!news.IsEmpty() && !isHeroHimself(winner)) news_.addLatest(news, true);
}

// ---- What he wins

// Only a single prize is worth a spin. On a slow line that of a second draw may come while the light runs.
void LotteryPage::PlayAnimation(const NetPacket_AwardItemsShowTip& award) {
    if (award.items.empty()) return;
    if (award.items.size() > 1 || spins_) return openAwardResultLayer(award.items);
    won_ = award.items;
    startLottery();
    const auto* item = theAtt.table<ItemAttribute>().find(won_.front().itemId);
    for (unsigned i = 0; item && i < kCells; ++i) {
        if (cells_[i]->holds(*item)) target_ = i;
    }
}

void LotteryPage::startLottery() {
    spins_ = true;
    stepSeconds_ = kStepSeconds;
    schedule(&LotteryPage::updateSecs, stepSeconds_);
}

// After three quick laps comes one in which each step takes longer, and then it stops where it has to.
void LotteryPage::updateSecs(float) {
    if (++step_ == kCells) {
        step_ = 0;
        ++laps_;
    }
    light_->setPosition(cells_[step_]->getPosition());
    playConfiguredSound("Sound/Tick");
    if (laps_ == kSlowingLap) schedule(&LotteryPage::updateSecs, stepSeconds_ += kStepSeconds);
    if (laps_ <= kSlowingLap || step_ != target_) return;

    unschedule(&LotteryPage::updateSecs);
    laps_ = 0;
    spins_ = false;
    enableDraws(true);
    openAwardResultLayer(won_);
}

// The light still runs. The page may leave the screen only later.
void LotteryPage::afterClose() {
    events_.clear();
    if (spins_) screens<GoodsScreens>().missed(won_);
}

void LotteryPage::openAwardResultLayer(const std::vector<ItemCount>& items) {
    const MainGameScene* town = gameApp().mainScene.get();
    if (town && town->m_pMainFuncLayer) town->m_pMainFuncLayer->awardItem(translate("获得下列物品："), items);
}

}  // namespace Tarnhold
