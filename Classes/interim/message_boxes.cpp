// Message boxes and the toast.
#include "Classes/UI/Dialog/Message/MessageLayer.h"
#include "Classes/UI/Dialog/Message/TipInfoLayer.h"
#include "Classes/interim/widgets.h"
#include "engine/director.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

using namespace interim;

namespace {

// Builds modal boxes that answer through a callback, and one toast that later calls reuse. A box
// is measured, assembled and added to the top scene by build; a button click and a finished
// countdown both end in onCloseMessageBox, which removes the box and then tells the answer. The
// toast is found again through sharedToast, gathers lines while its scene stays on top, and goes
// when its time is up or closeTip is called.
constexpr int kPanelTag = 70997;
constexpr float kBoxWidth = 600, kTextWidth = kBoxWidth - 2 * 28;
constexpr float kButtonsHeight = 128;  // with the countdown above them

Weak<TipInfoLayer> sharedToast;

// Texts and buttons hang in the panel and not in the box itself, so this works after build has
// tagged the panel. The cast is unchecked: T must be the type that was added under the tag.
template <class T>
T* findInPanel(Node* box, int tag) {
    return static_cast<T*>(box->getChildByTag(kPanelTag)->getChildByTag(tag));
}

}  // namespace

// ---- the box

MessageLayer* MessageLayer::create(const char* text, unsigned buttons, const char* caption) {
    auto* box = make<MessageLayer>();
    return box->build(text, buttons, caption, 0) ? box : nullptr;
}

bool MessageLayer::build(const char* text, unsigned buttons, const char* caption, float extraHeight) {
    Node* scene = director().getTopScene();
    if (!scene) return false;
    setTouchFlags(kModal);
    addMask(this);

    // Made under the box at first just to learn its height, which the panel's size depends on. The
    // Held keeps the label alive between leaving the box and entering the panel.
    Held<TextLabel> words = addParagraph(this, text ? text : "", {}, kTextWidth);
    words->removeFromParent();
    // Short texts still get 56 and long ones count as 400. One line without extra height makes a
    // panel of 128 + 56 + 76 = 260.
    const float textHeight = std::clamp(words->getContentSize().height, 56.0f, 400.0f);
    const float below = kButtonsHeight + extraHeight;
    engine::Layer* panel = addPanel(this, caption && *caption ? caption : translate("提 示"),
                                    {kBoxWidth, below + textHeight + 76});
    panel->setTag(kPanelTag);
    words->setPosition({kBoxWidth / 2, below + textHeight / 2});
    panel->addChild(words, 0, kTextTag);
    addText(panel, "", {kBoxWidth / 2, 104}, Horizontal::centre, {17, colour::dust})->setTag(kCountdownTag);

    // Two buttons have their middles at 188 and 412, which leaves 32 between them at a width of
    // 192; a single one sits at 300.
    const float aside = buttons == kBothButtons ? 112 : 0;
    const MenuItem::Click click{this, &MessageLayer::defaultCallback};
    if (buttons & kButton1) {
        addButton(panel, "button_main", {kBoxWidth / 2 - aside, 56}, {192, 56}, translate("确定"), click,
                  kButton1Tag);
    }
    if (buttons & kButton2) {
        addButton(panel, "button_second", {kBoxWidth / 2 + aside, 56}, {192, 56}, translate("取消"), click,
                  kButton2Tag);
    }
    // A lone first button is its own default; in every other case the default is the second.
    defaultAnswer_ = buttons == kButton1 ? kButton1 : kButton2;
    scene->addChild(this, kBoxZ);
    return true;
}

// A button that is neither the first nor the second means the tick box. Seconds above 0 also start
// a countdown that ends with this button's answer, and without a word of its own it shows the
// caption. Returns the box, so that calls can be chained.
MessageLayer* MessageLayer::setBtnText(unsigned button, const char* text, float seconds,
                                       const char* countdownWord) {
    const int tag = button == kButton1 ? kButton1Tag : button == kButton2 ? kButton2Tag : kTickBoxTag;
    if (auto* found = findInPanel<Button>(this, tag)) found->setCaption(text);
    if (seconds > 0) {
        countdownButton_ = button;
        secondsLeft_ = seconds;
        countdownWord_ = countdownWord ? countdownWord : text;
        scheduleUpdate();
    }
    return this;
}

MessageLayer* MessageLayer::setMessageCallback(const Answer& answer) {
    answer_ = answer;
    return this;
}

void MessageLayer::update(float dt) {
    secondsLeft_ -= dt;
    // Leaves at once, as the box may be gone after closing. The added kTimedOut lets the callback
    // tell a timeout from a click.
    if (secondsLeft_ <= 0) return onCloseMessageBox(countdownButton_ | kTimedOut);
    // Rounds up from a quarter of a second: 4.25 shows as 5, 4.2 as 4.
    const XString seconds = translateFormat("%ds", int(secondsLeft_ + 0.75f));
    findInPanel<TextLabel>(this, kCountdownTag)
        ->setString(translateFormat("%s 后将自动%s", seconds.c_str(), countdownWord_.c_str()));
}

void MessageLayer::defaultCallback(Object* button) {
    onCloseMessageBox((button->asNode()->getTag() == kButton1Tag ? kButton1 : kButton2) | ticked_);
}

void MessageLayer::onCloseMessageBox(unsigned answer) {
    // Leaving the parent may drop the last other reference, and answer_ is still needed after it.
    Held<MessageLayer> alive = this;
    removeFromParent();
    // Emptied before the call, so a second close tells nobody. The box is already out of the scene
    // when the callback runs, which may therefore open the next one.
    if (Answer told = std::exchange(answer_, nullptr)) told(answer);
}

MessageWithValueLayer* MessageWithValueLayer::create(const XString& text, ValueIconShow icon, unsigned value,
                                                     const char* caption, bool okOnly) {
    auto* box = make<MessageWithValueLayer>();
    // The extra 40 lifts the text to make room for the amount and the tick box above the buttons.
    if (icon > ValueIcon_Last || !box->build(text, okOnly ? kButton1 : kBothButtons, caption, 40))
        return nullptr;
    Node* panel = box->getChildByTag(kPanelTag);
    TextLabel* amount = addPurse(panel, icon == ValueIcon_Copper ? "coin" : "gem", {116, 110});
    amount->setString(withCommas(int(value)));
    amount->setTag(kValueTag);
    auto tick = [box] {
        // Flips the bit at each click; defaultCallback adds it to the button's answer.
        box->ticked_ ^= kDontAskAgain;
        findInPanel<Button>(box, kTickBoxTag)
            ->setLook(box->ticked_ ? "button_second" : "button_quiet",
                      box->ticked_ ? colour::paper : colour::dust);
    };
    if (Button* button = addButton(panel, "button_quiet", {412, 128}, {192, 48}, translate("不再提醒"),
                                   onClick(tick), kTickBoxTag)) {
        button->setLook("button_quiet", colour::dust);
    }
    return box;
}

// ---- the toast

TipInfoLayer* TipInfoLayer::create(const char* text, unsigned seconds, bool modal) {
    Node* scene = director().getTopScene();
    const bool shown = scene && text && *text;
    // A toast in a scene that is no longer on top is dropped, and a new one is made below. An
    // empty text closes the toast as well.
    if (!shown || (sharedToast && sharedToast->getParent() != scene)) closeTip();
    if (!shown) return nullptr;
    if (!sharedToast) {
        sharedToast = make<TipInfoLayer>();
        scene->addChild(sharedToast.get(), kToastZ, kTag);
    }
    TipInfoLayer* toast = sharedToast.get();
    // Set anew at each call, so the latest one decides whether the toast holds back touches.
    toast->setTouchFlags(modal ? touch::kItemWord : 0);
    toast->addLine(text);
    // With 0 no time is set: a new toast stays until it is closed, and one that is already
    // counting goes on.
    if (seconds > 0) {
        toast->secondsLeft_ = float(seconds);
        toast->scheduleUpdate();
    }
    return toast;
}

void TipInfoLayer::addLine(const char* text) {
    if (lines_.size() == kLines) lines_.erase(lines_.begin());
    lines_.insert(lines_.begin(), text);
    removeAllChildren();
    float top = 468;
    int tag = kFirstLineTag;
    for (const XString& line : lines_) {
        TextLabel* label = addText(this, line, {}, Horizontal::centre, {20});
        setTextWithin(label, line, 1000);
        // Measured after setTextWithin, so that the plate fits the label as it will be shown. A
        // label 24 high gets a plate of 44: the first reaches from 468 down to 424, and the next
        // starts at 416.
        const Size size{label->getBoundingBox().width + 64, label->getBoundingBox().height + 20};
        label->setPosition({640, top - size.height / 2});
        label->setTag(tag++);
        addPart(this, "plate", {640 - size.width / 2, top - size.height, size.width, size.height});
        label->setZ(1);
        top -= size.height + 8;
    }
}

void TipInfoLayer::update(float dt) {
    secondsLeft_ -= dt;
    if (secondsLeft_ <= 0) closeTip();
}

void TipInfoLayer::closeTip() {
    // sharedToast is emptied first, and the local Held keeps the toast alive while it leaves its
    // scene. Without a toast nothing happens.
    if (Held<TipInfoLayer> toast = std::exchange(sharedToast, {}).get()) toast->removeFromParent();
}

}  // namespace Tarnhold
