// A picture that layouts build. It hands its colour and opacity on to its children.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/action.h"
#include "engine/sprite.h"

namespace Tarnhold {

class CommonSprite : public Tagged<engine::Sprite> {
public:
    // All are null when something is missing. Of a ".tpxml" file they show the first frame.
    static CommonSprite* createWithFile(const XString& path);
    static CommonSprite* createWithFile(const XString& path, const engine::Rect& area);
    static CommonSprite* createWithTpxml(const XString& path);

    // From now on the stored action runs for ever.
    void actionEnd();

    void setColor(engine::Rgb colour) override;
    void setOpacity(uint8_t opacity) override;

    engine::Held<engine::TimedAction> storedAction;  // the frames of a sprite that is played by hand
};

}  // namespace Tarnhold
