// How a text falls into lines. Measuring and drawing share it, so that they agree to the pixel.
#pragma once

#include <string_view>
#include <vector>

namespace engine {

// Reads one character of UTF-8 and moves on; broken bytes give the replacement mark. `at` lies before `end`.
char32_t readLetter(const char*& at, const char* end);
int countLetters(std::string_view text);

// The room that letters take, in whole points.
class LetterMetrics {
public:
    virtual ~LetterMetrics() = default;
    virtual int getAdvance(char32_t letter) = 0;
    int getLineHeight() const { return lineHeight_; }
    int getAscent() const { return ascent_; }  // from the top of a line to its base line

protected:
    int lineHeight_ = 0, ascent_ = 0;
};

struct TextLine {
    int begin, end;  // bytes of the text
    int width;
};

// Breaks at line feeds and, with a wrap width above 0, at blanks and beside Chinese characters. A word longer
// than a line is cut. An empty text has no lines.
void breakLines(std::string_view text, LetterMetrics& metrics, int wrapWidth, std::vector<TextLine>& lines);

}  // namespace engine
