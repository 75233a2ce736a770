// The bounce of a pressed picture, and the button that does not wait for the click.
#include "Classes/UI/Controller/controls/ImageButton.h"

#include "Classes/UI/Controller/controls/swing.h"
#include "engine/composites.h"

namespace Tarnhold {

namespace {

constexpr float kBounceTime = 0.1f;  // each way

using Size = engine::property::Scale;
using engine::ScaleTo;

}  // namespace

void ImageButton::selected() {
    ImageItem::selected();
    if (!bounce_) return;
    swing<Size>(*this, kSizeSwingTag, [](Size::Value home) {
        return engine::Sequence::create(ScaleTo::create(kBounceTime, {home.x * 1.1f, home.y * 0.7f}),
                                        ScaleTo::create(kBounceTime, home));
    });
}

void ImageButton::unselected() {
    const bool wasPressed = isSelected();
    ImageItem::unselected();
    if (!bounce_ || !wasPressed) return;
    swing<Size>(*this, kSizeSwingTag, [](Size::Value home) { return ScaleTo::create(kBounceTime, home); });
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

void ImageButton::comeToRest() {
    if (isSelected()) unselected();
    stopActionByTag(kSizeSwingTag);
}

uint32_t CommandButton::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    uint32_t answer = event & getTouchFlags();
    ImageButton::qmOnNativeTouchEvent(point, event & ~engine::touch::kClick, touch);
    if (event & engine::touch::kPress) activate();
    return answer;
}

}  // namespace Tarnhold
