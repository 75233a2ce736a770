// Makes a layout's picture into a button that tells of press and release.
#include "Classes/UI/Controller/game/RecordButton.h"

namespace Tarnhold {

using namespace engine;

RecordButton* RecordButton::createAround(Node& picture) {
    constexpr float kReach = 1.2f;
    auto* button = make<RecordButton>();
    button->setTouchFlags(touch::kItemWord);
    button->setPosition(picture.getPosition());
    button->setAnchorPoint(picture.getAnchorPoint());
    const Size size = picture.getContentSize();
    button->setContentSize({size.width * kReach, size.height * kReach});
    picture.getParent()->addChild(button, picture.getZ(), picture.getTag());

    const Held<Node> held = &picture;
    picture.removeFromParent();
    picture.setAnchorPoint({});
    picture.setPosition({});
    button->addChild(&picture);
    return button;
}

uint32_t RecordButton::qmOnNativeTouchEvent(Point, uint32_t event, Touch*) {
    if (event == touch::kPress) onPress();
    if (event == touch::kLeave) onRelease();
    return event & getTouchFlags();
}

}  // namespace Tarnhold
