// Reads UTF-8 and breaks texts into lines.
#include "engine/text_layout.h"

#include <algorithm>
#include <cstdint>

namespace engine {

char32_t readLetter(const char*& at, const char* end) {
    constexpr char32_t kReplacement = 0xFFFD;
    constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};

    uint8_t lead = uint8_t(*at++);
    if (lead < 0x80) return lead;
    if (lead < 0xC2 || lead > 0xF4) return kReplacement;
    int following = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    char32_t letter = lead & (0x3F >> following);
    for (int i = 0; i < following; ++i) {
        if (at == end || (uint8_t(*at) & 0xC0) != 0x80) return kReplacement;
        letter = letter << 6 | (uint8_t(*at++) & 0x3F);
    }
    bool surrogate = letter >= 0xD800 && letter <= 0xDFFF;
    return surrogate || letter < kSmallest[following] || letter > 0x10FFFF ? kReplacement : letter;
}

int countLetters(std::string_view text) {
    int count = 0;
    for (const char *at = text.data(), *end = at + text.size(); at != end; ++count) {
        readLetter(at, end);
    }
    return count;
}

namespace {

bool isBlank(char32_t letter) {
    return letter <= ' ' || letter == 0x3000;
}

// Chinese characters, their punctuation, and signs like emoji: a line may break before and after each.
bool standsAlone(char32_t letter) {
    return letter >= 0x2E80;
}

// Closing punctuation begins no line: it takes the letter before it along. An opening sign ends none.
bool stayTogether(char32_t before, char32_t letter) {
    constexpr std::u32string_view kClosing = U"。，、；：！？）》」』】”’…,.;:!?)";
    constexpr std::u32string_view kOpening = U"（《「『【“‘(";
    return kClosing.find(letter) != kClosing.npos || kOpening.find(before) != kOpening.npos;
}

bool mayBreakBetween(char32_t before, char32_t letter) {
    return !isBlank(before) && (standsAlone(before) || standsAlone(letter)) && !stayTogether(before, letter);
}

struct Line {
    const char* end;
    int width;
};

// Moves `at` over one line; true when another one follows. Blanks at its end hang over the edge, unseen.
bool takeLine(const char*& at, const char* end, LetterMetrics& metrics, int wrapWidth, Line& line) {
    const char *begin = at, *here = at;
    Line words{begin, 0};        // up to the last letter that is no blank
    Line broken = words;         // the line when it breaks at the last place that allows it,
    const char* next = nullptr;  // and where the next one begins then
    int width = 0;
    char32_t before = ' ', letter = 0;
    while (at != end) {
        here = at;
        letter = readLetter(at, end);
        if (letter == '\n') break;
        int advance = metrics.getAdvance(letter);
        bool blank = isBlank(letter);
        if (blank || mayBreakBetween(before, letter)) {
            broken = words;
            next = blank ? at : here;
        }
        if (!blank) {
            if (wrapWidth > 0 && width + advance > wrapWidth && here != begin) {
                line = next ? broken : words;
                at = next ? next : here;
                return true;
            }
            words = {at, width + advance};
        }
        width += advance;
        before = letter;
    }
    bool lineFeed = letter == '\n';
    line = {lineFeed ? here : end, wrapWidth > 0 ? std::max(words.width, std::min(width, wrapWidth)) : width};
    return lineFeed;
}

}  // namespace

void breakLines(std::string_view text, LetterMetrics& metrics, int wrapWidth, std::vector<TextLine>& lines) {
    lines.clear();
    const char *at = text.data(), *end = at + text.size();
    bool more = !text.empty();
    while (more) {
        int begin = int(at - text.data());
        Line line;
        more = takeLine(at, end, metrics, wrapWidth, line);
        lines.push_back({begin, int(line.end - text.data()), line.width});
    }
}

}  // namespace engine
