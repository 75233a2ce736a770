// A marquee: each new text rolls once through the label's parent, from right to left.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/label.h"

namespace Tarnhold {

class CRollLabel : public Tagged<engine::TextLabel> {
public:
    using TextLabel::init;
    // The speed is in points a second.
    bool init(const XString& text, const XString& font, float fontSize, engine::Rgb colour, float speed);

    // The height of every roll, and its start when there is no parent.
    void setOrigin(engine::Point origin) { origin_ = origin; }
    // Shows the label and its parent; both hide when the text has passed.
    void setString(const XString& text) override;
    void update(float seconds) override;

private:
    void showWithParent(bool shown);

    engine::Point origin_;
    float endX_ = 0, speed_ = 0;
};

}  // namespace Tarnhold
