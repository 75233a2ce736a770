// The tip line of a loading screen, with an icon to its left.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/label.h"

namespace Tarnhold {

class CLoadingTips : public Tagged<engine::TextLabel> {
public:
    using TextLabel::init;
    // The icon's distance is a fraction of the window's width. False when the icon is missing.
    bool init(const XString& font, float fontSize, const XString& iconPath, float offsetRatio);
    void setString(const XString& text) override;

private:
    void placeIcon();

    engine::Held<engine::Sprite> icon_;
    float offsetRatio_ = 0;
};

}  // namespace Tarnhold
