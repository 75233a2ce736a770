// Texts whose letters are small pictures, like the numbers that rise in a fight.
#pragma once

#include "engine/label.h"

namespace engine {

// The font is a text file, one entry a line, numbers in decimal:
//     picture F              the picture, beside the font file
//     height H               of a line
//     glyph C X Y W H A      code point, rectangle from the picture's top left, advance
// Characters without a glyph are skipped.
class GlyphLabel : public TextLabel {
public:
    // A width below 0 grows with the text; above 0 it wraps. Null when the font is missing.
    static GlyphLabel* create(const XString& text, const XString& font, float width = -1,
                              Horizontal alignment = Horizontal::left, Point pictureOffset = {});
    using TextLabel::init;
    bool init(const XString& text, const XString& font, float width, Horizontal alignment,
              Point pictureOffset);

protected:
    std::shared_ptr<Letters> findLetters() const override;

private:
    Point pictureOffset_;
};

}  // namespace engine
