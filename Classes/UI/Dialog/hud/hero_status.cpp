#include "Classes/UI/Dialog/hud/hero_status.h"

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
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/UIDefine.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr unsigned kSecondsEachStamina = 300;
constexpr float kSecondsBetweenStaminaRequests = 10;

__attribute__((format(printf, 2, 3))) void print(CTTFLabel* label, const char* format, ...) {
    if (!label) return;
    XString text;
    va_list args;
    va_start(args, format);
    text.FormatV(format, args);
    va_end(args);
    label->setString(text);
}

void restart(Node* node, Action* action) {
    node->stopAllActions();
    node->runAction(action);
}

void flash(CTTFLabel* label) {
    if (!label) return;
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

unsigned missingStamina(const HeroParts& hero) {
    const unsigned most = unsigned(hero.get_MaxStamina());
    return most - std::min(hero.GetSingleValue(SingleValue_Stamina), most);
}

XString descriptionOf(const HeroStateUnit& state) {
    const double percent = state.amount.y * 0.1;
    if (state.kind == PassiveSkillState_ExtraExp)
        return translateFormat("活动期间，额外获得经验+%.1f%%", percent);
    if (state.kind == PassiveSkillState_ExtraMoney)
        return translateFormat("活动期间，额外获得铜币+%.1f%%", percent);
    return {};
}

}  // namespace

void HeroStatus::findControls(const CommonLayer& hud) {
    area = hud.find(4100);
    plate_ = {.head = hud.find(4101),
              .vip = hud.find<CTTFLabel>(4102),
              .level = hud.find<CTTFLabel>(4105),
              .name = hud.find<CTTFLabel>(4110),
              .combat = hud.find<CTTFLabel>(4111),
              .expText = hud.find<CTTFLabel>(4107),
              .expBar = hud.find<CProgressTimer>(4106)};
    copper_ = {.amount = hud.find<CTTFLabel>(4108), .control = hud.find<IconValueCtl>(9102)};
    gold_ = {.amount = hud.find<CTTFLabel>(4109), .control = hud.find<IconValueCtl>(9101)};
    auto* tips = hud.find<AnchoredPopup>(999999);
    stamina_ = {.bar = hud.find<CProgressTimer>(4103),
                .text = hud.find<CTTFLabel>(4104),
                .tipsButton = hud.find<CMenuTTFLabel>(99999),
                .tips = tips,
                .nextPoint = valueOfRow<TimeCountCtl>(tips, 2),
                .full = valueOfRow<TimeCountCtl>(tips, 3),
                .purchases = valueOfRow<CTTFLabel>(tips, 4),
                .price = findControl<IconValueCtl>(tips, 5)};
    buffGrid_ = hud.find<CommonGrid>(6000);
}

void HeroStatus::listenToHero() {
    subscriptions_.listen(screens<ClockScreens>().nextStamina,
                          [this](int seconds) { refreshStamina(seconds); });
    const auto hero = leadHero();
    if (!hero) return;
    subscriptions_.listen(hero->moneyEvent, [this](auto... news) { OnMoneyChanged(news...); });
    subscriptions_.listen(hero->playerEvent, [this](PlayerEvent event, int) {
        if (event == PlayerEvent::NameChanged) setName(leadHero()->get_ShowName());
    });
    // The count may begin anew while the tips are open.
    subscriptions_.listen(hero->singleValueEvent, [this](SingleValueClassify kind, int, int) {
        if (kind == SingleValue_BuyStaNum || kind == SingleValue_VipLevel) showStaminaPurchases();
        if (kind == SingleValue_Stamina) staminaRequested_ = false;  // its times are out of date
    });
    if (hero->heroStateSubject)
        subscriptions_.listen(hero->heroStateSubject->event, [this](auto...) { flushBuffGrid(); });
    setName(hero->get_ShowName());
}

void HeroStatus::show(bool shown) {
    showArea(area, shown);
    showArea(buffGrid_, shown);
    if (!shown) closeStaminaTips();
}

// ---- The plate

void HeroStatus::setHead(const XString& path) {
    NodeUtil::createBgImage(plate_.head, path);
}

void HeroStatus::setName(const XString& name) {
    if (plate_.name) plate_.name->setString(name);
}

void HeroStatus::setLevel(int level) {
    print(plate_.level, "%d", level);
}

void HeroStatus::setCombat(int power) {
    print(plate_.combat, "%d", power);
}

bool HeroStatus::setVip(int level) {
    print(plate_.vip, "VIP %d", level);
    return plate_.vip;
}

void HeroStatus::setExp(unsigned exp, unsigned maxExp) {
    if (maxExp == 0) return;
    const float percent = percentOf(exp, maxExp);
    print(plate_.expText, "%.2f%%", percent);
    if (plate_.expBar) runLevelBar(*plate_.expBar, percent);
}

// ---- The purses

void HeroStatus::setMoney(int copper) {
    if (copper_.control) copper_.control->setValue(copper);
    if (copper_.amount) copper_.amount->setString(MoneyConvert(copper));
}

void HeroStatus::setGold(int gold) {
    if (gold_.control) gold_.control->setValue(gold);
    print(gold_.amount, "%d", gold);
}

void HeroStatus::OnMoneyChanged(MoneyClassify kind, int value, int change) {
    if (kind != Money_Copper && kind != Money_Gold) return;
    kind == Money_Copper ? setMoney(value) : setGold(value);
    if (change >= 0) return;
    const Purse& purse = kind == Money_Copper ? copper_ : gold_;
    flash(purse.amount);
    if (purse.control) purse.control->blink();
}

// ---- Stamina

void HeroStatus::setStamina(unsigned stamina, unsigned maxStamina) {
    if (maxStamina == 0) return;
    if (stamina_.bar) restart(stamina_.bar, ProgressTo::create(1, percentOf(stamina, maxStamina)));
    print(stamina_.text, "%d/%d", int(stamina), int(maxStamina));
    if (stamina >= maxStamina) refreshStamina(0);  // no point is to come any more
}

void HeroStatus::initStaminaTipsLayer() {
    if (!stamina_.tips || !leadHero()) return;
    if (!std::exchange(staminaRequested_, true)) sendUntilAnswered(kAskForStaminaTime());
    showStaminaPurchases();
}

void HeroStatus::showStaminaPurchases() {
    const auto hero = leadHero();
    const VipCapability* vip = hero ? hero->vip() : nullptr;
    if (!vip) return;
    const unsigned bought = hero->GetSingleValue(SingleValue_BuyStaNum);
    if (stamina_.purchases)
        stamina_.purchases->setString(translateFormat("%u/%d", bought, vip->staminaPurchases));
    if (!stamina_.price) return;
    const int* price =
        int64_t(bought) < vip->staminaPurchases ? rowOrLast(vipTables().BuyStamina, bought) : nullptr;
    stamina_.price->setVisible(price);
    if (price) stamina_.price->setValue(*price);
}

void HeroStatus::showStaminaTips(bool show) {
    if (!stamina_.tips) return;
    initStaminaTipsLayer();
    show ? stamina_.tips->open() : stamina_.tips->close();
    if (!show || !stamina_.tipsButton) return;
    stamina_.tipsButton->setEnabled(false);
    restart(stamina_.tipsButton, Sequence::create(Delay::create(kSecondsBetweenStaminaRequests),
                                                  Call::create(this, &HeroStatus::OneMinuteRefresh)));
}

void HeroStatus::closeStaminaTips() {
    if (stamina_.tips) stamina_.tips->close();
}

void HeroStatus::OneMinuteRefresh() {
    staminaRequested_ = false;
    stamina_.tipsButton->setEnabled(true);
}

void HeroStatus::refreshStamina(int secs) {
    const auto hero = leadHero();
    if (!hero) return;
    const unsigned missing = missingStamina(*hero), next = unsigned(std::max(secs, 0));
    if (stamina_.nextPoint) stamina_.nextPoint->setListener(this, &HeroStatus::onStaminnaCDOut);
    if (stamina_.nextPoint) stamina_.nextPoint->countDown(missing ? next : 0);
    if (stamina_.full) stamina_.full->countDown(missing ? next + (missing - 1) * kSecondsEachStamina : 0);
}

void HeroStatus::onStaminnaCDOut() {
    if (const auto hero = leadHero())
        stamina_.nextPoint->countDown(missingStamina(*hero) ? kSecondsEachStamina : 0);
}

// ---- Buffs

void HeroStatus::flushBuffGrid() {
    const auto subject = leadSubject(&HeroParts::heroStateSubject);
    if (!buffGrid_ || !subject) return;
    const std::vector<HeroStateUnit>& states = subject->get_States();
    const int cellsBefore = buffGrid_->getUnitCount(), count = int(states.size());
    for (int index = 0; index < count; ++index) {
        BuffUnitCtl* cell = buffCellAt(index);
        if (!cell) break;
        const HeroStateUnit& state = states[size_t(index)];
        if (const auto* look = rowOrNothing(battleTables().buffStates, unsigned(state.kind)))
            cell->SetData(look->icon, unsigned(state.count), state.endTime, descriptionOf(state));
    }
    for (int index = buffGrid_->getUnitCount() - 1; index >= count; --index)
        buffGrid_->removeUnit(index);
    if (buffGrid_->getUnitCount() != cellsBefore) buffGrid_->placeUnits(false);
}

BuffUnitCtl* HeroStatus::buffCellAt(int index) {
    if (auto* cell = dynamic_cast<BuffUnitCtl*>(buffGrid_->getUnit(index))) return cell;
    auto* cell = UIXMLMgr::createNodeFromCommonCtlName<BuffUnitCtl>("common_buff_unit");
    return cell && buffGrid_->addUnit(cell, index, 1, false) ? cell : nullptr;
}

}  // namespace Tarnhold
