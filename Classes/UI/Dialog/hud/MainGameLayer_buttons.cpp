// The HUD's function buttons: where they stand, and when the hero has earned one.
#include <algorithm>
#include <cmath>

#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/NotifyManager.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/qx_herounit.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr int kToggleTag = 4600, kMainRowTag = 4610, kColumnTag = 4650, kClosedColumnTag = 4651;
constexpr int kSecondaryRowTag = 5000, kSocialTag = 4616;
constexpr int kGiftRowTag = 4250, kSevenDaysTag = 4261, kRechargeTag = 4263, kFirstPayTag = 4264;
constexpr int kNewbieShopTag = 4256, kTreasureBowlTag = 4257, kRankingTag = 4258;
constexpr int kLevelGiftTag = 4262, kGiftDotTag = 3;
constexpr int kPanelButtonTag = 8001, kReminderTag = 8002, kExchangeTag = 8011;
constexpr int kAchievementTag = 8008, kBadgeTag = 2;

constexpr int kExchangeLevel = 10;

// The functions whose buttons may open in the middle of a play, by the row in which they are looked for.
constexpr int kMainRowFunctions[] = {1, 2, 3, 4, 8, 12, 17, 20, 21, 22};
constexpr int kGiftFunctions[] = {25, 26, 27, 28, 29, 34, 36, 37, 39, 41};

Point rightmostOf(const FunctionButtons& buttons) {
    Point place;
    for (const MainFuncBtn* button : buttons) {
        if (button->getPosition().x > place.x) place = button->getPosition();
    }
    return place;
}

Point lowestOf(const ButtonRow& column) {
    Point place{0, column.node->getContentSize().height};
    for (const MainFuncBtn* button : column.buttons) {
        if (button->getPosition().y < place.y) place = button->getPosition();
    }
    return place;
}

void reveal(MainFuncBtn* button) {
    button->setValid(true);
    button->setVisible(true);
}

void removeButton(MainFuncBtn* button, std::initializer_list<FunctionButtons*> lists) {
    if (!button) return;
    for (FunctionButtons* list : lists)
        std::erase(*list, button);
    button->removeFromParent();
}

bool isValid(const MainFuncBtn* button) {
    return button && button->getValid();
}

}  // namespace

// ---- Setting up

int CMainGameLayer::initFuncBtnArea() {
    toggle_ = getChildByTag(kToggleTag);
    if (!toggle_) return kToggleTag;
    if (const int tag = findRows()) return tag;
    if (!panelButton_.keep(find<MainFuncBtn>(kPanelButtonTag))) return kPanelButtonTag;
    if (!reminder_.keep(find<MainFuncBtn>(kReminderTag))) return kReminderTag;
    findLooseButtons();
    measureRows();

    for (MainFuncBtn* button : secondaryRow_.buttons)
        button->linkedBtn = socialButton_;
    for (MainFuncBtn* button : column_.buttons)
        button->skipValidCheck = button->getFuncClassify() == OpenMainBtn_Social;
    foldRowsAtOnce();
    return 0;
}

bool CMainGameLayer::PanelButton::keep(MainFuncBtn* found) {
    button = found;
    if (button) home = button->getPosition();
    return button;
}

int CMainGameLayer::findRows() {
    secondaryRow_ = ButtonRow(getChildByTag(kSecondaryRowTag));
    column_ = ButtonRow(getChildByTag(kColumnTag));
    closedColumn_ = ButtonRow(getChildByTag(kClosedColumnTag));
    mainRow_ = ButtonRow(getChildByTag(kMainRowTag));
    giftRow_ = ButtonRow(getChildByTag(kGiftRowTag));
    for (const ButtonRow* row : {&secondaryRow_, &column_, &mainRow_, &giftRow_})
        allButtons_.insert(allButtons_.end(), row->buttons.begin(), row->buttons.end());
    socialButton_ = find<MainFuncBtn>(kSocialTag);
    return !column_.node ? kColumnTag : !mainRow_.node ? kMainRowTag : 0;
}

void CMainGameLayer::findLooseButtons() {
    exchangeButton_ = find<MainFuncBtn>(kExchangeTag);
    newbieShopButton_ = find<MainFuncBtn>(kNewbieShopTag);
    treasureBowlButton_ = find<MainFuncBtn>(kTreasureBowlTag);
    rankingButton_ = find(kRankingTag);
    if (const engine::Node* achievements = find(kAchievementTag))
        achievementBadge_ = achievements->getChildByTag(kBadgeTag);
    for (MainFuncBtn* button :
         {panelButton_.button, reminder_.button, exchangeButton_, newbieShopButton_, treasureBowlButton_}) {
        if (button) allButtons_.push_back(button);
    }

    const auto hero = leadHero();
    if (!hero) return;
    if (exchangeButton_ && hero->get_Level() >= kExchangeLevel) exchangeButton_->setVisible(true);
    withdrawNewbieOffers();
    UpdataSortBtnShow();
    showLevelGiftDot();
}

void CMainGameLayer::withdrawNewbieOffers() {
    const auto hero = leadHero();
    if (!hero || hero->newbieSecondsLeft != 0) return;
    for (MainFuncBtn* offer : {newbieShopButton_, treasureBowlButton_}) {
        if (offer) offer->setValid(false);
    }
}

// The layout gives each row's end, and with the first two buttons of the main row the step of all rows.
void CMainGameLayer::measureRows() {
    const FunctionButtons& main = mainRow_.buttons;
    const float spacing = main.size() < 2 ? 0 : std::abs(main[0]->getPosition().x - main[1]->getPosition().x);
    for (ButtonRow* row : {&mainRow_, &giftRow_}) {
        row->anchor = rightmostOf(row->buttons);
        row->step = {-spacing, 0};
    }
    column_.anchor = closedColumn_.anchor = lowestOf(column_);
    column_.step = closedColumn_.step = {0, spacing};
}

void CMainGameLayer::setMainBtnValid() {
    const auto hero = leadHero();
    if (!hero || !hero->missionSubject || !hero->homeSubject) return;
    for (const FunctionButtons* buttons : {&allButtons_, &closedColumn_.buttons}) {
        for (MainFuncBtn* button : *buttons) {
            button->initValid(hero->missionSubject.get(), unsigned(hero->get_Level()));
            updateMainEffect(button->getFuncClassify());
        }
    }
    for (MainFuncBtn* button : allButtons_) {
        if (button->getFuncClassify() == OpenMainBtn_Always) reveal(button);
    }
    updateDailyGiftBtns();
}

void CMainGameLayer::updateDailyGiftBtns() {
    giftRow_.forEachPlace([](MainFuncBtn* button, Point place) { button->setPosition(place); });
}

// ---- Questions and small changes

MainFuncBtn* CMainGameLayer::findFuncButton(int tag) const {
    for (const FunctionButtons* buttons : {&allButtons_, &closedColumn_.buttons}) {
        const auto found = std::ranges::find(*buttons, tag, &MainFuncBtn::getTag);
        if (found != buttons->end()) return *found;
    }
    return nullptr;
}

bool CMainGameLayer::isMainBtnValid(int tag) const {
    return isValid(findFuncButton(tag));
}

void CMainGameLayer::OnAchievementActive(bool show) {
    if (achievementBadge_) achievementBadge_->setVisible(show);
}

void CMainGameLayer::UpdataSortBtnShow() {
    const auto hero = leadHero();
    if (!rankingButton_ || !hero) return;
    const MainBtnOpenRuleAtt* rule = rowOrNothing(theAtt.global().mainButtonRules, OpenMainBtn_Ranking);
    rankingButton_->setVisible(!rule || hero->get_Level() >= rule->heroLevel);
}

void CMainGameLayer::showLevelGiftDot() {
    const auto hero = leadHero();
    showPart(find(kLevelGiftTag), kGiftDotTag, hero && hero->IsAwardLevel());
}

void CMainGameLayer::hideSevenLogin() {
    firstDay_.offer(false);
    removeButton(findFuncButton(kSevenDaysTag), {&giftRow_.buttons, &allButtons_});
    updateDailyGiftBtns();
}

// Who has paid once is offered the recharge, whatever his level.
void CMainGameLayer::swapFirstPayForRecharge() {
    removeButton(findFuncButton(kFirstPayTag), {&giftRow_.buttons, &allButtons_});
    updateDailyGiftBtns();
    if (MainFuncBtn* recharge = findFuncButton(kRechargeTag)) {
        recharge->setOpeningLevel(2);
        showMainBtn(OpenMainBtn_Recharge, MissionEvent::Progressed, 0, 3);
    }
}

// ---- A function opens

bool CMainGameLayer::Occasion::opens(const MainFuncBtn* button) const {
    return button && button->onEvent(event, missionId, unsigned(level));
}

MainFuncBtn* CMainGameLayer::Occasion::firstOpened(const FunctionButtons& buttons,
                                                   OpenMainBtnClassify id) const {
    for (MainFuncBtn* button : buttons) {
        if (button->getFuncClassify() == id && opens(button)) return button;
    }
    return nullptr;
}

bool CMainGameLayer::showMainBtn(OpenMainBtnClassify id, MissionEvent event, unsigned missionId, int level) {
    if (id == OpenMainBtn_ExchangeCoin) return showExchangeBtn();
    if (isValid(firstButtonOf(allButtons_, id)) || isValid(firstButtonOf(closedColumn_.buttons, id)))
        return false;

    const Occasion occasion{event, missionId, level};
    if (std::ranges::count(kMainRowFunctions, id)) return showMainToolFunBtn(id, mainRow_, occasion);
    if (id == OpenMainBtn_Home) return showMainToolFunBtn(id, column_, occasion);
    if (std::ranges::count(kGiftFunctions, id)) return showGiftFunBtn(id, occasion);
    if (id == OpenMainBtn_NewbieShop) return showNewbicFunBtn(newbieShopButton_, occasion);
    if (id == OpenMainBtn_TreasureBowl) return showNewbicFunBtn(treasureBowlButton_, occasion);
    return false;
}

bool CMainGameLayer::showExchangeBtn() {
    const auto hero = leadHero();
    if (!hero || hero->get_Level() < kExchangeLevel) return false;
    if (exchangeButton_) exchangeButton_->setVisible(true);
    return true;
}

bool CMainGameLayer::showMainToolFunBtn(OpenMainBtnClassify id, const ButtonRow& row,
                                        const Occasion& occasion) {
    MainFuncBtn* inRow = lastButtonOf(row.buttons, id);
    MainFuncBtn* button = inRow ? inRow : occasion.firstOpened(closedColumn_.buttons, id);
    if (!occasion.opens(button)) return false;
    reveal(button);
    if (!inRow) setMainBtnEffect(id, true);
    if (notifyManager_) notifyManager_->AutoAddAllMainBtnNotify();
    return true;
}

bool CMainGameLayer::showGiftFunBtn(OpenMainBtnClassify id, const Occasion& occasion) {
    MainFuncBtn* winner = nullptr;
    for (const ButtonRow* row : {&giftRow_, &closedColumn_}) {
        for (MainFuncBtn* button : row->buttons) {
            if (button->getFuncClassify() == id && occasion.opens(button)) winner = button;
        }
    }
    if (!winner) return false;
    reveal(winner);
    updateDailyGiftBtns();
    setMainBtnEffect(id, true);
    return true;
}

bool CMainGameLayer::showNewbicFunBtn(MainFuncBtn* button, const Occasion& occasion) {
    const auto hero = leadHero();
    if (!button || !hero) return false;
    const bool opens = occasion.opens(button) && hero->newbieSecondsLeft != 0;
    button->setValid(opens);
    button->setVisible(opens);
    return opens;
}

}  // namespace Tarnhold
