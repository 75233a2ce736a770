#include "Classes/UI/Dialog/activities/game_activity_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/game/rows/offer_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/common/screen_events.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/activities/qx_subject_thief_hunt.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

QXGameActivity::Entry* entryOf(unsigned id) {
    const auto activities = leadSubject(&HeroParts::activitySubject);
    return activities ? activities->GetGameActivity(id) : nullptr;
}

}  // namespace

bool CGameActivityLayer::initAfterCreate() {
    constexpr int kScrollTag = 20022, kRowsTag = 20024;
    if (!leadSubject(&HeroParts::activitySubject) || !need(scroll_, kScrollTag) || !need(rows_, kRowsTag))
        return false;
    auto& news = screens<GameActivityScreens>();
    news_.listen(news.started, [this](unsigned id) { ActivityStart(id); });
    news_.listen(news.entered, [this](unsigned id) { EnterActivity(id); });
    news_.listen(news.finished, [this](unsigned id) { redraw(id); });
    news_.listen(news.ended, [this](unsigned id) { enableEntry(id, false); });
    news_.listen(news.entryBought, [this](unsigned id) { redraw(id); });
    news_.listen(news.lookedFor, [this](const XString& name) { setSign(name); });
    return true;
}

void CGameActivityLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) return InitLayer();
    screens<MainButtonScreens>().glow(getMainBtn(), false);
}

// ---- The rows

OpenMainBtnClassify CGameActivityLayer::getMainBtn() const {
    return OpenMainBtn_Daily;
}

// The higher grades of an activity are chosen in its own dialog.
bool CGameActivityLayer::isListed(const CounterpartData& record) const {
    if (record.activityType != 0 || record.type == kNeverListed) return false;
    return std::ranges::none_of(std::array{"中级练功房", "高级练功房", "中级截教来袭"},
                                [&](const char* name) { return record.Name == translate(name); });
}

// These two have their hours.
bool CGameActivityLayer::hasHours(const CounterpartData& record) {
    return record.type == kStaminaHandout || record.type == kWorldBoss;
}

bool CGameActivityLayer::isOnNow(const CounterpartData& record) {
    if (record.type == kStaminaHandout) {
        const auto handout = leadSubject(&HeroParts::fixTimeSubject);
        return handout && handout->running != 0;
    }
    const auto boss = leadSubject<QXGlobalBossSubject>();
    return boss && boss->status == QXGlobalBossSubject::Fighting;
}

const engine::Node* CGameActivityLayer::rowOf(const Entry& entry) const {
    return rows_->getUnitByTag(int(entry.record->ID));
}

void CGameActivityLayer::InitLayer() {
    const auto activities = leadSubject(&HeroParts::activitySubject);
    if (!activities) return;
    std::vector<unsigned> listed;
    for (const Entry& entry : activities->get_Activities())
        if (isListed(*entry.record)) listed.push_back(entry.record->ID);
    std::ranges::stable_sort(listed, {}, [](unsigned id) { return entryOf(id)->record->order; });

    rows_->clear();
    for (const unsigned id : listed) {
        Entry& entry = *entryOf(id);
        if (hasHours(*entry.record)) entry.isRunning = isOnNow(*entry.record);
        addRow(entry, !hasFixedOrder() && hasHours(*entry.record) && entry.isRunning);
    }
    rows_->placeUnits(true);
    scroll_->setContentSize(rows_->getContentSize());
}

void CGameActivityLayer::addRow(Entry& entry, bool isFirst) {
    auto* row = UIXMLMgr::createNodeFromCommonCtlName<GameActivityCtl>("gameactivity");
    if (!row) return;
    const unsigned id = entry.record->ID;
    row->SetActivityUnit(id);
    row->clickEvent += [this](int activity, unsigned choice) { btnEnterActivity(activity, choice); };
    rows_->addUnit(row, isFirst ? 0 : rows_->getUnitCount(), int(id), false);
    UpdateUI(entry);
}

void CGameActivityLayer::UpdateUI(const Entry& entry) {
    const CounterpartData& record = *entry.record;
    const engine::Node* row = rowOf(entry);
    const auto hero = leadHero();
    if (!row || !hero) return;
    const bool isOpen = hero->get_Level() >= int(record.openingLevel);
    showRecord(row, record, isOpen);
    showPart(row, kMarkTag, false);
    setPartText(row, kTimeTag, record.startTime);
    setPartText(
        row, kEntriesTag,
        numberText(entry.entriesToday) + "/" + numberText(record.entriesPerDay + entry.entriesBought));
    showPart(row, kEntriesTag, record.entriesPerDay != 0);
    enableEntry(record.ID, isOpen);
}

void CGameActivityLayer::showRecord(const engine::Node* row, const CounterpartData& record, bool isOpen) {
    constexpr engine::Rgb kBlack{0, 0, 0}, kRed{255, 0, 0};
    setPartText(row, kNameTag, record.Name);
    setPartText(row, kDescriptionTag, record.description);
    setPartText(row, kLevelTag, translateFormat("%d级开启", int(record.openingLevel)));
    tintPart(row, kLevelTag, isOpen ? kBlack : kRed);
    showPart(row, kBuyEntryTag, record.sellsEntries != 0);
}

void CGameActivityLayer::enableEntry(unsigned id, bool enabled) {
    if (auto* button = findControl<CMenuTTFLabel>(rows_->getUnitByTag(int(id)), kEnterTag))
        button->setEnabled(enabled);
}

void CGameActivityLayer::renew() {
    for (const auto& row : rows_->getUnits())
        redraw(unsigned(row->getTag()));
}

void CGameActivityLayer::redraw(unsigned id) {
    if (const Entry* entry = entryOf(id)) UpdateUI(*entry);
}

void CGameActivityLayer::ActivityStart(unsigned id) {
    Entry* entry = entryOf(id);
    const auto& rows = rows_->getUnits();
    const auto row = std::ranges::find(rows, int(id), [](const auto& unit) { return unit->getTag(); });
    if (!entry || row == rows.end()) return;
    if (!hasHours(*entry->record)) return enableEntry(id, true);
    entry->isRunning = isOnNow(*entry->record);
    if (entry->isRunning) {
        rows_->removeUnit(int(row - rows.begin()));
        addRow(*entry, true);
        rows_->placeUnits(true);
    }
    enableEntry(id, entry->isRunning);
}

void CGameActivityLayer::setSign(const XString& name) {
    constexpr float kStep = 100;  // from line to line
    constexpr int kColumns = 2;
    int index = 0;
    for (int i = 0; i < rows_->getUnitCount(); ++i) {
        auto* row = dynamic_cast<GameActivityCtl*>(rows_->getUnit(i));
        const Entry* entry = row ? entryOf(row->getActivityId()) : nullptr;
        if (!entry || entry->record->Name != name) continue;
        row->SetSign(true);
        index = i;
    }
    if (hasFixedOrder()) return;
    const float below = kStep * float(index / kColumns);
    const float top = scroll_->getViewSize().height - rows_->getContentSize().height;
    scroll_->setContentOffset({0, top + below});
}

// ---- The way in

void CGameActivityLayer::btnEnterActivity(int id, unsigned choice) {
    const auto activities = leadSubject(&HeroParts::activitySubject);
    const Entry* entry = activities ? activities->GetGameActivity(unsigned(id)) : nullptr;
    if (!entry) return;
    if (choice != GameActivityCtl::kBuyEntry) return OnActivity(*entry);
    if (!QuarrymoorTouchDispatcher::isHurrying()) activities->AddActivityNum(unsigned(id));
}

void CGameActivityLayer::OnActivity(const Entry& entry) {
    const auto hero = leadHero();
    switch (entry.record->type) {
        case kLevelGifts:
            return openLevelUpgradeGiftDialog();
        case kTimePrison:
            return openTimePrisionDialog();
        case kWorship:
            if (!hero->expActivitySubject || !hero->expActivitySubject->TestSynchInfo()) return;
            hero->expActivitySubject->SynchInfo();
            return WaitingNote::awaitDialog();
        case kTombRaiding:
            backKeyPressed();
            if (hero->moJinSubject) hero->moJinSubject->SynchInfo();
            return WaitingNote::awaitDialog();
        case kDuels:
            return openPKActivityDialog();
        case kSunShooting:
            return openActivityShootDayLayer();
        default:
            if (hero->activitySubject->EnterGameActivity(entry.record->ID)) WaitingNote::awaitDialog();
    }
}

// The server lets him in, also when another dialog has asked and this one is hidden, without rows. On a slow
// line he may have gone on to yet another one: that stays as it is.
void CGameActivityLayer::EnterActivity(unsigned id) {
    const Entry* entry = entryOf(id);
    const auto hero = leadHero();
    if (!entry || !isListed(*entry->record) || !hero || unansweredRequests().isUnwanted()) return;
    switch (entry->record->type) {
        case kBattles: {
            const CounterpartData& record = *entry->record;
            NavigateRefPopulace host{.target = record.navigateNpc ? record.navigateNpc : record.npc};
            if (!isVisible() || !gameApp().NavigateToNpc(host)) return;
            // Those that have led here would hide his way.
            return topmostDialog() == this ? closeAllUI() : closeUI(this);
        }
        case kStaminaHandout:
            return openFixTimeActivity();
        case kWorldBoss:
            if (const auto boss = leadSubject<QXGlobalBossSubject>()) boss->EnterScene();
            return;
        case kThiefHunt:
            if (isVisible()) closeUI(this);
            if (hero->randSceneNpcSubject) hero->randSceneNpcSubject->Transmit();
            return;
        case kTimePrison:
            return openTimePrisionDialog();
    }
}

}  // namespace Tarnhold
