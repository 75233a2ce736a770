#include "Classes/UI/Dialog/tower/tower_layer.h"

#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/tower/tower_buffs.h"
#include "Classes/UI/Dialog/tower/tower_floor_unit.h"
#include "Classes/UI/Dialog/tower/tower_top_list_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/contest_tables.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/common/question.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/composites.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kBestTag = 33001,
    kTodayTag = 33002,
    kPriceTag = 33003,
    kResetPriceTag = 33004,
    kAttackTag = 33006,
    kResetTag = 33007,
    kBuffsTag = 33010,
    kLowestPlaceTag = 33019,
};

enum Operation : unsigned { kAttacks, kResets };  // for the operator's statistics

constexpr int kCurrentSlot = 3;
constexpr float kSinkSeconds = 0.8f;

void logOperation(Operation operation) {
    gameApp().WriteOperateLog(Log_Tower, operation, 0);
}

float scaleOf(int slot) {
    return slot == kCurrentSlot ? 1.1f : 1;
}

// Kept by the dialog from then on, like all its parts.
template <class Panel>
void showPanel(Panel*& panel, const char* path, CTimePrisionLayer* dialog) {
    if (!panel) {
        panel = UIXMLMgr::createLayerWithXmlByPath<Panel>(path, dialog);
        if (panel) panel->setVisible(false);
    }
    if (panel) panel->setVisible(true);
}

}  // namespace

const CallbackTable<CTimePrisionLayer> CTimePrisionLayer::callbacks = {
    {"btnAttack", &CTimePrisionLayer::btnAttack},   {"btnRandom", &CTimePrisionLayer::btnRandom},
    {"btnReset", &CTimePrisionLayer::btnReset},     {"btnRule", &CTimePrisionLayer::btnRule},
    {"btnTopList", &CTimePrisionLayer::btnTopList},
};

bool CTimePrisionLayer::initAfterCreate() {
    findOrMake(attack_, kAttackTag);
    findOrMake(reset_, kResetTag);
    findSlots();
    if (auto* price = find<IconValueCtl>(kPriceTag))
        price->setValue(QXTimePrisionSubject::GetAttackRandomFloorGold());
    if (const auto prison = leadSubject(&HeroParts::timePrisionSubject))
        news_.listen(prison->event, [this](auto... news) { OnTimePrisionChanged(news...); });
    news_.listen(screens<BattleSceneScreens>().OnBattleSceneExit, [this] { resumeButton(*attack_); });
    renew();  // the layout has each floor a place above the one where it rests
    return true;
}

void CTimePrisionLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    if (rules_) rules_->setVisible(false);
    if (topList_) topList_->setVisible(false);
    resumeButton(*attack_);
}

void CTimePrisionLayer::renew() {
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    reset_->setEnabled(prison && !prison->resetUsed);
    if (!prison) return;
    drawFloors(*prison, false);
    drawFigures(*prison);
}

// ---- The floors

void CTimePrisionLayer::findSlots() {
    for (int i = 0; i <= kSlots; ++i) {
        engine::Node* node = find(kLowestPlaceTag + i);
        if (!node) continue;
        places_[size_t(i)] = node->getPosition();
        if (i > 0) slots_[size_t(i - 1)] = {node, TimePrisionFloorUnit::create(node)};
    }
}

void CTimePrisionLayer::drawFloors(const QXTimePrisionSubject& prison, bool sink) {
    const int count = int(contestTables().prisonFloors.size());
    const int next = prison.GetNextFloor(), current = next < 0 ? count - 1 : next;
    for (int i = 0; i < kSlots; ++i) {
        const auto [node, unit] = slots_[size_t(i)];
        if (!node) continue;
        const int floor = current + i - kCurrentSlot;
        const bool exists = floor >= 1 && floor < count;
        node->setVisible(exists);
        if (unit && exists) unit->show(unsigned(floor), i == kCurrentSlot);
        node->stopAllActions();
        node->setPosition(places_[size_t(i + sink)]);
        node->setScale(scaleOf(i + sink));
        if (sink) sinkSlot(i);
    }
}

void CTimePrisionLayer::sinkSlot(int index) {
    using namespace engine;
    slots_[size_t(index)].node->runAction(Group::create(MoveTo::create(kSinkSeconds, places_[size_t(index)]),
                                                        ScaleTo::create(kSinkSeconds, scaleOf(index))));
}

void CTimePrisionLayer::drawFigures(const QXTimePrisionSubject& prison) {
    setPartText(this, kBestTag, translateFormat("%u层", prison.historyFloor));
    setPartText(this, kTodayTag, translateFormat("%u层", prison.todayFloor));
    setPartText(this, kBuffsTag, prisonBuffsText(prison));
    showNextPrice(this, kResetPriceTag, prison.resetUsed ? 0 : QXTimePrisionSubject::kResetGold);
}

void CTimePrisionLayer::OnTimePrisionChanged(TimePrisionEvent event, unsigned value) {
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!prison) return;
    if (event == TimePrisionEvent::Reset) reset_->setEnabled(value == 0);
    if (event == TimePrisionEvent::FloorCompleted) prison->HighestChanged(true, value);
    if (event == TimePrisionEvent::Reset || event == TimePrisionEvent::TodayFloor) drawFloors(*prison, true);
    drawFigures(*prison);
}

// ---- The buttons

void CTimePrisionLayer::btnAttack(engine::Object*) {
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!prison) return;
    const bool isOnHisWay = prison->AttackNextFloor();
    logOperation(kAttacks);
    if (isOnHisWay) pauseButton(*attack_);
}

void CTimePrisionLayer::btnRandom(engine::Object*) {
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!prison || !prison->TestAttackRandomFloor() || !testPricesAreKnown()) return;
    openCentred("TimePrisonTenGuanLayer");
}

void CTimePrisionLayer::btnReset(engine::Object*) {
    constexpr int kPrice = QXTimePrisionSubject::kResetGold;
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!prison || !prison->TestReset(false)) return;
    askForGoldWith(translateFormat("要花费%d元宝重置今天的进度吗?", kPrice), kPrice,
                   "Affirm/timeprision/reset", [] {
                       if (const auto subject = leadSubject(&HeroParts::timePrisionSubject)) subject->Reset();
                       logOperation(kResets);
                   });
}

void CTimePrisionLayer::btnRule(engine::Object*) {
    showPanel(rules_, "ui/config/activity/ui_config_time_prision_rule.xml", this);
}

void CTimePrisionLayer::btnTopList(engine::Object*) {
    showPanel(topList_, "ui/config/activity/ui_config_time_prision_toplist.xml", this);
    if (const auto prison = leadSubject(&HeroParts::timePrisionSubject)) prison->QueryTopList();
}

}  // namespace Tarnhold
