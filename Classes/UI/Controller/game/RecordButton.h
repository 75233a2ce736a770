// The button that is held down while the player speaks.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

class RecordButton : public engine::Node {
public:
    // It takes the place of a picture that has a parent, and shows it. For the thumb it is a little larger.
    static RecordButton* createAround(engine::Node& picture);

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    engine::Callback<> onPress, onRelease;
};

}  // namespace Tarnhold
