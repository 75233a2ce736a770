// Texts on the screen, and how much room they take.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/font.h"
#include "engine/sprite.h"
#include "foundation/xstring.h"

namespace engine {

// Whatever shows a text: labels, label items, text fields.
class Texted {
public:
    virtual ~Texted() = default;
    virtual void setString(const XString& text) = 0;
    virtual const XString& getString() const = 0;
};

enum class Horizontal { left, centre, right };
enum class Vertical { top, centre, bottom };

// How a text is set. Sizes and widths count in whole points.
struct TextStyle {
    XString font = "default.ttf";
    float size = 20;
    Size box = {};  // a width above 0 wraps; a 0 grows with the text
    Horizontal horizontal = Horizontal::left;
    Vertical vertical = Vertical::top;
    bool outline = false;
};

// A text in a TrueType font. Its content size is its box; where the box has a 0, the text's own size stands
// in.
class TextLabel : public Sprite, public Texted {
public:
    static TextLabel* create(const XString& text, const TextStyle& style = {});
    using Sprite::init;
    bool init(const XString& text, const TextStyle& style);

    void setString(const XString& text) override;
    const XString& getString() const override { return text_; }
    const TextStyle& getStyle() const { return style_; }
    void setStyle(const TextStyle& style);
    // A text field may show something else than its text.
    virtual const XString& getShownText() const { return text_; }
    // What its last drawing consisted of. Blanks have no picture.
    std::u32string getDrawnLetters() const;

    void draw() override;

protected:
    virtual std::shared_ptr<Letters> findLetters() const;
    virtual Rgb getShownColour() const { return getColor(); }

private:
    void layOut();
    void findPlaces();
    void placeLetters();
    void placeLine(const TextLine& line, Point pen, bool outline);

    XString text_;
    TextStyle style_;
    std::shared_ptr<Letters> letters_;
    std::vector<TextLine> lines_;
    Size size_;  // the content size may be changed later without moving the text
    std::vector<LetterPicture> placed_;
    Held<Texture> texture_;  // that has their pictures
    int edition_ = 0;        // of the letters placed; 0 = they are to be placed anew
};

// The text's own size, rounded up, as a label draws it. False only when no font loads.
bool measureText(const XString& text, const XString& font, float size, int wrapWidth, int& width,
                 int& height);

// The first line of a text that is broken at a width, and what follows it. The blanks or the line feed
// between them belong to neither.
struct TextHead {
    XString head, rest;
    Size size;
};
TextHead fitText(const XString& text, const XString& font, float size, float width);

}  // namespace engine
