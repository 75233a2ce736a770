// Texts: where they break, what room they take, and what of them reaches the screen.
#include "engine/label.h"

#include <cstdlib>
#include <deque>
#include <filesystem>
#include <fstream>

#include "engine/font.h"
#include "engine/glyph_label.h"
#include "tests/engine/disk_files.h"
#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// Every letter is 10 wide, a star 25.
struct EvenLetters : LetterMetrics {
    int getAdvance(char32_t letter) override { return letter == '*' ? 25 : 10; }
};

// The lines of a text, each with its width: "abc 30|de 20".
std::string broken(std::string_view text, int wrapWidth) {
    EvenLetters metrics;
    std::vector<TextLine> lines;
    breakLines(text, metrics, wrapWidth, lines);
    std::string all;
    for (const TextLine& line : lines) {
        if (!all.empty()) all += '|';
        all += std::string(text.substr(size_t(line.begin), size_t(line.end - line.begin)));
        all += '=' + std::to_string(line.width);
    }
    return all;
}

TEST(TextLayout, LinesBreakAtFeedsBlanksAndChineseCharacters) {
    struct {
        const char* text;
        int wrap;
        const char* lines;
    } cases[] = {
        {"", 50, ""},
        {"one two", 0, "one two=70"},
        {"one\ntwo\n", 0, "one=30|two=30|=0"},
        {"one two six", 70, "one two=70|six=30"},
        {"one two six", 69, "one=30|two=30|six=30"},
        {"one   two", 40, "one=30|two=30"},  // the blanks hang over the edge
        {"  one  ", 50, "  one  =50"},
        {"longword", 30, "lon=30|gwo=30|rd=20"},
        {"a longword", 30, "a=10|lon=30|gwo=30|rd=20"},
        {"铜币不足", 20, "铜币=20|不足=20"},
        {"还有12铜币", 40, "还有12=40|铜币=20"},
        {"还有123铜币", 40, "还有=20|123铜=40|币=10"},
        {"铜币不足。", 40, "铜币不=30|足。=20"},  // closing punctuation begins no line,
        {"他说好！”再见", 40, "他说=20|好！”再=40|见=10"},
        {"去（镇上）", 20, "去=10|（镇=20|上）=20"},
        {"好。。", 20, "好。=20|。=10"},  // unless there is no other way
        {"**", 10, "*=25|*=25"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(broken(c.text, c.wrap), c.lines) << c.text << " at " << c.wrap;
    }
}

TEST(TextLayout, BrokenBytesBecomeMarksAndEndWithTheText) {
    struct {
        std::string bytes;
        std::u32string letters;
    } cases[] = {
        {"a\u00e9\u94dc\U00020000", U"a\u00e9\u94dc\U00020000"},
        {"\x80x", U"\uFFFDx"},            // no lead
        {"\xE9\x93", U"\uFFFD"},          // cut short
        {"\xE9x", U"\uFFFDx"},            // the next letter is not swallowed
        {"\xC0\xAF", U"\uFFFD\uFFFD"},    // longer than need be
        {"\xE0\x80\xAF", U"\uFFFD"},      // the same
        {"\xED\xA0\x80", U"\uFFFD"},      // half a pair
        {"\xF4\x90\x80\x80", U"\uFFFD"},  // beyond the last character
        {"\xFF\xF5", U"\uFFFD\uFFFD"},
    };
    for (const auto& c : cases) {
        std::vector<char> exact(c.bytes.begin(), c.bytes.end());  // reading past its end is noticed
        std::u32string letters;
        for (const char *at = exact.data(), *end = at + exact.size(); at != end;) {
            letters += readLetter(at, end);
        }
        EXPECT_EQ(letters, c.letters);
        EXPECT_EQ(countLetters(c.bytes), int(c.letters.size()));
    }
}

// Keeps what is written onto textures.
class LetterRecorder : public RecordingBackend {
public:
    void updateTexture(uint32_t, int, int, const Image& part) override {
        Image& copy = written.emplace_back(part.getWidth(), part.getHeight());
        std::copy_n(part.getPixels(), part.getWidth() * part.getHeight() * 4, copy.getPixels());
    }

    std::deque<Image> written;
};

struct LabelTest : EngineTest {
    LabelTest() {
        auto backend = std::make_unique<LetterRecorder>();
        recorder = backend.get();
        renderer().setBackend(std::move(backend));
    }

    // A label with its bottom left corner in that of the screen, drawn once.
    TextLabel* show(const char* text, const TextStyle& style = {}) {
        TextLabel* label = TextLabel::create(text, style);
        label->setAnchorPoint({0, 0});
        scene->addChild(label);
        frame();
        return label;
    }
    // What the player sees of all texts.
    Rect seen() const {
        Rect all = recorder->quads.empty() ? Rect() : recorder->quads[0].bounds();
        for (const auto& quad : recorder->quads) {
            Rect one = quad.bounds();
            float left = std::min(all.x, one.x), bottom = std::min(all.y, one.y);
            all = {left, bottom, std::max(all.right(), one.right()) - left,
                   std::max(all.top(), one.top()) - bottom};
        }
        return all;
    }

    LetterRecorder* recorder;
};

Size measured(const XString& text, int wrapWidth = 0, float size = 20) {
    int width = -1, height = -1;
    EXPECT_TRUE(measureText(text, "default.ttf", size, wrapWidth, width, height));
    return {float(width), float(height)};
}

TEST_F(LabelTest, MeasuringAgreesWithTheLabelAndWithWhatIsDrawn) {
    std::string tenLines;
    for (int i = 0; i < 50; ++i)
        tenLines += "铜";
    struct {
        std::string text;
        int wrapWidth, lines;
    } cases[] = {
        {"铜币不足", 0, 1},           {"铜币不足", 40, 2},    {tenLines, 100, 10},       {"Not enough", 0, 1},
        {"Not enough copper", 70, 3}, {"铜币\r\n不足", 0, 2}, {"broken \xE9\x93", 0, 1},
    };
    float lineHeight = measured("x").height;
    for (const auto& c : cases) {
        Size size = measured(c.text.c_str(), c.wrapWidth);
        EXPECT_EQ(size.height, float(c.lines) * lineHeight) << c.text;

        TextLabel* label = show(c.text.c_str(), {.box = {float(c.wrapWidth), 0}});
        EXPECT_EQ(label->getContentSize(),
                  Size(c.wrapWidth > 0 ? float(c.wrapWidth) : size.width, size.height));
        // A letter's picture has a frame of one pixel.
        Rect text = seen();
        EXPECT_GE(text.x, -2) << c.text;
        EXPECT_LE(text.right(), size.width + 2) << c.text;
        EXPECT_GE(text.y, -2) << c.text;
        EXPECT_LE(text.top(), size.height + 2) << c.text;
        EXPECT_GT(text.width, size.width - 8) << c.text;

        // A box of the natural size changes nothing.
        label->setStyle({.box = size});
        frame();
        EXPECT_EQ(seen(), text) << c.text;
        label->removeFromParent();
    }
}

TEST_F(LabelTest, TheContentSizeIsTheBoxAsSoonAsASetterReturns) {
    TextLabel* label = show("", {.box = {300, 0}});
    EXPECT_EQ(label->getContentSize(), Size(300, 0));
    label->setString("铜币");
    EXPECT_EQ(label->getContentSize(), Size(300, measured("铜币").height));
    label->setStyle({.size = 30.9f});
    EXPECT_EQ(label->getContentSize(), measured("铜币", 0, 30));
    frame();
    Rect before = seen();

    // Alone, it leaves the text as it is, until that changes.
    label->setContentSize({500, 200});
    frame();
    EXPECT_EQ(seen(), before);
    label->setString("铜");
    EXPECT_EQ(label->getContentSize(), measured("铜", 0, 30));
}

TEST_F(LabelTest, ALineThatFitsByLessThanHalfIsLeftOut) {
    float line = measured("铜").height;
    struct {
        float height;
        size_t letters;
    } cases[] = {{1, 1}, {line * 1.4f, 1}, {line * 1.5f, 2}, {line * 2, 2}, {line * 9, 3}};
    for (const auto& c : cases) {
        TextLabel* label = show("铜\n铜\n铜", {.box = {0, c.height}});
        label->setPosition({0, 100});
        frame();
        EXPECT_EQ(recorder->quads.size(), c.letters) << c.height;
        label->removeFromParent();
    }
}

TEST_F(LabelTest, AlignmentPutsTheTextIntoItsBox) {
    TextLabel* label = show("铜", {.box = {200, 100}});
    Rect topLeft = seen();
    Size size = measured("铜");
    float right = 200 - size.width, down = size.height - 100;
    label->setStyle({.box = {200, 100}, .horizontal = Horizontal::right, .vertical = Vertical::bottom});
    frame();
    EXPECT_EQ(seen().origin(), topLeft.origin() + Point(right, down));
    label->setStyle({.box = {200, 100}, .horizontal = Horizontal::centre, .vertical = Vertical::centre});
    frame();
    EXPECT_EQ(seen().origin(), topLeft.origin() + Point(right, down) * 0.5f);
}

// White letters take the label's colour; the ink at their edge stays dark.
TEST_F(LabelTest, AnOutlineIsADarkEdgeAroundTheColour) {
    show("铜")->setColor({255, 0, 0});
    const Image& plain = recorder->written.at(0);
    show("铜", {.outline = true});
    const Image& outlined = recorder->written.at(1);
    EXPECT_EQ(outlined.getWidth(), plain.getWidth() + 2 * 2);  // as wide on both sides
    EXPECT_EQ(recorder->quads.at(0).corners[0].colour, Rgba(255, 0, 0, 255));

    auto count = [](const Image& image, bool light) {
        int dots = 0;
        for (int i = 0; i < image.getWidth() * image.getHeight(); ++i) {
            const uint8_t* pixel = image.getPixels() + i * 4;
            dots += pixel[3] > 200 && (light ? pixel[0] > 200 : pixel[0] < 60);
        }
        return dots;
    };
    EXPECT_GT(count(plain, true), 40);
    EXPECT_EQ(count(plain, false), 0);
    EXPECT_NEAR(count(outlined, true), count(plain, true), 5);
    EXPECT_GT(count(outlined, false), 40);
}

TEST_F(LabelTest, ManyLabelsShareOneDrawCallAndKnownLettersCostNoTexture) {
    std::vector<TextLabel*> labels;
    for (int i = 0; i < 200; ++i) {
        labels.push_back(show("铜币 0123456789"));
    }
    EXPECT_EQ(renderer().getDrawCalls(), 1);
    size_t written = recorder->written.size();
    for (int i = 0; i < 20; ++i) {
        labels[size_t(i)]->setString(("币铜 " + std::to_string(i)).c_str());
    }
    frame();
    EXPECT_EQ(renderer().getDrawCalls(), 1);
    EXPECT_EQ(recorder->written.size(), written);
}

// Half a pixel off, every letter would blur.
TEST_F(LabelTest, LettersLieOnWholePixels) {
    view().open(1600, 900, View::Mode::nothing);
    TextLabel* label = show("铜币 no 不足", {.size = 21});
    label->setAnchorPoint({0.5f, 0.5f});
    label->setPosition({100.3f, 50.5f});
    frame();
    ASSERT_FALSE(recorder->quads.empty());
    for (const auto& quad : recorder->quads) {
        Rect box = quad.bounds();
        for (float edge : {box.x, box.y, box.right(), box.top()}) {
            EXPECT_NEAR(edge, std::round(edge), 0.01f);
        }
    }
}

// So many different letters.
XString differentLetters(int count) {
    XString all;
    for (int letter = 0x4E00; letter < 0x4E00 + count; ++letter) {
        const char utf8[] = {char(0xE0 | letter >> 12), char(0x80 | (letter >> 6 & 0x3F)),
                             char(0x80 | (letter & 0x3F)), 0};
        all += utf8;
    }
    return all;
}

// When the shared texture is full, it starts anew, also in the middle of a frame.
TEST_F(LabelTest, EveryLetterIsFoundAgainAfterTheTextureWasFull) {
    director().setFrameInterval(0.1);
    TextLabel* first = show("铜币");
    const Held<Texture> before = letterSheet().getTexture();
    TextLabel* many = show(differentLetters(400), {.size = 60, .box = {1280, 0}});
    many->removeFromParent();
    recorder->written.clear();
    frame();
    EXPECT_EQ(recorder->written.size(), 0u);  // what stands on the screen is not drawn again
    ASSERT_EQ(recorder->quads.size(), 2u);
    EXPECT_EQ(recorder->quads[0].texture, before);
    first->setString("币铜");
    frame();
    EXPECT_EQ(recorder->written.size(), 2u);  // none of the old pictures is taken for one of the new
    ASSERT_EQ(recorder->quads.size(), 2u);
    EXPECT_NE(before, letterSheet().getTexture());
    EXPECT_EQ(recorder->quads[0].texture, letterSheet().getTexture());
}

TEST_F(LabelTest, ManyNewLettersAreSpreadOverSomeFrames) {
    constexpr int kLetters = 100;
    show(differentLetters(kLetters), {.box = {1280, 0}});
    for (int i = 0; i < 2; ++i) {
        EXPECT_GT(recorder->quads.size(), size_t(i * kLetters / 3));
        EXPECT_LT(recorder->quads.size(), size_t((i + 1) * kLetters / 2));
        frame();
    }
    EXPECT_EQ(recorder->quads.size(), size_t(kLetters));
    EXPECT_EQ(recorder->written.size(), size_t(kLetters));
}

TEST_F(LabelTest, TextsAreDrawnAnewAfterTheContextWasLost) {
    show("铜币");
    size_t written = recorder->written.size();
    Texture::reloadAll();
    frame();
    EXPECT_EQ(recorder->written.size(), 2 * written);
    EXPECT_EQ(recorder->quads.size(), 2u);
}

TEST_F(LabelTest, AMissingFontFallsBackToTheDefaultOne) {
    int width = 0, height = 0;
    EXPECT_TRUE(measureText("铜币", "no such.ttf", 20, 0, width, height));
    EXPECT_EQ(Size(float(width), float(height)), measured("铜币"));
    EXPECT_EQ(show("铜币", {.font = "no such.ttf"})->getContentSize(), measured("铜币"));
}

TEST_F(LabelTest, AFontMayComeInAPack) {
    const fs::path pack = testing::TempDir() + "fonts." + std::to_string(getpid()) + ".zip";
    writePack(pack, {{"font/packed.ttf", read("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf")}});
    files().AddPak2_FileName_Zip(1, pack.c_str());
    files()._InitPak2_FileSys();
    EXPECT_NE(fonts().get("font/packed.ttf", 20), fonts().get("default.ttf", 20));
    EXPECT_EQ(show("铜币", {.font = "font/packed.ttf"})->getContentSize(), measured("铜币"));
    EXPECT_EQ(recorder->quads.size(), 2u);
    files().ClosePak2FileSys();
    fs::remove(pack);
}

TEST_F(LabelTest, LabelsKeepTheirFontsWhenCachedDataIsPurged) {
    TextLabel* label = show("铜币");
    director().purgeCachedData();
    label->setString("不足");
    frame();
    EXPECT_EQ(recorder->quads.size(), 2u);
}

TEST_F(LabelTest, AHeadKeepsItsWordsWhole) {
    const float width = measured("Meet me at the").width;
    const TextHead head = fitText("Meet me at the bridge", "default.ttf", 20, width + 15);
    EXPECT_EQ(head.head, "Meet me at the");
    EXPECT_EQ(head.rest, "bridge");
}

TEST_F(LabelTest, HeadsOfATextJoinToTheTextAgain) {
    const XString text = "欢迎 to the town, 少侠\U00020000!";
    XString withoutBlanks = text;
    withoutBlanks.Replace(" ", "");
    for (float width : {1.0f, 19.0f, 20.0f, 77.7f, 1000.0f}) {
        XString joined, rest = text;
        for (int i = 0; i < 100 && !rest.IsEmpty(); ++i) {
            TextHead head = fitText(rest, "default.ttf", 20, width);
            EXPECT_EQ(head.size, measured(head.head));
            EXPECT_TRUE(head.size.width <= width || countLetters(head.head.view()) == 1) << head.head;
            joined += head.head;
            rest = head.rest;
        }
        joined.Replace(" ", "");
        EXPECT_EQ(joined, withoutBlanks) << width;
    }
}

TEST_F(LabelTest, ALineFeedEndsAHeadAndIsUsedUp) {
    struct {
        const char *text, *head, *rest;
    } cases[] = {{"铜\n币", "铜", "币"},
                 {"铜\r\n币", "铜", "币"},
                 {"\n币", "", "币"},
                 {"币\n", "币", ""},
                 {"", "", ""}};
    for (const auto& c : cases) {
        TextHead head = fitText(c.text, "default.ttf", 20, 500);
        EXPECT_EQ(head.head, c.head);
        EXPECT_EQ(head.rest, c.rest);
        EXPECT_EQ(head.size, measured(c.head));
    }
}

// ---- letters that are pictures

struct GlyphLabelTest : LabelTest {
    GlyphLabelTest() {
        std::filesystem::create_directories(folder);
        Image(64, 16).savePng((folder + "digits.png").c_str());
        std::ofstream(folder + "digits.txt") << "picture digits.png\nheight 16\n"
                                                "glyph 49 0 0 8 16 9\nglyph 50 8 0 10 16 12\n";
    }
    ~GlyphLabelTest() override { std::filesystem::remove_all(folder); }

    std::string folder = testing::TempDir() + "glyphs" + std::to_string(getpid()) + "/";
    XString font = (folder + "digits.txt").c_str();
};

TEST_F(GlyphLabelTest, LettersArePartsOfThePicture) {
    GlyphLabel* label = GlyphLabel::create("1x2", font);
    ASSERT_TRUE(label);
    EXPECT_EQ(label->getContentSize(), Size(9 + 12, 16));  // without a glyph for x
    label->setAnchorPoint({0, 0});
    scene->addChild(label);
    frame();
    ASSERT_EQ(recorder->quads.size(), 2u);
    EXPECT_EQ(recorder->quads[1].bounds(), Rect(9, 0, 10, 16));
    EXPECT_EQ(recorder->quads[1].corners[3].texture, Point(8 / 64.0f, 0));

    label->setString("22");
    EXPECT_EQ(label->getContentSize(), Size(24, 16));
    EXPECT_EQ(GlyphLabel::create("12", font, 10)->getContentSize(), Size(10, 32));
}

// Written by hand, with a remark and a slip: only the entry with the slip is lost.
TEST_F(GlyphLabelTest, OneBadEntrySpoilsNoOther) {
    std::ofstream(folder + "bad.txt") << "# glyph by glyph\r\npicture digits.png\r\nheight 16\r\n"
                                         "glyph 49 0 0 8 16\r\nglyph 50 8 0 10 16 12\r\n";
    GlyphLabel* label = GlyphLabel::create("12", (folder + "bad.txt").c_str());
    ASSERT_TRUE(label);
    EXPECT_EQ(label->getContentSize(), Size(12, 16));
}

TEST_F(GlyphLabelTest, AMissingFontGivesNoLabel) {
    EXPECT_FALSE(GlyphLabel::create("1", "no such.txt"));
}

}  // namespace
