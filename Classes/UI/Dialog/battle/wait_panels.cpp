#include "Classes/UI/Dialog/battle/wait_panels.h"

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/shops/over_scene.h"
#include "Classes/app/GameApp.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/input.h"
#include "foundation/log.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum PanelTag { kSecondsTag = 1101, kMeaningTag = 1103, kPriceTag = 1105, kBuyTag = 1108, kRiseTag = 1109 };

// Without a time it stands at 0, hidden.
void showTimeLeft(const Node& panel, unsigned ms) {
    showPart(&panel, kSecondsTag, ms != 0);
    showPart(&panel, kMeaningTag, ms != 0);
    if (auto* clock = findControl<TimeCountCtl>(&panel, kSecondsTag))
        clock->countDown(ms / 1000, TimeCountCtl::kSeconds);
}

// Below 0 it is in copper.
void showPrice(const Node& panel, int gold) {
    showPart(&panel, kPriceTag, gold != 0);
    auto* price = findControl<IconValueCtl>(&panel, kPriceTag);
    if (price && gold) price->initData(gold < 0 ? ValueIcon_Copper : ValueIcon_Gold, std::abs(gold));
}

}  // namespace

void WaitPanels::findPanels(const CommonLayer& hud) {
    revival_ = hud.find(1100);
    bossEnd_ = hud.find(1130);
    if (auto* clock = findControl<TimeCountCtl>(revival_, kSecondsTag))
        clock->setListener(this, &WaitPanels::onRevivalTimeOver);
    if (auto* clock = findControl<TimeCountCtl>(bossEnd_, kSecondsTag))
        clock->setListener(this, &WaitPanels::onBossEndTimeOver);
}

void WaitPanels::tellMeaning(const char* text) {
    setPartText(revival_, kMeaningTag, text);
}

// Its buttons need gestures, which the fight does without. Who falls with the last of his enemies has won.
void WaitPanels::showReviveInfo(bool show, unsigned ms, const Done& done, bool timePrison) {
    logLine("showReviveInfo bShow=%d", show);
    const auto battle = gameApp().get_Battle();
    if (!revival_ || (show && battle && battle->isOver)) return;
    if (show && !input().getDispatcher()) input().setDispatcher(QuarrymoorTouchDispatcher::create());
    if (!show && revival_->isVisible()) {
        if (Node* scene = getParent()->getParent()) closeAllOver(*scene);
        if (isOnStage()) input().setDispatcher(nullptr);  // else he has just left, and the town needs them
    }
    revival_->setVisible(show);
    revivalOver_ = done;
    showTimeLeft(*revival_, ms);

    const auto controller = heroController();
    const bool forMoney = ms && !timePrison, forNothing = !ms && !timePrison;
    showPrice(*revival_, show && forMoney && controller ? controller->GetReviveGold() : 0);
    showPart(getParent(), kBuyTag, forMoney);
    showPart(revival_, kRiseTag, forNothing && !(controller && controller->autoFight));
}

bool WaitPanels::offersToRise() const {
    const Node* button = findControl(revival_, kRiseTag);
    return isHeroDown() && button && button->isVisible();
}

// He may lie there for longer.
void WaitPanels::onRevivalTimeOver() {
    showTimeLeft(*revival_, 0);
    if (revivalOver_) revivalOver_();
}

bool WaitPanels::isHeroDown() const {
    return revival_ && revival_->isVisible();
}

void WaitPanels::showBossEndInfo(bool show, unsigned ms, const Done& done) {
    if (!bossEnd_) return;
    bossEnd_->setVisible(show);
    bossEndOver_ = done;
    showTimeLeft(*bossEnd_, ms);
}

void WaitPanels::onBossEndTimeOver() {
    if (bossEndOver_) bossEndOver_();
}

}  // namespace Tarnhold
