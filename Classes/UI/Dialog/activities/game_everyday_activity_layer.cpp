#include "Classes/UI/Dialog/activities/game_everyday_activity_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/common/dynasty_screens.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/activities/activity_glow.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/activities/qx_subject_thief_hunt.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/shops/qx_subject_monthly_card.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Offer : uint32_t { kLoginAward = 0, kMonthlyCard = 1, kDynastyWar = 2 };

constexpr int kSecondTimeTag = 10, kThirdTimeTag = 11, kDaysLeftTag = 12, kNowTag = 13;
constexpr engine::Rgb kRed{255, 0, 0}, kGreen{0, 255, 0};

bool isDynastyWarOver() {
    return gameApp().dynastyFightState == kWarIsOver;
}

void showTime(const engine::Node* row, int tag, const XString& time, bool isNow) {
    setPartText(row, tag, time);
    tintPart(row, tag, isNow ? kGreen : kRed);
    showPart(findControl(row, tag), kNowTag, isNow && !time.IsEmpty());  // green can't be read on the notice
}

}  // namespace

bool CGameEveryDayActivityLayer::initAfterCreate() {
    news_.listen(screens<GameActivityScreens>().everyDayChanged, [this] { renew(); });
    return CGameActivityLayer::initAfterCreate();
}

bool CGameEveryDayActivityLayer::isListed(const CounterpartData& record) const {
    const auto hero = leadHero();
    if (!hero || record.activityType != 1) return false;
    switch (record.type) {
        case kNeverListed:
            return false;
        case kNewbieShop:
        case kTreasureBowl:
            return hero->newbieSecondsLeft != 0;
        case kSevenDays: {
            const auto week = leadSubject<QXLoginSevenDay>();
            return !week || week->isStartActivity();
        }
        default:
            return true;
    }
}

// ---- A row

void CGameEveryDayActivityLayer::UpdateUI(const Entry& entry) {
    const CounterpartData& record = *entry.record;
    const engine::Node* row = rowOf(entry);
    const auto hero = leadHero();
    if (!row || !hero) return;
    const bool isOpen = hero->get_Level() >= int(record.openingLevel);
    const State state = stateOf(record, isOpen);
    enableEntry(record.ID, state.canEnter);
    showRecord(row, record, isOpen);
    if (record.type != kThiefHunt) tintPart(row, kDescriptionTag, kRed);
    showPart(row, kMarkTag, state.isMarked);
    showPart(row, kEntriesTag, false);
    showHours(row, record, state.running);
    if (record.type == kOffers && record.entriesPerDay == kMonthlyCard) showMonthlyCard(row);
}

CGameEveryDayActivityLayer::State CGameEveryDayActivityLayer::stateOf(const CounterpartData& record,
                                                                      bool isOpen) {
    State state;
    switch (record.type) {
        case kStaminaHandout:
            if (const auto handout = leadSubject<QXFixTimeActivitySubject>()) {
                if (handout->isHandingOut()) state.running = handout->period;
                state.canEnter = state.running != 0 && isOpen;
                state.isMarked = state.canEnter && !handout->GetRewardFlg();
            }
            return state;
        case kWorldBoss:
        case kThiefHunt: {
            const auto boss = leadSubject<QXGlobalBossSubject>();
            const auto hunt = leadSubject<QXRandSceneNpcActivitySubject>();
            const int stage = record.type == kWorldBoss ? (boss ? boss->status : 0) : hunt ? hunt->state : 0;
            if (isRunningState(stage)) state.running = stage;
            state.canEnter = state.isMarked = state.running != 0 && isOpen;
            return state;
        }
        case kOffers:
            return stateOfOffer(record, isOpen);
        case kNewbieShop:
        case kTreasureBowl:
            state.isMarked = true;
    }
    return state;
}

CGameEveryDayActivityLayer::State CGameEveryDayActivityLayer::stateOfOffer(const CounterpartData& record,
                                                                           bool isOpen) {
    const auto card = leadSubject<QXMonthlyCardSubject>();
    switch (record.entriesPerDay) {
        case kMonthlyCard: {
            const bool waits = card && card->daysLeft > 0 && !card->takenToday;
            return {.canEnter = waits || (card && card->CanAddCard()), .isMarked = waits};
        }
        case kDynastyWar: {
            const bool isOn = isOpen && !isDynastyWarOver();
            return {.canEnter = isOn, .isMarked = isOn};
        }
        default:
            return {.isMarked = leadHero()->gifts->TestGetAwardGoods()};
    }
}

// Green is the time that it is now.
void CGameEveryDayActivityLayer::showHours(const engine::Node* row, const CounterpartData& record,
                                           int running) {
    switch (record.type) {
        case kStaminaHandout:
            showTime(row, kTimeTag, record.startTime, running == 1);
            showTime(row, kSecondTimeTag, record.endTime, running == 4);
            return showTime(row, kThirdTimeTag, record.secondStartTime, running == 7);
        case kWorldBoss:
        case kThiefHunt:
            showTime(row, kSecondTimeTag, record.startTime, running == 1);
            return showTime(row, kThirdTimeTag, record.endTime, running == 4);
        case kOffers:
            if (record.entriesPerDay == kDynastyWar)
                showTime(row, kSecondTimeTag, record.startTime, !isDynastyWarOver());
    }
}

void CGameEveryDayActivityLayer::showMonthlyCard(const engine::Node* row) {
    const auto card = leadSubject<QXMonthlyCardSubject>();
    const int days = card ? card->daysLeft : 0;
    const char* caption = "领取";
    if (card && card->CanAddCard() && days <= 0) caption = "包月";
    if (card && card->CanAddCard() && days > 0 && card->takenToday) caption = "续费";
    setPartText(row, kEnterTag, translate(caption));
    setPartText(row, kDaysLeftTag, days > 0 ? translateFormat("包月剩余天数%d", days) : XString());
    tintPart(row, kDaysLeftTag, kRed);
}

// ---- The way in

void CGameEveryDayActivityLayer::OnActivity(const Entry& entry) {
    const CounterpartData& record = *entry.record;
    switch (record.type) {
        case kLevelGifts:
            return openLevelUpgradeGiftDialog();
        case kOffers:
            if (record.entriesPerDay == kMonthlyCard) return useMonthlyCard();
            if (record.entriesPerDay == kDynastyWar) {
                if (sendRequest(kOpenDynastyWar())) WaitingNote::awaitDialog();
                return;
            }
            return openTotalLoginAwardDialog();
        case kSevenDays:
            return openSevenLogin();
        case kNewbieShop:
            return openNewbicActivityShopDialog();
        case kTreasureBowl:
            return openNewbicActivityTreasureBowlDialog();
        default:
            CGameActivityLayer::OnActivity(entry);
    }
}

// Its gold is taken. Once there is none, a card is bought.
void CGameEveryDayActivityLayer::useMonthlyCard() {
    const auto card = leadSubject<QXMonthlyCardSubject>();
    if (!card) return;
    if (card->TestGetDayGold(false)) {
        card->GetDayGold();
    } else if (card->CanAddCard()) {
        openChargeInputDialog();
    }
}

}  // namespace Tarnhold
