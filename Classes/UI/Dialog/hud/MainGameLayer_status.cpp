// The hero's plate, his purses, his buffs, and when his stamina comes back.
#include <algorithm>

#include "Classes/UI/Controller/controls/AnchoredPopup.h"
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/controls/level_bar.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/BuffUnitCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/common/UIDefine.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

// Writes the hero's values into the controls that findStatusControls looks up, so that method has
// to run before the setters. Plate and purses are plain setters, and a loss of money also makes
// its purse flash. For stamina, refreshStamina starts two countdowns, onStaminnaCDOut carries the
// shorter one on from point to point, and showStaminaTips limits how often the time is requested.
// flushBuffGrid fits the cells of the grid to the list of buffs and reuses those that are there.
constexpr unsigned kSecondsEachStamina = 300;
constexpr float kSecondsBetweenStaminaRequests = 10;

// The attribute lets the compiler check the values against the format: argument 2 is the format
// and the values start at argument 3. A missing label is passed over, so the setters needn't test
// for it.
__attribute__((format(printf, 2, 3))) void print(CTTFLabel* label, const char* format, ...) {
    if (!label) return;
    XString text;
    va_list args;
    va_start(args, format);
    text.FormatV(format, args);
    va_end(args);
    label->setString(text);
}

// Stopping first keeps repeated calls from piling up animations on one property. It ends all
// actions of the node, so the node must have no other animation that should go on.
void restart(Node* node, Action* action) {
    node->stopAllActions();
    node->runAction(action);
}

void flash(CTTFLabel* label) {
    if (!label) return;
    // The last tint is the colour the label keeps afterwards. Three tints of 0.2 s, run twice,
    // take 1.2 s.
    auto tint = [](Rgb colour) { return TintTo::create(0.2f, colour); };
    restart(label, Repeat::create(
                       Sequence::create(tint({10, 255, 10}), tint({255, 10, 10}), tint({255, 192, 0})), 2));
}

// Each row of the stamina tips has its value as child 1.
template <class Control>
Control* valueOfRow(const Node* tips, int rowTag) {
    const Node* row = tips ? tips->getChildByTag(rowTag) : nullptr;
    return row ? dynamic_cast<Control*>(row->getChildByTag(1)) : nullptr;
}

// Stamina may exceed its maximum, and the min keeps the unsigned subtraction from wrapping: 130 of
// 120 gives 0 missing, not a huge number.
unsigned missingStamina(const QXHeroUnit& hero) {
    const unsigned most = unsigned(hero.get_MaxStamina());
    return most - std::min(hero.GetSingleValue(SingleValue_Stamina), most);
}

XString descriptionOf(const HeroStateUnit& state) {
    // The amount is in tenths of a percent, so 155 reads as +15.5%. Kinds other than the two below
    // get an empty text.
    const double percent = state.amount.y * 0.1;
    if (state.kind == PassiveSkillState_ExtraExp)
        return translateFormat("活动期间，额外获得经验+%.1f%%", percent);
    if (state.kind == PassiveSkillState_ExtraMoney)
        return translateFormat("活动期间，额外获得铜币+%.1f%%", percent);
    return {};
}

}  // namespace

void CMainGameLayer::findStatusControls() {
    plate_ = {.head = find(4101),
              .vip = find<CTTFLabel>(4102),
              .level = find<CTTFLabel>(4105),
              .name = find<CTTFLabel>(4110),
              .combat = find<CTTFLabel>(4111),
              .expText = find<CTTFLabel>(4107),
              .expBar = find<CProgressTimer>(4106)};
    copper_ = {.amount = find<CTTFLabel>(4108), .control = find<IconValueCtl>(9102)};
    gold_ = {.amount = find<CTTFLabel>(4109), .control = find<IconValueCtl>(9101)};
    // Looked up before the rest because the rows are searched among its children. Without the
    // popup, all three values of its rows are null.
    auto* tips = find<AnchoredPopup>(999999);
    stamina_ = {.bar = find<CProgressTimer>(4103),
                .text = find<CTTFLabel>(4104),
                .tipsButton = find<CMenuTTFLabel>(99999),
                .tips = tips,
                .nextPoint = valueOfRow<TimeCountCtl>(tips, 2),
                .full = valueOfRow<TimeCountCtl>(tips, 3),
                .purchases = valueOfRow<CTTFLabel>(tips, 4)};
    buffGrid_ = find<CommonGrid>(6000);
}

// ---- The plate

void CMainGameLayer::setHead(const XString& path) {
    NodeUtil::createBgImage(plate_.head, path);
}

void CMainGameLayer::setName(const XString& name) {
    if (plate_.name) plate_.name->setString(name);
}

void CMainGameLayer::OnPlayerChanged(PlayerEvent event) {
    if (const auto hero = leadHero(); hero && event == PlayerEvent::NameChanged)
        setName(hero->get_ShowName());
}

void CMainGameLayer::setLevel(int level) {
    print(plate_.level, "%d", level);
}

void CMainGameLayer::setCombat(int power) {
    print(plate_.combat, "%d", power);
}

void CMainGameLayer::setVip(int level) {
    if (!plate_.vip) return;
    print(plate_.vip, "VIP %d", level);
    // A total of 0 leaves the first-pay offer where it is.
    if (const auto hero = leadHero(); hero && hero->GetSingleValue(SingleValue_TotalGold) != 0)
        swapFirstPayForRecharge();
}

void CMainGameLayer::setExp(unsigned exp, unsigned maxExp) {
    // Without a maximum there is no percentage, so text and bar stay as they are.
    if (maxExp == 0) return;
    const float percent = percentOf(exp, maxExp);
    print(plate_.expText, "%.2f%%", percent);
    if (plate_.expBar) runLevelBar(*plate_.expBar, percent);
}

// ---- The purses

void CMainGameLayer::setMoney(int copper) {
    if (copper_.control) copper_.control->setValue(copper);
    if (copper_.amount) copper_.amount->setString(MoneyConvert(copper));
}

void CMainGameLayer::setGold(int gold) {
    if (gold_.control) gold_.control->setValue(gold);
    print(gold_.amount, "%d", gold);
}

void CMainGameLayer::OnMoneyChanged(MoneyClassify kind, int value, int change) {
    if (kind != Money_Copper && kind != Money_Gold) return;
    kind == Money_Copper ? setMoney(value) : setGold(value);
    // The new amount is already shown at this point; only a loss goes on to flash the label and
    // blink the control.
    if (change >= 0) return;
    const Purse& purse = kind == Money_Copper ? copper_ : gold_;
    flash(purse.amount);
    if (purse.control) purse.control->blink();
}

// ---- Stamina

void CMainGameLayer::setStamina(unsigned stamina, unsigned maxStamina) {
    if (maxStamina == 0) return;
    // A fill still running from an earlier change is stopped, so the bar heads for the latest
    // value only.
    if (stamina_.bar) restart(stamina_.bar, ProgressTo::create(1, percentOf(stamina, maxStamina)));
    print(stamina_.text, "%d/%d", int(stamina), int(maxStamina));
    if (stamina >= maxStamina) refreshStamina(0);  // no point is to come any more
}

void CMainGameLayer::initStaminaTipsLayer() {
    const auto hero = leadHero();
    if (!stamina_.tips || !hero) return;
    // Marks the request as made in the same step, so opening the tips again sends nothing until
    // OneMinuteRefresh clears the mark. It comes before the test for VIP data, which only the
    // purchases need.
    if (!std::exchange(staminaRequested_, true)) sendUntilAnswered(kAskForStaminaTime());
    const VipCapability* vip = hero->vip();
    if (!vip || !stamina_.purchases) return;
    stamina_.purchases->setString(
        translateFormat("%u/%d", hero->GetSingleValue(SingleValue_BuyStaNum), vip->staminaPurchases));
}

void CMainGameLayer::showStaminaTips(bool show) {
    if (!stamina_.tips) return;
    initStaminaTipsLayer();
    show ? stamina_.tips->open() : stamina_.tips->close();
    if (!show || !stamina_.tipsButton) return;
    // The button rests for as long as no new request may be sent; OneMinuteRefresh releases both
    // together. The pause is the 10 s of the constant, whatever the callback's name says.
    stamina_.tipsButton->setEnabled(false);
    restart(stamina_.tipsButton, Sequence::create(Delay::create(kSecondsBetweenStaminaRequests),
                                                  Call::create(this, &CMainGameLayer::OneMinuteRefresh)));
}

void CMainGameLayer::OneMinuteRefresh() {
    staminaRequested_ = false;
    // Reached through an action of this very button, so the button exists.
    stamina_.tipsButton->setEnabled(true);
}

void CMainGameLayer::refreshStamina(int secs) {
    const auto hero = leadHero();
    if (!hero) return;
    // A negative time counts as 0.
    const unsigned missing = missingStamina(*hero), next = unsigned(std::max(secs, 0));
    if (stamina_.nextPoint) stamina_.nextPoint->setListener(this, &CMainGameLayer::onStaminnaCDOut);
    if (stamina_.nextPoint) stamina_.nextPoint->countDown(missing ? next : 0);
    // The wait for the next point plus 300 s for each one after it: with 5 missing and 120 s to
    // go, 120 + 4 * 300 = 1320 s. With none missing the result is 0, which also keeps missing - 1
    // from wrapping.
    if (stamina_.full) stamina_.full->countDown(missing ? next + (missing - 1) * kSecondsEachStamina : 0);
}

// Each time a point's wait is over the next 300 s begin, as long as the hero still lacks stamina.
// Only nextPoint has this listener, so it is there when the call comes; the countdown to full runs
// through by itself.
void CMainGameLayer::onStaminnaCDOut() {
    if (const auto hero = leadHero())
        stamina_.nextPoint->countDown(missingStamina(*hero) ? kSecondsEachStamina : 0);
}

// ---- Buffs

void CMainGameLayer::flushBuffGrid() {
    const auto subject = leadSubject(&QXHeroUnit::heroStateSubject);
    if (!buffGrid_ || !subject) return;
    const std::vector<HeroStateUnit>& states = subject->get_States();
    const int cellsBefore = buffGrid_->getUnitCount(), count = int(states.size());
    for (int index = 0; index < count; ++index) {
        BuffUnitCtl* cell = buffCellAt(index);
        // If a cell can't be made the loop ends, because filling later ones would leave a hole in
        // the row.
        if (!cell) break;
        const HeroStateUnit& state = states[size_t(index)];
        if (const auto* look = rowOrNothing(theAtt.global().buffStates, unsigned(state.kind)))
            cell->SetData(look->icon, unsigned(state.count), state.endTime, descriptionOf(state));
    }
    // Goes from the back, so removing a cell does not shift the ones still to be removed.
    for (int index = buffGrid_->getUnitCount() - 1; index >= count; --index)
        buffGrid_->removeUnit(index);
    // Cells are placed anew only if their number changed; new data in the same cells moves
    // nothing.
    if (buffGrid_->getUnitCount() != cellsBefore) buffGrid_->placeUnits(false);
}

// Returns the cell already at this index, or makes one and adds it there. Null means that it could
// not be made or the grid refused it, and that ends the loop in flushBuffGrid. The caller must
// have checked buffGrid_.
BuffUnitCtl* CMainGameLayer::buffCellAt(int index) {
    if (auto* cell = dynamic_cast<BuffUnitCtl*>(buffGrid_->getUnit(index))) return cell;
    auto* cell = UIXMLMgr::createNodeFromCommonCtlName<BuffUnitCtl>("common_buff_unit");
    return cell && buffGrid_->addUnit(cell, index, 1, false) ? cell : nullptr;
}

}  // namespace Tarnhold
