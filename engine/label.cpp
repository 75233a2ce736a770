// Lays texts out, measures them and draws them letter by letter.
#include "engine/label.h"

namespace engine {

namespace {

// Cut to whole points; what is no length at all counts as 0.
float wholePoints(float length) {
    return std::trunc(std::max(0.0f, std::min(length, 1e6f)));
}

Size measure(const std::vector<TextLine>& lines, const Letters& letters) {
    int width = 0;
    for (const TextLine& line : lines) {
        width = std::max(width, line.width);
    }
    return {float(width), float(int(lines.size()) * letters.getLineHeight())};
}

TextStyle inWholePoints(TextStyle style) {
    style.size = wholePoints(style.size);
    style.box.width = wholePoints(style.box.width);
    return style;
}

// The share of the free room that lies before the text.
float share(Horizontal alignment) {
    return alignment == Horizontal::left ? 0 : alignment == Horizontal::centre ? 0.5f : 1;
}

float share(Vertical alignment) {
    return alignment == Vertical::top ? 0 : alignment == Vertical::centre ? 0.5f : 1;
}

// An upright text in its own size begins on a whole pixel of the screen, or it would blur.
Transform toWholePixels() {
    const Transform& space = renderer().getSpace();
    float scale = letterSheet().getScale();
    if (space.a != scale || space.d != scale || space.b != 0 || space.c != 0) return {};
    return {1, 0, 0, 1, (std::round(space.tx) - space.tx) / scale, (std::round(space.ty) - space.ty) / scale};
}

}  // namespace

TextLabel* TextLabel::create(const XString& text, const TextStyle& style) {
    return make<TextLabel>(text, style);
}

bool TextLabel::init(const XString& text, const TextStyle& style) {
    if (!Sprite::init()) return false;
    text_ = text;
    style_ = inWholePoints(style);
    letters_ = nullptr;
    layOut();
    return true;
}

std::shared_ptr<Letters> TextLabel::findLetters() const {
    return fonts().get(style_.font, style_.size);
}

void TextLabel::setString(const XString& text) {
    if (text == text_) return;
    text_ = text;
    layOut();
}

void TextLabel::setStyle(const TextStyle& style) {
    TextStyle old = std::exchange(style_, inWholePoints(style));
    edition_ = 0;
    bool newFont = old.font != style_.font || old.size != style_.size;
    if (newFont) letters_ = nullptr;
    if (newFont || old.box != style_.box) layOut();
}

void TextLabel::layOut() {
    edition_ = 0;
    lines_.clear();
    size_ = {};
    if (!letters_) letters_ = findLetters();
    if (letters_) {
        breakLines(getShownText().view(), *letters_, int(style_.box.width), lines_);
        size_ = measure(lines_, *letters_);
    }
    if (style_.box.width > 0) size_.width = style_.box.width;
    if (style_.box.height > 0) size_.height = style_.box.height;
    setContentSize(size_);
}

// A line that fits the box by less than half is left out, but never the first.
void TextLabel::placeLetters() {
    int height = letters_->getLineHeight(), count = int(lines_.size());
    if (style_.box.height > 0) {
        count = int(std::clamp(std::round(style_.box.height / float(height)), 1.0f, float(count)));
    }
    float free = size_.height - float(count * height);
    Point start{0, size_.height - std::floor(free * share(style_.vertical)) - float(letters_->getAscent())};
    placed_.clear();
    const auto place = [&](bool outline) {
        Point pen = start;
        for (int i = 0; i < count; ++i) {
            pen.x = std::floor((size_.width - float(lines_[size_t(i)].width)) * share(style_.horizontal));
            placeLine(lines_[size_t(i)], pen, outline);
            pen.y -= float(height);
        }
    };
    // A letter's edge would cover a part of its neighbour, so all letters come above all edges.
    if (style_.outline) place(true);
    place(false);
}

void TextLabel::placeLine(const TextLine& line, Point pen, bool outline) {
    float scale = letterSheet().getScale();
    const char* text = getShownText();
    const char *at = text + line.begin, *end = text + line.end;
    while (at != end) {
        char32_t letter = readLetter(at, end);
        if (const LetterPicture* picture = letters_->getPicture(letter, outline)) {
            Point pixel{std::round(pen.x * scale) / scale, std::round(pen.y * scale) / scale};
            placed_.push_back({{picture->box.origin() + pixel, picture->box.size()}, picture->area});
        }
        pen.x += float(letters_->getAdvance(letter));
    }
}

void TextLabel::draw() {
    if (lines_.empty()) return;
    if (edition_ < letterSheet().getFirstValidEdition()) findPlaces();
    Rgba colour(getShownColour(), getOpacity());
    renderer().push(toWholePixels());
    for (const LetterPicture& letter : placed_) {
        renderer().quad(texture_, letter.box, letter.area, colour, getBlend(), getUsedShader());
    }
    renderer().pop();
}

// The sheet of letters may start anew while they are placed, and grow a few times.
void TextLabel::findPlaces() {
    for (int i = 0; i < 5 && edition_ != letterSheet().getEdition(); ++i) {
        edition_ = letterSheet().getEdition();
        placeLetters();
    }
    texture_ = letters_->getTexture();
    if (!letterSheet().isComplete()) edition_ = 0;  // the others come with the next frame
}

std::u32string TextLabel::getDrawnLetters() const {
    std::u32string drawn;
    const char* text = getShownText();
    for (const TextLine& line : lines_) {
        const char *at = text + line.begin, *end = text + line.end;
        while (at != end) {
            char32_t letter = readLetter(at, end);
            if (letters_->getPicture(letter, style_.outline)) drawn += letter;
        }
    }
    drawn.resize(placed_.size() / (style_.outline ? 2 : 1));  // the last lines may not fit the box
    return drawn;
}

bool measureText(const XString& text, const XString& font, float size, int wrapWidth, int& width,
                 int& height) {
    static std::vector<TextLine> lines;
    width = height = 0;
    std::shared_ptr<Letters> letters = fonts().get(font, size);
    if (!letters) return false;
    breakLines(text.view(), *letters, wrapWidth, lines);
    Size own = measure(lines, *letters);
    width = int(own.width);
    height = int(own.height);
    return true;
}

TextHead fitText(const XString& text, const XString& font, float size, float width) {
    static std::vector<TextLine> lines;
    std::shared_ptr<Letters> letters = fonts().get(font, size);
    if (!letters) return {text, "", {}};
    breakLines(text.view(), *letters, std::max(1, int(wholePoints(width))), lines);
    if (lines.empty()) return {};
    const TextLine& first = lines.front();
    int end = first.end;
    if (end > 0 && text.view()[size_t(end) - 1] == '\r') --end;
    TextHead head{text.Left(end), "", {}};
    if (lines.size() > 1) head.rest = XString(text.c_str() + lines[1].begin);
    if (end > 0) head.size = {float(first.width), float(letters->getLineHeight())};
    return head;
}

}  // namespace engine
