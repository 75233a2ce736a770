#include "Classes/UI/Controller/controls/AnchoredPopup.h"

#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/common/hud_screens.h"

namespace Tarnhold {

using namespace engine::touch;

void AnchoredPopup::openBeside(const engine::Node* anchor) {
    updatePosition(anchor);
    open();
}

void AnchoredPopup::open() {
    setVisible(true);
    dialogOpens_ = screens<HudScreens>().dialogOpens.subscribe([this] { close(); });
    if (auto* touches = QuarrymoorTouchDispatcher::installed()) touches->hookEvents(this, kPress | kBackKey);
}

void AnchoredPopup::close() {
    dialogOpens_ = {};
    setVisible(false);
    if (auto* touches = QuarrymoorTouchDispatcher::installed()) touches->unhookEvents(this);
}

void AnchoredPopup::updatePosition(const engine::Node* anchor) {
    constexpr float kGap = 10;
    const engine::Node* parent = getParent();
    if (!anchor || !parent) return;
    const engine::Size size = getContentSize();
    const engine::Point origin = parent->toNode(anchor->toWorld({}));
    engine::Point corner = {origin.x - kGap - size.width, origin.y};
    if (corner.x < 0) corner.x = origin.x + anchor->getContentSize().width + kGap;
    const float top = parent->getContentSize().height;
    if (corner.y + size.height > top) corner.y = top - size.height - kGap;
    setPosition(isAnchorIgnored() ? corner : corner + getAnchorInPoints());
}

// The fight ends with a new dispatcher, which would not tell it of a press.
void AnchoredPopup::onExit() {
    CommonLayer::onExit();
    if (isVisible()) close();
}

uint32_t AnchoredPopup::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    const engine::Size size = getContentSize();
    const bool inside = point.x >= 0 && point.y >= 0 && point.x <= size.width && point.y <= size.height;
    if ((event & kBackKey) || ((event & kPress) && !(inside && isVisible()))) {
        auto* touches = QuarrymoorTouchDispatcher::installed();
        if (touches && (event & kPress) && isVisible()) touches->noteClosing(getDescribed());
        close();
        return 0;
    }
    return CommonLayer::qmOnNativeTouchEvent(point, event, touch);
}

uint32_t Hint::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    if (event == kClick) close();
    return AnchoredPopup::qmOnNativeTouchEvent(point, event, touch);
}

}  // namespace Tarnhold
