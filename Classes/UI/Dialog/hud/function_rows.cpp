#include "Classes/UI/Dialog/hud/function_rows.h"

#include <cmath>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/common/sounds.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kToggleTag = 4600, kMainRowTag = 4610, kColumnTag = 4650, kClosedColumnTag = 4651;
constexpr int kSecondaryRowTag = 5000, kSocialTag = 4616;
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

Point lowestOf(const ButtonRow& column) {
    Point place{0, column.node->getContentSize().height};
    for (const MainFuncBtn* button : column.buttons) {
        if (button->getPosition().y < place.y) place = button->getPosition();
    }
    return place;
}

}  // namespace

int FunctionRows::findRows(const CommonLayer& hud) {
    toggle = hud.getChildByTag(kToggleTag);
    secondary = ButtonRow(hud.getChildByTag(kSecondaryRowTag));
    column = ButtonRow(hud.getChildByTag(kColumnTag));
    closedColumn = ButtonRow(hud.getChildByTag(kClosedColumnTag));
    main = ButtonRow(hud.getChildByTag(kMainRowTag));
    if (!toggle) return kToggleTag;
    if (!column.node) return kColumnTag;
    if (!main.node) return kMainRowTag;

    socialButton_ = hud.find<MainFuncBtn>(kSocialTag);
    for (MainFuncBtn* button : secondary.buttons)
        button->linkedBtn = socialButton_;
    for (MainFuncBtn* button : column.buttons)
        button->skipValidCheck = button->getFuncClassify() == OpenMainBtn_Social;
    measure();
    foldAtOnce();
    return 0;
}

// The layout gives each row's end, and with the first two buttons of the main row the step of all rows.
void FunctionRows::measure() {
    const FunctionButtons& buttons = main.buttons;
    const float spacing =
        buttons.size() < 2 ? 0 : std::abs(buttons[0]->getPosition().x - buttons[1]->getPosition().x);
    main.anchor = rightmostOf(buttons);
    main.step = {-spacing, 0};
    column.anchor = closedColumn.anchor = lowestOf(column);
    column.step = closedColumn.step = {0, spacing};
}

// ---- The main row and the columns

bool FunctionRows::areOpen() const {
    return main.isVisible() || column.isVisible();
}

bool FunctionRows::isTurning() const {
    return toggle->getActionByTag(kTurnAction);
}

void FunctionRows::foldAtOnce() {
    for (const ButtonRow* row : {&main, &column}) {
        for (MainFuncBtn* button : row->buttons)
            button->setPosition(foldedPlace(*row, *button, row == &column));
    }
    for (const ButtonRow* row : {&main, &column, &closedColumn, &secondary})
        row->setVisible(false);
}

void FunctionRows::move(bool unfoldMainRow, bool unfoldColumn) {
    turnToggle(unfoldMainRow || unfoldColumn);
    if (main.isVisible() != unfoldMainRow) playConfiguredSound(unfoldMainRow ? kUnfoldSound : kFoldSound);
    moveRow(main, unfoldMainRow, false);
    moveRow(column, unfoldColumn, true);
    moveRow(closedColumn, !unfoldColumn, true);
}

void FunctionRows::turnToggle(bool open) {
    if (areOpen() == open) {
        toggle->setTouchFlags(touch::kItemWord);
        return showArea(toggle, true);
    }
    if (open) CLeadInfoLayer::Close(nullptr);  // its words would lie over the buttons that come
    toggle->stopAllActions();
    showArea(toggle, true);
    toggle->runAction(Sequence::create(deafFor(kRowSeconds), Delay::create(0.1f),
                                       make<Call>([this](Node*) { onTurned(); })));
    toggle->runAction(RotateTo::create(0.3f, open ? 90 : 0))->setTag(kTurnAction);
    if (!open) secondary.setVisible(false);
}

void FunctionRows::hide() {
    toggle->setTouchFlags(touch::kItemWord);
    replaceAction(*toggle, kTurnAction, RotateTo::create(CommonLayer::kPopSeconds, 0));
    for (Node* area : {toggle, main.node, column.node, closedColumn.node, secondary.node})
        showArea(area, false);
    onTurned();
}

// ---- The row that pops out of the social button

void FunctionRows::turnSecondaryRow(Node& source) {
    if (secondary.node) secondary.isVisible() ? setHorEasebackIn(source) : setHorEasebackOut(source);
}

void FunctionRows::closeScdBtns(bool animated) {
    if (animated && socialButton_ && secondary.isVisible()) return setHorEasebackIn(*socialButton_);
    showArea(secondary.node, false);
}

// The buttons fan out side by side, centred above the one that they come from.
void FunctionRows::setHorEasebackOut(Node& source) {
    playConfiguredSound(kUnfoldSound);
    source.runAction(deafFor(kFanSeconds));
    showRow(secondary);

    const Size size = source.getContentSize();
    const Point origin = secondary.node->toNode(source.getParent()->toWorld(source.getPosition()));
    const FunctionButtons buttons = secondary.validButtons();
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

void FunctionRows::setHorEasebackIn(Node& source) {
    playConfiguredSound(kFoldSound);
    source.runAction(deafFor(kFanSeconds));
    hideRowAfter(secondary, kFanSeconds);

    const Size size = source.getContentSize();
    const Point middle = secondary.node->toNode(source.toWorld({size.width / 2, size.height / 2}));
    for (MainFuncBtn* button : secondary.validButtons()) {
        button->stopAllActions();
        button->setScale(1);
        button->runAction(
            Sequence::create(retreatTo(0.28f, middle), ScaleTo::create(0.12f, 0.01f), Hide::create()));
    }
}

}  // namespace Tarnhold
