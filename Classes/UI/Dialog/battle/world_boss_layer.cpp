#include "Classes/UI/Dialog/battle/world_boss_layer.h"

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/game/rows/GlobalBossAwardCtl.h"
#include "Classes/UI/Controller/game/rows/info_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/att/contest_tables.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kRows = 8;
constexpr int64_t kUnranked = 99999;

using AwardState = GlobalBossAwardCtl::State;

}  // namespace

const CallbackTable<GlobalBossLayer> GlobalBossLayer::callbacks = {
    {"TopRank", &GlobalBossLayer::TopRank},
    {"MyRank", &GlobalBossLayer::MyRank},
};

bool GlobalBossLayer::initAfterCreate() {
    awards_ = find<CommonGrid>(2001);
    ranks_ = find<CommonGrid>(3002);
    tabs_ = find<CTabControlButton>(3003);
    if (const auto boss = leadSubject<QXGlobalBossSubject>()) {
        subscriptions_.listen(
            boss->event, [this](auto* subject, auto event, int value) { Refresh(subject, event, value); });
    }
    auto& news = screens<WorldBossScreens>();
    subscriptions_.listen(news.ended, [this](int ms) { OnBossEnd(ms); });
    subscriptions_.listen(news.reviveReady, [this] { OnTimerOut(); });
    subscriptions_.listen(news.heroDied, [this](int ms) { OnHeroDead(ms); });
    subscriptions_.listen(news.heroRevived, [this] { OnRevie(); });

    if (awards_) awards_->setAnchorPoint({0.5f, 0.5f});
    for (size_t i = 0; awards_ && i < contestTables().bossAwardGoods.size(); ++i) {
        auto* award = UIXMLMgr::createNodeFromCommonCtlName<GlobalBossAwardCtl>("globalboss_award");
        if (!award) break;
        awards_->addUnit(award, int(i), int(i), true);
    }
    for (int i = 0; ranks_ && i < kRows; ++i) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<GlobalBossInfoCtl>("global_boss_label");
        if (!row) break;
        ranks_->addUnit(row, i, i, false);
    }
    if (awards_) awards_->placeUnits(true);
    if (ranks_) ranks_->placeUnits(false);
    // Else the stick would take the fingers.
    if (auto* touches = hud()) touches->touchOrder.addPriorityControl(tabs_);
    TopRank(nullptr);
    RefreshArwardList(kUnranked);
    return true;
}

// Nobody may have heard who wanted to rise as the line broke. Who has fallen anew has to wait again.
void GlobalBossLayer::askAgain() {
    if (hud() && !hud()->waits->isHeroDown()) OnTimerOut();
}

CBattleMainLayer* GlobalBossLayer::hud() const {
    return dynamic_cast<CBattleMainLayer*>(getParent());
}

// ---- the waits

void GlobalBossLayer::OnHeroDead(int ms) {
    if (auto* panels = hud())
        panels->waits->showReviveInfo(true, unsigned(ms), {this, &GlobalBossLayer::OnTimerOut}, false);
}

// The server may also tell a hero who fights that he could rise for nothing. Who is steered by hand rises
// when he wants to.
void GlobalBossLayer::OnTimerOut() {
    if (!hud()) return;
    OnRevie();
    const auto hero = leadHero();
    const auto controller = hero ? hero->unit().battleManager : nullptr;
    if (!controller) return;
    if (!hero->unit().IsDead() && !controller->HasBattleState(BattleBuffState_Untouchable)) return;
    controller->AddBattleState(BattleBuffState_Untouchable, QXBattleStateUnit::kForEver);
    hero->unit().resetAtt();
    if (controller->autoFight) {
        sendRequest(kRevive());
    } else {
        hud()->waits->showReviveInfo(true, 0, {}, false);
    }
}

void GlobalBossLayer::OnRevie() {
    if (auto* panels = hud()) panels->waits->showReviveInfo(false, 0, {}, false);
}

void GlobalBossLayer::OnBossEnd(int ms) {
    if (auto* panels = hud())
        panels->waits->showBossEndInfo(true, unsigned(ms), {this, &GlobalBossLayer::LeaveSecne});
}

void GlobalBossLayer::LeaveSecne() {
    if (auto* panels = hud()) panels->OnLeaveBossEnd();
}

// ---- the ranking

void GlobalBossLayer::TopRank(engine::Object*) {
    showRows(0, kRows - 1);
}

void GlobalBossLayer::MyRank(engine::Object*) {
    constexpr int kBefore = 4, kBehind = 3;
    const auto boss = leadSubject<QXGlobalBossSubject>();
    const int own = boss ? boss->GetMyRank() : -1;
    if (own != -1) showRows(std::max(own - kBefore, 0), own + kBehind);
}

void GlobalBossLayer::showRows(int first, int last) {
    const auto boss = leadSubject<QXGlobalBossSubject>();
    for (int i = 0; ranks_ && i < ranks_->getUnitCount(); ++i) {
        const int rank = first + i;
        const bool known = boss && rank <= last && boss->ranking.contains(uint32_t(rank));
        auto* row = static_cast<GlobalBossInfoCtl*>(ranks_->getUnit(i));
        row->setVisible(known);
        if (!known) continue;
        const DefineGlobeBossRank& line = boss->ranking[uint32_t(rank)];
        row->setData(unsigned(rank), line.name, line.damage, boss->bossMaxLife);
    }
}

// What the hero would get now, and what the next better bracket has.
void GlobalBossLayer::RefreshArwardList(int64_t rank) {
    if (!awards_) return;
    const auto& brackets = contestTables().bossAwards;
    const auto& goods = contestTables().bossAwardGoods;
    const auto reached = std::ranges::find_if(brackets, [&](auto& row) { return row.lastRank > rank; });
    const int own = std::min(int(reached - brackets.begin()), int(brackets.size()) - 1);
    const auto countOf = [&](int row, size_t award) {
        const auto* bracket = rowOrNothing(brackets, row);
        return bracket && award < bracket->counts.size() ? bracket->counts[award] : 0;
    };
    for (int i = 0; i < awards_->getUnitCount(); ++i) {
        const auto award = size_t(i);
        auto* icon = static_cast<GlobalBossAwardCtl*>(awards_->getUnit(i));
        icon->setItemAttGuid(goods[award].item);
        const int count = countOf(own, award);
        const AwardState state = count                     ? AwardState::kClaimed
                                 : countOf(own - 1, award) ? AwardState::kReached
                                                           : AwardState::kNotReached;
        const auto* limit = rowOrNothing(brackets, i);
        icon->setAwardState(state, unsigned(count), limit ? unsigned(limit->lastRank) : 0);
    }
}

// ---- the activity's course

void GlobalBossLayer::Refresh(QXGlobalBossSubject* boss, WorldBossEvent event, int value) {
    if (!boss) return;
    const int tab = tabs_ ? tabs_->getChoosedIndex() : -1;
    if (event == WorldBossEvent::TopList && tab == 0) TopRank(nullptr);
    if (event == WorldBossEvent::MyRank && tab == 1) MyRank(nullptr);
    if (event == WorldBossEvent::MyRank) RefreshArwardList(boss->GetMyRank() == -1 ? kUnranked : value);
    if (event == WorldBossEvent::Status) showStatus(value);
}

void GlobalBossLayer::showStatus(int status) const {
    if (!hud()) return;
    const bool isOver =
        status >= QXGlobalBossSubject::Survived && status != QXGlobalBossSubject::StillFighting;
    hud()->showMiddleInfo(isOver ? translate("活动已结束，请速至邮箱领取参战奖励！") : "");
    if (isOver) screens<BattleSceneScreens>().updateSucCondition(status == QXGlobalBossSubject::Beaten);
}

}  // namespace Tarnhold
