#include "Classes/UI/Dialog/hud/main_buttons.h"

#include <algorithm>

#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/NotifyManager.h"
#include "Classes/UI/Dialog/hud/function_rows.h"
#include "Classes/UI/Dialog/hud/hud_areas.h"
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/att/screen_tables.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_tipinfo.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr int kGiftRowTag = 4250, kSevenDaysTag = 4261, kRechargeTag = 4263, kFirstPayTag = 4264;
constexpr int kNewbieShopTag = 4256, kTreasureBowlTag = 4257, kRankingTag = 4258;
constexpr int kLevelGiftTag = 4262, kGiftDotTag = 3;
constexpr int kHelperTag = 8001, kReminderTag = 8002, kTotalDotTag = 1111, kExchangeTag = 8011;
constexpr int kAchievementTag = 8008, kBadgeTag = 2;

constexpr int kExchangeLevel = 10;

// The functions whose buttons may open in the middle of a play, by the row in which they are looked for.
constexpr OpenMainBtnClassify kMainRowFunctions[] = {
    OpenMainBtn_Always,     OpenMainBtn_CultureGod, OpenMainBtn_Pet,    OpenMainBtn_Missions,
    OpenMainBtn_Forge,      OpenMainBtn_Skill,      OpenMainBtn_Famous, OpenMainBtn_Guild,
    OpenMainBtn_MagicEquip, OpenMainBtn_Friends};
constexpr OpenMainBtnClassify kGiftFunctions[] = {
    OpenMainBtn_Lottery, OpenMainBtn_FirstPay, OpenMainBtn_ActivityList, OpenMainBtn_Activity,
    OpenMainBtn_Arena,   OpenMainBtn_Daily,    OpenMainBtn_SevenDays,    OpenMainBtn_Activeness,
    OpenMainBtn_Events,  OpenMainBtn_Recharge};

void reveal(MainFuncBtn* button) {
    button->setValid(true);
    button->setVisible(true);
}

bool isValid(const MainFuncBtn* button) {
    return button && button->getValid();
}

}  // namespace

// ---- Setting up

bool MainButtons::init(FunctionRows* rows) {
    rows_ = rows;
    return true;
}

int MainButtons::findButtons(const CommonLayer& hud) {
    giftRow = ButtonRow(hud.getChildByTag(kGiftRowTag));
    giftRow.anchor = rightmostOf(giftRow.buttons);
    giftRow.step = rows_->main.step;
    for (const ButtonRow* row : {&rows_->secondary, &rows_->column, &rows_->main, &giftRow})
        all_.insert(all_.end(), row->buttons.begin(), row->buttons.end());
    for (const auto& [edge, tag] : {std::pair{&helper, kHelperTag}, {&reminder, kReminderTag}}) {
        edge->button = hud.find<MainFuncBtn>(tag);
        if (!edge->button) return tag;
        edge->home = edge->button->getPosition();
    }
    findLooseButtons(hud);
    return 0;
}

void MainButtons::listenToHero() {
    auto glowsAt = [this](OpenMainBtnClassify function) { setMainBtnEffect(function, true); };
    subscriptions_.listen(screens<MainButtonScreens>().glow,
                          [this](auto... glow) { setMainBtnEffect(glow...); });
    subscriptions_.listen(screens<NewbieScreens>().timeChanged, [this] { showNewbieOffers(); });
    subscriptions_.listen(screens<LoginGiftScreens>().sevenDaysChanged, [glowsAt](bool hasGift) {
        if (hasGift) glowsAt(OpenMainBtn_SevenDays);
    });
    const auto hero = leadHero();
    if (!hero) return;
    subscriptions_.listen(screens<HeroScreens>().totalGoldChanged, [this, glowsAt] {
        swapFirstPayForRecharge();
        glowsAt(OpenMainBtn_Fashion);  // there may be an outfit for his new VIP level
    });
    subscriptions_.listen(hero->mail->tipinfo->event, [this](auto... news) { updateTipInfos(news...); });
    if (hero->skillSubject) {
        subscriptions_.listen(hero->skillSubject->skillEvent,
                              [glowsAt](SkillEventClassify event, SkillClassify kind, auto...) {
                                  if (event == SkillEvent_Learned && kind != SkillClassify{})
                                      glowsAt(OpenMainBtn_Skill);
                              });
    }
}

void MainButtons::findLooseButtons(const CommonLayer& hud) {
    exchange_ = hud.find<MainFuncBtn>(kExchangeTag);
    newbieShop_ = hud.find<MainFuncBtn>(kNewbieShopTag);
    treasureBowl_ = hud.find<MainFuncBtn>(kTreasureBowlTag);
    ranking_ = hud.find(kRankingTag);
    levelGift_ = hud.find(kLevelGiftTag);
    if (const engine::Node* achievements = hud.find(kAchievementTag))
        achievementBadge_ = achievements->getChildByTag(kBadgeTag);
    for (MainFuncBtn* button : {helper.button, reminder.button, exchange_, newbieShop_, treasureBowl_}) {
        if (button) all_.push_back(button);
    }

    const auto hero = leadHero();
    if (!hero) return;
    if (exchange_ && hero->get_Level() >= kExchangeLevel) exchange_->setVisible(true);
    showNewbieOffers();
    UpdataSortBtnShow();
    showLevelGiftDot();
}

void MainButtons::showNewbieOffers() {
    const auto hero = leadHero();
    if (!hero) return;
    for (MainFuncBtn* offer : {newbieShop_, treasureBowl_}) {
        if (!offer) continue;
        if (hero->newbieSecondsLeft == 0) {
            offer->setValid(false);
        } else {
            offer->initValid(hero->missionSubject, unsigned(hero->get_Level()));
            offer->setVisible(offer->getValid());
        }
    }
}

void MainButtons::showStartingState() {
    const auto hero = leadHero();
    if (!hero || !hero->missionSubject || !hero->homeSubject) return;
    for (const FunctionButtons* buttons : {&all_, &rows_->closedColumn.buttons}) {
        for (MainFuncBtn* button : *buttons) {
            button->initValid(hero->missionSubject, unsigned(hero->get_Level()));
            updateMainEffect(button->getFuncClassify());
        }
    }
    for (MainFuncBtn* button : all_) {
        if (button->getFuncClassify() == OpenMainBtn_Always) reveal(button);
    }
    updateDailyGiftBtns();
    initMainBtnEffect();
}

void MainButtons::updateDailyGiftBtns() {
    giftRow.forEachPlace([](MainFuncBtn* button, Point place) { button->setPosition(place); });
}

void MainButtons::buildDots() {
    notifyManager = engine::make<NotifyManager>(&all_, findControl(rows_->toggle, kTotalDotTag));
    addChild(notifyManager);
}

void MainButtons::showAreas(unsigned mask) {
    for (MainFuncBtn* gift : giftRow.validButtons())
        showArea(gift, mask & areaBit(kGiftCorner));
    helper.show(mask & areaBit(kPanelButtonCorner));
    reminder.show(mask & areaBit(kReminderCorner));
}

// A reminder with nothing to remind of stays hidden.
void EdgeButton::show(bool shown) {
    hasRoom = shown;
    if (button && (button->getValid() || button->getFuncClassify() != OpenMainBtn_Reminder))
        showArea(button, shown);
}

// ---- Questions and small changes

MainFuncBtn* MainButtons::findFuncButton(int tag) const {
    for (const FunctionButtons* buttons : {&all_, &std::as_const(rows_->closedColumn.buttons)}) {
        const auto found = std::ranges::find(*buttons, tag, &MainFuncBtn::getTag);
        if (found != buttons->end()) return *found;
    }
    return nullptr;
}

bool MainButtons::isMainBtnValid(int tag) const {
    return isValid(findFuncButton(tag));
}

void MainButtons::OnAchievementActive(bool show) {
    if (achievementBadge_) achievementBadge_->setVisible(show);
}

void MainButtons::UpdataSortBtnShow() {
    const auto hero = leadHero();
    if (!ranking_ || !hero) return;
    const MainBtnOpenRuleAtt* rule = rowOrNothing(screenTables().mainButtonRules, OpenMainBtn_Ranking);
    ranking_->setVisible(!rule || hero->get_Level() >= rule->heroLevel);
}

void MainButtons::showLevelGiftDot() {
    const auto hero = leadHero();
    showPart(levelGift_, kGiftDotTag, hero && hero->gifts->IsAwardLevel());
}

void MainButtons::removeGift(int tag) {
    MainFuncBtn* button = findFuncButton(tag);
    if (!button) return;
    std::erase(giftRow.buttons, button);
    std::erase(all_, button);
    button->removeFromParent();
    updateDailyGiftBtns();
}

void MainButtons::removeSevenDays() {
    removeGift(kSevenDaysTag);
}

// Who has paid once is offered the recharge, whatever his level.
void MainButtons::swapFirstPayForRecharge() {
    removeGift(kFirstPayTag);
    if (MainFuncBtn* recharge = findFuncButton(kRechargeTag)) {
        recharge->setOpeningLevel(2);
        showMainBtn(OpenMainBtn_Recharge, MissionEvent::Progressed, 0, 3);
    }
}

// ---- A function opens

bool MainButtons::Occasion::opens(const MainFuncBtn* button) const {
    return button && button->onEvent(event, missionId, unsigned(level));
}

MainFuncBtn* MainButtons::Occasion::firstOpened(const FunctionButtons& buttons,
                                                OpenMainBtnClassify id) const {
    for (MainFuncBtn* button : buttons) {
        if (button->getFuncClassify() == id && opens(button)) return button;
    }
    return nullptr;
}

bool MainButtons::showMainBtn(OpenMainBtnClassify id, MissionEvent event, unsigned missionId, int level) {
    if (id == OpenMainBtn_ExchangeCoin) return showExchangeBtn();
    if (isValid(firstButtonOf(all_, id)) || isValid(firstButtonOf(rows_->closedColumn.buttons, id)))
        return false;

    const Occasion occasion{event, missionId, level};
    if (std::ranges::count(kMainRowFunctions, id)) return showMainToolFunBtn(id, rows_->main, occasion);
    if (id == OpenMainBtn_Home) return showMainToolFunBtn(id, rows_->column, occasion);
    if (std::ranges::count(kGiftFunctions, id)) return showGiftFunBtn(id, occasion);
    if (id == OpenMainBtn_NewbieShop) return showNewbicFunBtn(newbieShop_, occasion);
    if (id == OpenMainBtn_TreasureBowl) return showNewbicFunBtn(treasureBowl_, occasion);
    return false;
}

bool MainButtons::showExchangeBtn() {
    const auto hero = leadHero();
    if (!hero || hero->get_Level() < kExchangeLevel) return false;
    if (exchange_) exchange_->setVisible(true);
    return true;
}

bool MainButtons::showMainToolFunBtn(OpenMainBtnClassify id, const ButtonRow& row, const Occasion& occasion) {
    MainFuncBtn* inRow = lastButtonOf(row.buttons, id);
    MainFuncBtn* button = inRow ? inRow : occasion.firstOpened(rows_->closedColumn.buttons, id);
    if (!occasion.opens(button)) return false;
    reveal(button);
    if (!inRow) setMainBtnEffect(id, true);
    if (notifyManager) notifyManager->AutoAddAllMainBtnNotify();
    return true;
}

bool MainButtons::showGiftFunBtn(OpenMainBtnClassify id, const Occasion& occasion) {
    MainFuncBtn* winner = nullptr;
    for (const ButtonRow* row : {&giftRow, &rows_->closedColumn}) {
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

bool MainButtons::showNewbicFunBtn(MainFuncBtn* button, const Occasion& occasion) {
    const auto hero = leadHero();
    if (!button || !hero) return false;
    const bool opens = occasion.opens(button) && hero->newbieSecondsLeft != 0;
    button->setValid(opens);
    button->setVisible(opens);
    return opens;
}

}  // namespace Tarnhold
