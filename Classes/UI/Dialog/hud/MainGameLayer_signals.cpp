// How the HUD tells that something waits: an award, the first day's gift, mail, a private message.
#include <algorithm>

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/controls/swing.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_drop.h"
#include "Classes/common/player_name.h"
#include "Classes/subject/activities/qx_subject_online_award.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

// Shows the player that something waits for him, by making buttons visible, moving or sparkling.
// The online award, the notices and the chat change their signals when news comes, while a
// half-second timer started by initOnlineAward lines up the offers and runs the first day's
// sparkle. findSignalControls must come before initOnlineAward and initSevenLogin, which use the
// controls it finds. initOnlineAward must also run while the offer buttons still stand where the
// layout put them, because it records those positions as the places to fill.
constexpr int kChatFlashAction = 1;
constexpr Rgb kClaimableColour{0, 255, 0}, kWaitingColour{255, 255, 255};

// The first day's button sparkles for 20 s after every rest of 20 to 39 s. A new HUD carries on with it.
struct SparkleClock {
    static constexpr float kSparkleSeconds = 20;

    // Resetting the clock with {} runs these initialisers again, and so draws a new rest.
    float elapsed = 0, rest = float(20 + std::rand() % 20);
};

SparkleClock& sparkleClock() {
    static SparkleClock clock;
    return clock;
}

// The caller must have checked loginSevenSubject, which is used here untested. today is 0 on the
// first day, so the offer ends with that day even if it was not taken.
bool isFirstDayGiftOffered(const QXHeroUnit& hero) {
    const MainBtnOpenRuleAtt* rule = rowOrLast(theAtt.global().mainButtonRules, OpenMainBtn_SevenDays);
    return rule && hero.get_Level() >= rule->heroLevel && hero.loginSevenSubject->today == 0;
}

// Any other kind is a mail.
bool isForFunctionButton(const XString& kind) {
    // An empty name starts with its terminator, so it counts as mail.
    return kind.c_str()[0] == '_';
}

bool holdsMail(const QXTipinfo& tips) {
    return std::ranges::any_of(tips.entries,
                               [](const auto& entry) { return !isForFunctionButton(entry.second->type); });
}

}  // namespace

void CMainGameLayer::findSignalControls() {
    if (auto* button = find<CMenuTTFLabel>(8003)) {
        // The parts are children of the button, so without the button none of them is looked up.
        onlineAward_ = {.button = button,
                        .icon = button->getChildByTag(101),
                        .mark = button->getChildByTag(2),
                        .countdown = dynamic_cast<TimeCountCtl*>(button->getChildByTag(1))};
    }
    firstDay_ = {.button = find<CMenuTTFLabel>(8007),
                 .restingLook = find<CommonSprite>(8004),
                 .sparklingLook = find<CommonSprite>(8005),
                 .star = find(8006)};
}

// ---- The award for being in the game

void CMainGameLayer::initOnlineAward() {
    // The order of this list is the order in the row. Positions are recorded before lineUpOffers
    // first moves a button, and a second call would add each offer again.
    for (Node* offer : std::initializer_list<Node*>{onlineAward_.button, firstDay_.button, newbieShopButton_,
                                                    treasureBowlButton_}) {
        if (offer) offers_.emplace_back(offer, offer->getPosition());
    }
    const auto awards = leadSubject<QXOnlineAwardSubject>();
    if (awards) {
        awards->SynchInfo();
        subscriptions_.listen(awards->event,
                              [this](const QXOnlineAwardSubject* changed) { onOnlineAwardChanged(changed); });
        // The timer serves more than the award: it also closes gaps between the offers and drives
        // the first day's button.
        schedule(&CMainGameLayer::updateOnlineAwardChanged, 0.5f);
    }
    // Called by hand for the state that exists already. Without a subject it hides the award's
    // button.
    onOnlineAwardChanged(awards.get());
}

void CMainGameLayer::onOnlineAwardChanged(const QXOnlineAwardSubject* awards) {
    if (!onlineAward_.button) return;
    const OnlineAwardAttribute* next = awards ? awards->get_NextAward() : nullptr;
    // With no further award the button goes, and the next lineUpOffers closes its gap.
    onlineAward_.button->setVisible(next);
    if (!next) return;

    const auto* goods = theAtt.table<ItemDropSumListAttribute>().find(next->dropList);
    NodeUtil::createBgImage(onlineAward_.icon, goods ? goods->image : XString());
    if (onlineAward_.mark) onlineAward_.mark->setVisible(false);
    if (TimeCountCtl* clock = onlineAward_.countdown) {
        clock->setColor(kWaitingColour);
        clock->setListener(this, &CMainGameLayer::OnCDTimerOut);
        clock->countDown(awards->countdown);
    }
    // With less than 1 left there is nothing to wait for, so the claimable look replaces the
    // waiting look set just above.
    if (awards->countdown < 1) OnCDTimerOut();
}

void CMainGameLayer::OnCDTimerOut() {
    if (onlineAward_.mark) onlineAward_.mark->setVisible(true);
    TimeCountCtl* clock = onlineAward_.countdown;
    if (!clock) return;
    clock->setColor(kClaimableColour);
    // The words take the place of the time in the clock's own label.
    if (auto* label = clock->find<CTTFLabel>(TimeCountCtl::kLabelTag)) label->setString(translate("可领取"));
}

void CMainGameLayer::btnOnlineAwardCallback(Object*) {
    if (const auto awards = leadSubject<QXOnlineAwardSubject>()) {
        awards->SynchInfo();
        awards->NextOnlineAward();
    }
}

// ---- The gifts of the first seven days

void CMainGameLayer::initSevenLogin() {
    const auto hero = leadHero();
    if (!hero || !hero->loginSevenSubject) return;
    // updateOnlineAwardChanged repeats this while the activity runs, so the button appears once
    // his level suffices and goes when the first day is over.
    firstDay_.offer(isFirstDayGiftOffered(*hero));
    // Comes after offer(), so that an activity that isn't running overrules a sufficient level.
    if (!hero->loginSevenSubject->isStartActivity()) hideSevenLogin();
    lineUpOffers();
}

void CMainGameLayer::updateOnlineAwardChanged(float dt) {
    lineUpOffers();
    const auto week = leadSubject(&QXHeroUnit::loginSevenSubject);
    if (!firstDay_.button || !week || !week->isStartActivity()) return;
    initSevenLogin();
    // offer() keeps the enabled state equal to whether the gift is offered. While it is not, the
    // sparkle clock stands still.
    if (!firstDay_.button->isEnabled()) return;

    SparkleClock& clock = sparkleClock();
    // The sparkle needs both looks and the star; if one is missing, the button keeps its resting
    // look.
    const bool canSparkle = firstDay_.restingLook && firstDay_.sparklingLook && firstDay_.star;
    // With a rest of 30 s the button rests until 30, sparkles until 50, and then a new cycle
    // begins with a rest of its own.
    if (canSparkle && clock.elapsed >= clock.rest + clock.kSparkleSeconds) clock = {};
    firstDay_.show(canSparkle && clock.elapsed >= clock.rest);
    clock.elapsed += dt;
}

// Those that have passed leave no gaps.
void CMainGameLayer::lineUpOffers() {
    // The place moves on only for a visible offer: if the first and third are visible, the third
    // takes the second place. The places come from the recorded list and not from the buttons, so
    // repeating this on each tick moves nothing further, and there are never more visible offers
    // than places.
    auto place = offers_.begin();
    for (const auto& [offer, _] : offers_) {
        if (offer->isVisible()) offer->setPosition((place++)->second);
    }
}

// Its looks don't tell a disabled button from another.
void CMainGameLayer::FirstDayButton::offer(bool offered) const {
    if (!button) return;
    button->setEnabled(offered);
    button->setVisible(offered);
}

void CMainGameLayer::FirstDayButton::show(bool sparkling) const {
    if (restingLook) restingLook->setVisible(!sparkling);
    if (sparklingLook) sparklingLook->setVisible(sparkling);
    if (!star) return;
    // A star still hidden means that the sparkle is just beginning. The test must come before
    // setVisible below, or the star would never grow and shrink back.
    if (sparkling && !star->isVisible())
        star->runAction(Sequence::create(ScaleTo::create(0.2f, 1.2f), ScaleTo::create(0.05f, 1)));
    star->setVisible(sparkling);
}

// ---- Mail, and the notices of features

void CMainGameLayer::updateTipInfos(TipInfoEvent event, long long id, const XString& name) {
    const auto hero = leadHero();
    if (!hero || !hero->tipinfo) return;
    const QXTipinfo& tips = *hero->tipinfo;
    // Starts from what the reminder shows now, so news about a function button leaves a lit mail
    // reminder alone.
    bool lit = reminder_.button && reminder_.button->getRunAction();
    auto announce = [&](const XString& kind) {
        isForFunctionButton(kind) ? setMainBtnShowTip(kind, true) : void(lit = true);
    };

    if (event == kWholeTipList) {
        for (const auto& [_, entry] : tips.entries)
            announce(entry->type);
    } else if (event == TipInfoEvent::Added) {
        // The entry may already be gone from the list; then nothing is announced.
        if (const TipinfoPtr entry = tips.FindTipinfo(id)) announce(entry->type);
    } else if (event != TipInfoEvent::Deleted) {
        return;
    } else if (isForFunctionButton(name)) {
        // For a deletion the kind comes from the name passed along, not from a search by id as for
        // an added entry.
        setMainBtnShowTip(name, false);
    } else {
        // Stays lit while another mail remains. This relies on the deleted entry having left the
        // list already.
        lit = lit && holdsMail(tips);
    }
    showReminder(lit);
}

void CMainGameLayer::showReminder(bool lit) {
    MainFuncBtn* button = reminder_.button;
    if (!button) return;
    // This is also where the state is kept: updateTipInfos reads it back with getRunAction.
    button->setRunAction(lit);
    button->setValid(lit);
    button->setEnabled(lit);
    if (lit) reminder_.show(cornerMask_ & areaBit(kReminderCorner));
}

// A name without a row, or a row whose button isn't found, is passed over. A linked button is kept
// in step with its partner.
void CMainGameLayer::setMainBtnShowTip(const XString& name, bool on) {
    const TipInfoAtt* row = rowOrNothing(theAtt.global().tipButtons, name);
    MainFuncBtn* button = row ? findFuncButton(row->buttonTag) : nullptr;
    if (!button) return;
    button->setRunAction(on);
    if (button->linkedBtn) button->linkedBtn->setRunAction(on);
}

// ---- A private message

void CMainGameLayer::runChatAnimate() {
    if (!chatButton_) return;
    auto turn = [](float degrees) { return RotateTo::create(0.05f, degrees); };
    // Turns 20 degrees to either side of the angle that swing hands over, so it need not be 0. Two
    // swings of four turns at 0.05 s take 0.4 s, then comes a pause of 1 s, over and over.
    swing<property::Rotation>(*chatButton_, kChatFlashAction, [&](float home) {
        Action* shake =
            Repeat::create(Sequence::create(turn(home - 20), turn(home), turn(home + 20), turn(home)), 2);
        return RepeatForever::create(Sequence::create(shake, Delay::create(1)));
    });
    chatFlashes_ = true;
}

void CMainGameLayer::stopChatAnimate(const XString& name) {
    // An empty name stops the flash in any case. Otherwise only the last sender's name does: if B
    // wrote after A, reading A's talk leaves the button flashing.
    if (!name.IsEmpty() && !isSameName(name, chatSender_)) return;
    chatFlashes_ = false;
    if (chatButton_) chatButton_->stopActionByTag(kChatFlashAction);
}

}  // namespace Tarnhold
