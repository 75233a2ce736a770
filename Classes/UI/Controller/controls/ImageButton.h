// Buttons made of three pictures: normal, pressed and disabled.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/menu.h"

namespace Tarnhold {

class ImageButton : public Tagged<engine::ImageItem> {
public:
    // Of everything that makes a button swell or shrink for a moment: one at a time, or they would add up.
    static constexpr int kSizeSwingTag = int(0xc0c05002);

    // A bouncing button is squashed for a moment when it is pressed.
    bool bounces() const { return bounce_; }
    void setBounce(bool on) { bounce_ = on; }

    void selected() override;
    void unselected() override;
    void setVisible(bool visible) override;
    void onExit() override;

private:
    void comeToRest();

    bool bounce_ = true;
};

// Fires as soon as the finger comes down.
class CommandButton : public ImageButton {
public:
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
};

}  // namespace Tarnhold
