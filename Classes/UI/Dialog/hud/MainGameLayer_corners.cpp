// How the HUD's areas make way for dialogs, and how its rows of buttons fold and unfold.
#include "Classes/UI/Controller/controls/AnchoredPopup.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/common/sounds.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kFirstCornerZ = 20001;
constexpr int kTurnAction = 1;
constexpr float kRowSeconds = 0.5f, kFanSeconds = 0.4f;
constexpr const char *kUnfoldSound = "Sound/PopBtn", *kFoldSound = "Sound/StretchBtn";

Action* springTo(float seconds, Point place) {
    return Ease::backOut(MoveTo::create(seconds, place));
}

Action* retreatTo(float seconds, Point place) {
    return Ease::backIn(MoveTo::create(seconds, place));
}

// A button takes no tap while what it has set off is moving.
Action* deafFor(float seconds) {
    auto hearing = [](uint32_t word) {
        return make<Call>([word](Node* node) { node->setTouchFlags(word); });
    };
    constexpr uint32_t kDeafWord = touch::kItemWord & ~(touch::kClick | touch::kSearchChildren);
    return Sequence::create(hearing(kDeafWord), Delay::create(seconds), hearing(touch::kItemWord));
}

// An area that makes way for a dialog fades while that grows, and comes back while it shrinks.
void showArea(Node* area, bool shown) {
    if (area) Dissolve::show(*area, shown, CommonLayer::kPopSeconds);
}

void showRow(const ButtonRow& row) {
    row.node->stopAllActions();
    showArea(row.node, true);
}

void hideRowAfter(const ButtonRow& row, float seconds) {
    row.node->stopAllActions();
    row.node->runAction(Sequence::create(Delay::create(seconds), Hide::create()));
}

// Where a button waits behind the toggle.
Point foldedPlace(const ButtonRow& row, const MainFuncBtn& button, bool upright) {
    return upright ? Point{button.getPosition().x, 0}
                   : Point{row.node->getContentSize().width, button.getPosition().y};
}

void moveRow(const ButtonRow& row, bool unfold, bool upright) {
    if (!row.node) return;
    unfold ? showRow(row) : hideRowAfter(row, kRowSeconds);
    row.forEachPlace([&](MainFuncBtn* button, Point place) {
        if (unfold) button->setVisible(true);
        slide(*button, unfold ? springTo(kRowSeconds, place)
                              : retreatTo(kRowSeconds, foldedPlace(row, *button, upright)));
    });
}

void slideChat(Node* node, Point home, bool shown) {
    if (!node) return;
    slide(*node, shown ? Sequence::create(Delay::create(0.5f), Show::create(), springTo(0.25f, home))
                       : Sequence::create(retreatTo(0.25f, {home.x, 0}), Hide::create()));
}

}  // namespace

// ---- The corners

void CMainGameLayer::setCorner(HudCorner slot, Node* node) {
    if (!node) return;
    const Held<Node> held = node;
    node->removeFromParent(false);
    addChild(node, kFirstCornerZ + slot);
}

void CMainGameLayer::showCorner(unsigned mask) {
    auto has = [mask](HudCorner corner) { return (mask & areaBit(corner)) != 0; };
    slideChat(chatButton_, chatButtonHome_, has(kChatCorner));
    slideChat(chatStrip_, chatStripHome_, has(kChatCorner));
    if (toggle_) has(kToggleCorner) ? moveRows(has(kMainRowCorner), has(kColumnCorner)) : hideRows();

    showMissionAreas(mask);
    showStatusArea(has(kStatusCorner));
    for (MainFuncBtn* gift : giftRow_.validButtons())
        showArea(gift, has(kGiftCorner));
    panelButton_.show(has(kPanelButtonCorner));
    reminder_.show(has(kReminderCorner));
}

void CMainGameLayer::showStatusArea(bool shown) {
    showArea(statusArea_, shown);
    showArea(buffGrid_, shown);
    if (talkButton_ && talkButton_->getValid()) showArea(talkButton_, shown);
    if (!shown && stamina_.tips) stamina_.tips->close();
}

// A reminder with nothing to remind of stays hidden.
void CMainGameLayer::PanelButton::show(bool shown) const {
    if (button && (button->getValid() || button->getFuncClassify() != OpenMainBtn_Reminder))
        showArea(button, shown);
}

// ---- The main row and the columns

bool CMainGameLayer::areFuncBtnsOpen() const {
    return mainRow_.isVisible() || column_.isVisible();
}

void CMainGameLayer::setFuncBtnOpenOrClose(bool open) {
    showCorner(cornerMask_ & ~(open ? kYieldingAreas : kUnfoldedAreas));
    closeScdBtns(true);
}

void CMainGameLayer::foldRowsAtOnce() {
    for (const ButtonRow* row : {&mainRow_, &column_}) {
        for (MainFuncBtn* button : row->buttons)
            button->setPosition(foldedPlace(*row, *button, row == &column_));
    }
    for (const ButtonRow* row : {&mainRow_, &column_, &closedColumn_, &secondaryRow_})
        row->setVisible(false);
}

void CMainGameLayer::moveRows(bool unfoldMainRow, bool unfoldColumn) {
    turnToggle(unfoldMainRow || unfoldColumn);
    if (mainRow_.isVisible() != unfoldMainRow) playConfiguredSound(unfoldMainRow ? kUnfoldSound : kFoldSound);
    moveRow(mainRow_, unfoldMainRow, false);
    moveRow(column_, unfoldColumn, true);
    moveRow(closedColumn_, !unfoldColumn, true);
}

void CMainGameLayer::turnToggle(bool open) {
    if (areFuncBtnsOpen() == open) {
        toggle_->setTouchFlags(touch::kItemWord);
        return showArea(toggle_, true);
    }
    if (open) CLeadInfoLayer::Close(nullptr);  // its words would lie over the buttons that come
    toggle_->stopAllActions();
    showArea(toggle_, true);
    toggle_->runAction(Sequence::create(deafFor(kRowSeconds), Delay::create(0.1f),
                                        Call::create(this, &CMainGameLayer::setTotalBtnEffect)));
    toggle_->runAction(RotateTo::create(0.3f, open ? 90 : 0))->setTag(kTurnAction);
    if (!open) secondaryRow_.setVisible(false);
}

void CMainGameLayer::hideRows() {
    toggle_->setTouchFlags(touch::kItemWord);
    replaceAction(*toggle_, kTurnAction, RotateTo::create(kPopSeconds, 0));
    for (Node* area : {toggle_, mainRow_.node, column_.node, closedColumn_.node, secondaryRow_.node})
        showArea(area, false);
    setTotalBtnEffect();
}

// ---- The row that pops out of the social button

void CMainGameLayer::btnSocialCallback(Object* sender) {
    setMainBtnEffect(OpenMainBtn_Social, false);
    Node* button = sender ? sender->asNode() : nullptr;
    if (!button || !secondaryRow_.node) return;
    secondaryRow_.isVisible() ? setHorEasebackIn(*button) : setHorEasebackOut(*button);
}

void CMainGameLayer::closeScdBtns(bool animated) {
    if (animated && socialButton_ && secondaryRow_.isVisible()) return setHorEasebackIn(*socialButton_);
    showArea(secondaryRow_.node, false);
}

// The buttons fan out side by side, centred above the one that they come from.
void CMainGameLayer::setHorEasebackOut(Node& source) {
    playConfiguredSound(kUnfoldSound);
    source.runAction(deafFor(kFanSeconds));
    showRow(secondaryRow_);

    const Size size = source.getContentSize();
    const Point origin = secondaryRow_.node->toNode(source.getParent()->toWorld(source.getPosition()));
    const FunctionButtons buttons = secondaryRow_.validButtons();
    Point place = origin + Point{size.width * (1 - float(buttons.size())) / 2, size.height};
    for (MainFuncBtn* button : buttons) {
        button->stopAllActions();
        button->setPosition(origin);
        button->setVisible(true);
        button->setScale(1);
        button->runAction(springTo(kFanSeconds, place));
        place.x += size.width;
    }
}

void CMainGameLayer::setHorEasebackIn(Node& source) {
    playConfiguredSound(kFoldSound);
    source.runAction(deafFor(kFanSeconds));
    hideRowAfter(secondaryRow_, kFanSeconds);

    const Size size = source.getContentSize();
    const Point middle = secondaryRow_.node->toNode(source.toWorld({size.width / 2, size.height / 2}));
    for (MainFuncBtn* button : secondaryRow_.validButtons()) {
        button->stopAllActions();
        button->setScale(1);
        button->runAction(
            Sequence::create(retreatTo(0.28f, middle), ScaleTo::create(0.12f, 0.01f), Hide::create()));
    }
}

}  // namespace Tarnhold
