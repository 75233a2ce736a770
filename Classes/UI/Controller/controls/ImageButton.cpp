// The bounce of a pressed picture, and the button that does not wait for the click.
#include "Classes/UI/Controller/controls/ImageButton.h"

#include "engine/changes.h"
#include "engine/composites.h"

namespace Tarnhold {

namespace {

constexpr int kPressAnimationTag = int(0xc0c05002);
constexpr float kBounceTime = 0.1f;  // each way

engine::Action* scaleTo(engine::Point scale) {
    return engine::ScaleTo::create(kBounceTime, {scale.x, scale.y});
}

}  // namespace

void ImageButton::selected() {
    ImageItem::selected();
    if (!bounce_) return;
    // In the middle of a bounce the scale is not the button's own.
    if (!getActionByTag(kPressAnimationTag)) savedScale_ = {getScaleX(), getScaleY()};
    runPressAnimation(engine::Sequence::create(scaleTo({savedScale_.x * 1.1f, savedScale_.y * 0.7f}),
                                               scaleTo(savedScale_)));
}

void ImageButton::unselected() {
    bool wasPressed = isSelected();
    ImageItem::unselected();
    if (bounce_ && wasPressed) runPressAnimation(scaleTo(savedScale_));
}

// A button that its own click hides is not told that the finger has left.
void ImageButton::setVisible(bool visible) {
    if (!visible) comeToRest();
    ImageItem::setVisible(visible);
}

void ImageButton::onExit() {
    comeToRest();
    ImageItem::onExit();
}

// At once: a bounce that somebody cut short would leave the button squashed for good.
void ImageButton::comeToRest() {
    if (isSelected()) unselected();
    if (!getActionByTag(kPressAnimationTag)) return;
    stopActionByTag(kPressAnimationTag);
    setScaleX(savedScale_.x);
    setScaleY(savedScale_.y);
}

void ImageButton::runPressAnimation(engine::Action* animation) {
    stopActionByTag(kPressAnimationTag);
    animation->setTag(kPressAnimationTag);
    runAction(animation);
}

uint32_t CommandButton::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    uint32_t answer = event & getTouchFlags();
    ImageButton::qmOnNativeTouchEvent(point, event & ~engine::touch::kClick, touch);
    if (event & engine::touch::kPress) activate();
    return answer;
}

}  // namespace Tarnhold
