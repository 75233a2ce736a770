// The looks of a text button, and its repeat while it is held.
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"

#include <utility>

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "engine/renderer.h"

namespace Tarnhold {

namespace {

constexpr engine::Rgb kGray{120, 120, 120}, kPressed{185, 185, 185};
constexpr uint8_t kPale = 170;
constexpr int kFramesPerRepeat = 3;

}  // namespace

CMenuTTFLabel* CMenuTTFLabel::create(engine::Node* label, const Click& click) {
    return engine::make<CMenuTTFLabel>(label, click);
}

// ---- the looks

void CMenuTTFLabel::tint() {
    LabelItem::setOpacity(gray_ ? opacity_ / 2 : opacity_);
    auto background = dynamic_cast<Tintable*>(getChildByTag(kBackgroundTag));
    if (!background) return;
    background->setColor(gray_ ? kGray : isSelected() ? kPressed : engine::Rgb{});
    background->setOpacity(opacity_);
}

// This comes after the ground, and before all that stands on it.
void CMenuTTFLabel::draw() {
    pales_ = isSelected() && !gray_;
    if (pales_) engine::renderer().pushOpacity(kPale);
}

void CMenuTTFLabel::visit() {
    LabelItem::visit();
    if (std::exchange(pales_, false)) engine::renderer().popOpacity();
}

void CMenuTTFLabel::setGray(bool gray) {
    gray_ = gray;
    tint();
}

void CMenuTTFLabel::setEnabled(bool enabled) {
    LabelItem::setEnabled(enabled);
    setGray(!enabled);
}

void CMenuTTFLabel::setOpacity(uint8_t opacity) {
    opacity_ = opacity;
    tint();
}

// A background arrives some frames after the button was built.
void CMenuTTFLabel::addChild(engine::Node* child, int z, int tag) {
    LabelItem::addChild(child, z, tag);
    if (tag == kBackgroundTag) tint();
}

// A button that its own click hides is not told that the finger has left.
void CMenuTTFLabel::setVisible(bool visible) {
    if (!visible && isSelected()) unselected();
    LabelItem::setVisible(visible);
}

void CMenuTTFLabel::selected() {
    LabelItem::selected();
    tint();
}

// However the finger goes, the repeat ends with it.
void CMenuTTFLabel::unselected() {
    LabelItem::unselected();
    unscheduleUpdate();
    tint();
}

// ---- the repeat

uint32_t CMenuTTFLabel::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    if (isEnabled() && (event & engine::touch::kLongPressReached)) {
        repeatCounter_ = 0;
        scheduleUpdate();
    }
    if (event & (engine::touch::kClick | engine::touch::kLongPressEnd)) unselected();
    return LabelItem::qmOnNativeTouchEvent(point, event, touch);
}

void CMenuTTFLabel::update(float) {
    if (!isEnabled()) return unscheduleUpdate();
    if (++repeatCounter_ < kFramesPerRepeat) return;
    repeatCounter_ = 0;
    activate();
}

}  // namespace Tarnhold
