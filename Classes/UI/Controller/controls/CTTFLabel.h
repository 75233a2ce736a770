// The texts of layouts: in a TrueType font, or made of small pictures.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/glyph_label.h"

namespace Tarnhold {

class CTTFLabel : public Tagged<engine::TextLabel> {
public:
    static CTTFLabel* create(const XString& text, const engine::TextStyle& style = {});
    static CTTFLabel* create(const CTTFLabel* source);  // with its text, style and colour

    void setString(const XString& text) override;
    void setOpacity(uint8_t opacity) override;  // icons and the background fade with their label

    // The text box. Where it has a 0 the label grows with its text.
    engine::Size getDimensions() const { return getStyle().box; }
    void setDimensions(engine::Size box);
    // Of a text wrapped at this label's width; below 0 without a font.
    float measureHeight(const XString& text) const;

    // With auto height each new text makes the label as high as that text plus the extra height.
    bool hasAutoHeight() const { return autoHeight_; }
    void setAutoHeight(bool on) { autoHeight_ = on; }
    float getExtraHeight() const { return extraHeight_; }
    void setExtraHeight(float points) { extraHeight_ = points; }

    // The colour from the layout, for those who tint the label for a while.
    engine::Rgb getSavedColor() const { return savedColor_; }
    void saveColor() { savedColor_ = getColor(); }

protected:
    // Keeps the width; the background follows.
    void fitHeightTo(const XString& text, float extra);

private:
    bool autoHeight_ = false;
    float extraHeight_ = 0;
    engine::Rgb savedColor_;
};

class CBMPLabel : public Tagged<engine::GlyphLabel> {};

}  // namespace Tarnhold
