#include "Classes/UI/Dialog/stages/sweep_layer.h"

#include <vector>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Dialog/stages/stage_dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/wallet_classify.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kTitleTag = 288002,
    kDropsTag = 288003,
    kGainsTag = 288004,
    kExperienceTag = 288005,
    kCopperTag = 288006,
    kAttemptsTag = 288007,
    kTicketsTag = 288008,
};

constexpr unsigned kTicket = 10014;

}  // namespace

const CallbackTable<CSweepLayer> CSweepLayer::callbacks = {
    {"btnSweep", &CSweepLayer::btnSweep},
    {"btnSweepTen", &CSweepLayer::btnSweepTen},
};

bool CSweepLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (QXWallet* bag = hero ? hero->get_Wallet(WalletClassify::Backpack) : nullptr)
        bagChanges_ = bag->event.subscribe([this](QXWallet*, WalletEvent, int) { showTickets(); });
    return need(drops_, kDropsTag) && need(gains_, kGainsTag);
}

const BattleStageDLevelAttribute* CSweepLayer::level() const {
    return theAtt.table<BattleStageDLevelAttribute>().find(levelId_);
}

void CSweepLayer::init(unsigned stageId, unsigned difficulty, unsigned levelId) {
    constexpr size_t kMostDrops = 9;
    const auto* stage = theAtt.table<BattleStageAttribute>().find(stageId);
    if (!stage) return;
    levelId_ = levelId;
    if (!level()) return;
    const char* titles[] = {"%s(普通)", "%s(困难)", "%s(地狱)"};
    setPartText(this, kTitleTag, translateFormat(titles[std::min(difficulty, 2u)], stage->Name.c_str()));

    const auto* set = theAtt.table<ItemSetAttribute>().find(level()->normalSet);
    drops_->clear();
    for (size_t i = 0; i < kMostDrops; ++i) {
        ItemIconCtl* icon = addItemIcon(*drops_, *this);
        if (icon && set && i < set->items.size()) icon->setItemAttGuid(set->items[i].item);
    }
    drops_->placePages(true, false, 0);

    gains_->clear();
    showPart(this, kCopperTag, false);
    showPart(this, kExperienceTag, false);
}

// The arrow to the fight has made way for it.
void CSweepLayer::callbackVisibleFalse() {
    CommonFullScreenFuncLayer::callbackVisibleFalse();
    CLeadInfoLayer::ShowStepOf(getParent());
}

void CSweepLayer::renew() {
    if (level()) showWhatIsLeft("副本挑战次数:%d");
}

void CSweepLayer::sweep(int times) {
    const auto hero = leadHero();
    if (!hero || !level()) return;
    const bool hasTickets = hero->unit().Wallet_NumOfItem(kTicket) >= times;
    const bool hasStamina =
        hero->GetSingleValue(SingleValue_Stamina) >= level()->costStamina * unsigned(times);
    // The server judges the attempts, but he isn't to buy anything for more than are left.
    if (const int left = attemptsLeft(); left < times && !(hasTickets && hasStamina))
        return toast(left > 0 ? "今日剩余次数不够扫荡十次！" : "今日副本次数已用完！");
    if (!hasTickets) return gameApp().notifyGoToStoreBuy("扫荡券不足，前往商城购买?");
    if (!hasStamina) return gameApp().notifyBuyStamina(false);
    if (!testPricesAreKnown()) return;
    if (const auto schedule = leadSubject<QXBattleSchedule>();
        sendRequest((times == 1 ? kSweepOnce : kSweepTenTimes)(int32_t(levelId_))) && schedule)
        schedule->sweptLevel = int(levelId_);
}

// ---- The server's answer

void CSweepLayer::Refresh(const NetPacket_Sweep& result) {
    showGains(result.copper, result.experience, result.found());
}

void CSweepLayer::Refresh(const NetPacket_SweepTen& result) {
    showGains(result.copper, result.experience, result.found());
}

void CSweepLayer::showGains(int copper, int experience, const auto& items) {
    gains_->clear();
    for (const ItemCount& item : items) {
        ItemIconCtl* icon = addItemIcon(*gains_, *this);
        if (icon) icon->setItemAtt(ItemRef(item.itemId).record, item.count > 1 ? int(item.count) : 0);
    }
    gains_->placePages(true, false, 0);
    if (auto* value = find<IconValueCtl>(kCopperTag)) value->setValue(copper);
    showPart(this, kCopperTag, true);
    showPartText(this, kExperienceTag, numberText(experience));
    if (level()) showWhatIsLeft("可扫荡次数:%d");
}

int CSweepLayer::attemptsLeft() const {
    constexpr int kUnlimited = 99;
    const auto schedule = leadSubject<QXBattleSchedule>();
    const unsigned most = level()->timesPerDay;
    return schedule && most ? int(most - std::min(schedule->GetCompleteTimes(levelId_), most)) : kUnlimited;
}

void CSweepLayer::showWhatIsLeft(const char* attempts) {
    setPartText(this, kAttemptsTag, translateFormat(attempts, attemptsLeft()));
    showTickets();
}

void CSweepLayer::showTickets() {
    setPartText(this, kTicketsTag,
                translateFormat("扫荡券:%d", leadHero()->unit().Wallet_NumOfItem(kTicket)));
}

}  // namespace Tarnhold
