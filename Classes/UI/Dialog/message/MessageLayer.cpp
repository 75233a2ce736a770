// The message box, and the one that names a price.
#include "Classes/UI/Dialog/message/MessageLayer.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/ControlXml.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/world/game.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/view.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kBoxZ = 0x7ffffffd;
constexpr int kTouchPriority = -129;  // before every menu
constexpr float kScreenMargin = 16;

// Where an update has spoilt the layout, the shipped one serves: the player may have to agree to the next
// update.
template <class Box>
Box* buildOnTopScene(const XString& layout) {
    Node* scene = director().getTopScene();
    if (!scene) return nullptr;
    for (const XString& path : {layout, files().getAssetsFolder() + layout}) {
        Box* box = UIXMLMgr::createLayerWithXmlByPath<Box>(path, scene);
        if (!box) continue;
        if (box->template find<Menu>(MessageLayer::kMenuTag)) return box;
        logLine("MessageLayer initBaseController failed : cannot find menu by tag[%d]",
                MessageLayer::kMenuTag);
        box->removeFromParent();
    }
    return nullptr;
}

int tagOfButton(unsigned button) {
    if (button == MessageLayer::kButton1) return MessageLayer::kButton1Tag;
    return button == MessageLayer::kButton2 ? MessageLayer::kButton2Tag : MessageLayer::kTickBoxTag;
}

void check(bool holds, const char* what) {
    if (!holds) showMessageBox(what, "Assert error");
}

// About its middle, wherever its anchor is.
void heighten(Node& node, float points) {
    const Size before = node.getContentSize();
    NodeUtil::resizeWithBackground(&node, {before.width, before.height + points});
    const float anchor = node.isAnchorIgnored() ? 0 : node.getAnchorPoint().y;
    node.setPosition(node.getPosition() + Point{0, points * (anchor - 0.5f)});
}

// Makes room in the panel for a higher label: what lies below it stays at the bottom, the rest at the top.
void growInPanel(CTTFLabel& label, Node& panel, float points) {
    const Rect box = label.getBoundingBox();
    for (Node* child : *panel.getChildren()) {
        if (child->getBoundingBox().y > box.y) child->setPosition(child->getPosition() + Point{0, points});
    }
    heighten(panel, points);
    heighten(label, points);
    label.setDimensions(label.getContentSize());
    label.setPosition(label.getPosition() + Point{0, points / 2});
}

}  // namespace

// ---- building

MessageLayer* MessageLayer::create(const char* text, unsigned buttons, const char* caption) {
    auto* box = buildOnTopScene<MessageLayer>("ui/config/ui_config_message.xml");
    if (!box) return nullptr;
    box->init(text, buttons, caption);
    box->setZ(kBoxZ);
    box->setVisible(true);
    return box;
}

void MessageLayer::init(const char* text, unsigned buttons, const char* caption) {
    menu_ = find<Menu>(kMenuTag);
    if (!find<CTTFLabel>(kTextTag))  // it can be answered all the same
        logLine("MessageLayer initBaseController failed : cannot find pContent by tag[%d]", kTextTag);
    input().addDelegate(this, kTouchPriority, true);
    reportKeys(true);

    if (text) setLblText(kTextTag, text);
    if (caption && *caption) setLblText(kCaptionTag, caption);
    tickBox_ = find<CheckBoxButton>(kTickBoxTag);
    if (tickBox_) tickBox_->setChecked(true);
    countdownLabel_ = find<CTTFLabel>(kCountdownTag);
    if (countdownLabel_) countdownLabel_->setVisible(false);
    arrangeButtons(buttons & kBothButtons);
}

void MessageLayer::arrangeButtons(unsigned buttons) {
    for (unsigned button : {kButton1, kButton2}) {
        setBtnVisible(tagOfButton(button), buttons & button);
        if (buttons & button) {
            setDefaultCallback(button);
        } else if (buttons) {
            removeBtn(tagOfButton(button));
        }
    }
    if (buttons != kBothButtons) menu_->alignInRow();
}

void MessageLayer::setLblText(int tag, const char* text) {
    check(text, "MessageLayer::setLblText without a text");
    auto* label = find<CTTFLabel>(tag);
    if (!label) return;
    label->setString(text);
    Node& panel = *label->getParent();
    const float room = view().getVisibleSize().height - 2 * kScreenMargin - panel.getContentSize().height;
    const float lacking = std::min(label->measureHeight(text) - label->getContentSize().height, room);
    if (lacking > 0) growInPanel(*label, panel, lacking);
}

MessageLayer* MessageLayer::setBtnText(unsigned button, const char* text, float seconds,
                                       const char* countdownWord) {
    check(text, "MessageLayer::setBtnText without a text");
    check(button == kButton1 || button == kButton2 || button == kDontAskAgain,
          "MessageLayer::setBtnText for an unknown button");
    startCountdown(button, seconds, countdownWord ? countdownWord : text);
    if (auto* found = find<CMenuTTFLabel>(tagOfButton(button))) found->setString(text);
    return this;
}

MessageLayer* MessageLayer::setMainButton(unsigned main) {
    for (unsigned button : {kButton1, kButton2}) {
        auto* found = find<CMenuTTFLabel>(tagOfButton(button));
        const XmlNode* look = uiXml().getCommonData(button == main ? "button_main" : "button_quiet");
        if (found && look) UIXMLMgr::createBgImage(found, ControlXml{look}, kBackgroundZ, kBackgroundTag);
    }
    return this;
}

void MessageLayer::setBtnVisible(int tag, bool visible) {
    if (auto* button = find<CMenuTTFLabel>(tag)) button->setVisible(visible);
}

void MessageLayer::removeBtn(int tag) {
    if (auto* button = find<CMenuTTFLabel>(tag)) button->removeFromParent();
}

// ---- the answer

MessageLayer* MessageLayer::setMessageCallback(const Answer& answer) {
    check(bool(answer), "MessageLayer::setMessageCallback without a handler");
    answer_ = answer;
    return this;
}

MessageLayer* MessageLayer::setMissedCallback(const Tovic::Delegate<void()>& missed) {
    missed_ = missed;
    return this;
}

void MessageLayer::setDefaultCallback(unsigned button) {
    defaultAnswer_ = button;
    if (auto* item = find<MenuItem>(tagOfButton(button)))
        onClick(*item, {this, &MessageLayer::defaultCallback});
}

void MessageLayer::defaultCallback(Object* button) {
    const bool forGood = tickBox_ && tickBox_->isVisible() && !tickBox_->getChecked();
    const unsigned pressed = button->asNode()->getTag() == kButton1Tag ? kButton1 : kButton2;
    onCloseMessageBox(forGood ? pressed | kDontAskAgain : pressed);
}

// Whoever is told may close the box himself, or leave its scene.
void MessageLayer::onCloseMessageBox(unsigned answer) {
    const Held<MessageLayer> alive = this;
    missed_ = nullptr;
    if (const Answer told = std::exchange(answer_, nullptr)) told(answer);
    if (answer & kDontAskAgain) game().saveProfile();  // what was told has noted it there
    callbackVisibleFalse();
}

// The scene has gone before the player answered. It may be the very target that the box keeps alive.
void MessageLayer::cleanup() {
    answer_ = nullptr;
    if (const auto missed = std::exchange(missed_, nullptr)) missed();
}

// ---- the countdown

MessageLayer* MessageLayer::setDelay(float seconds, const char* word) {
    startCountdown(kButton2, seconds, word);
    return this;
}

void MessageLayer::startCountdown(unsigned button, float seconds, const char* word) {
    if (seconds <= 0) return;
    countdownButton_ = button;
    countdownWord_ = word;
    secondsLeft_ = seconds;
    secondsShown_ = -1;
    if (countdownLabel_) countdownLabel_->setVisible(true);
    scheduleUpdate();
}

void MessageLayer::update(float dt) {
    secondsLeft_ -= dt;
    if (secondsLeft_ <= 0) return onCloseMessageBox(countdownButton_ | kTimedOut);
    const int seconds = int(secondsLeft_ + 0.75f);
    if (std::exchange(secondsShown_, seconds) == seconds || !countdownLabel_) return;
    countdownLabel_->setString(
        translateFormat("%s 后将自动%s", translateFormat("%ds", seconds).c_str(), countdownWord_.c_str()));
}

// ---- fingers on the engine's own route

bool MessageLayer::began(Touch* touch) {
    grips_[touch->getId()] = menu_->began(touch)  ? Grip::menu
                             : isOnTickBox(touch) ? Grip::tickBox
                                                  : Grip::nothing;
    return true;
}

void MessageLayer::moved(Touch* touch) {
    if (grips_[touch->getId()] == Grip::menu) menu_->moved(touch);
}

void MessageLayer::ended(Touch* touch) {
    const Grip grip = std::exchange(grips_[touch->getId()], Grip::nothing);
    if (grip == Grip::menu) menu_->ended(touch);
    if (grip == Grip::tickBox && isOnTickBox(touch)) tickBox_->qmOnNativeTouchEvent({}, touch::kClick, touch);
}

void MessageLayer::cancelled(Touch* touch) {
    if (std::exchange(grips_[touch->getId()], Grip::nothing) == Grip::menu) menu_->cancelled(touch);
}

bool MessageLayer::isOnTickBox(const Touch* touch) const {
    return tickBox_ && tickBox_->isVisible() &&
           tickBox_->getBoundingBox().contains(tickBox_->getParent()->toNode(touch->getLocation()));
}

// ---- the box with a price

const CallbackTable<MessageWithValueLayer> MessageWithValueLayer::callbacks = {
    {"checkboxCallback", &MessageWithValueLayer::checkboxCallback},
};

MessageWithValueLayer* MessageWithValueLayer::create(const XString& text, ValueIconShow icon, unsigned value,
                                                     const char* caption, bool okOnly) {
    if (icon > ValueIcon_Last) {
        logLine("MessageWithValueLayer::create invalid valueIcon[%d]", int(icon));
        return nullptr;
    }
    if (!testPricesAreKnown()) return nullptr;
    auto* box = buildOnTopScene<MessageWithValueLayer>("ui/config/ui_config_message_with_gold.xml");
    if (!box) return nullptr;
    box->init(text, okOnly ? kButton1 : kBothButtons, caption);
    box->setBtnText(kButton1, translate("确定"))
        ->setBtnText(kButton2, translate("取消"))
        ->setBtnText(kDontAskAgain, translate("不再提醒"));
    box->setValueCtlData(icon, value);
    mark(box->find(kButton1Tag), kOnlyItself | kCostly);
    if (box->isVisible()) box->setVisible(true);  // else it would dim the screen at once
    return box;
}

void MessageWithValueLayer::setValueCtlData(ValueIconShow icon, unsigned value) {
    if (auto* price = find<IconValueCtl>(kValueTag)) price->initData(icon, int(value));
}

void MessageWithValueLayer::setSwitchCheckState(bool goOnAsking) {
    if (tickBox_) tickBox_->setChecked(goOnAsking);
}

void MessageWithValueLayer::checkboxCallback(Object*) {
    if (tickBox_) logLine("check state=[%d]", tickBox_->getChecked());
}

}  // namespace Tarnhold
