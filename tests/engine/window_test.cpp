// What the events of a window mean to the game, and the picture that is drawn in memory.
#include "engine/window.h"

#include <SDL.h>

#include "engine/application.h"
#include "engine/image.h"
#include "tests/engine/engine_test.h"

using namespace engine;

namespace {

// Stands in for both the application and the receiver of touches, and writes each call as a word
// with a space after it into one text. The tests push SDL events into the queue, next() lets the
// view handle them and runs a frame, and the text then shows what was heard and in which order.
struct Diary : Application, qmNativeTouchDispatcher {
    bool onLaunch() override { return true; }
    void onEnterBackground() override { text += "background "; }
    void onEnterForeground() override { text += "foreground "; }
    void OnStickKeyChange(int state, int keyCode) override {
        text += "pad" + std::to_string(keyCode) + (state ? "+ " : "- ");
    }
    // Only the first finger of a call is written, its place cut to whole pixels. A count of zero
    // leaves just the word.
    void finger(const char* what, int count, int* ids, float* xs, float* ys) {
        text += what;
        if (count > 0)
            text +=
                std::to_string(ids[0]) + "@" + std::to_string(int(xs[0])) + "," + std::to_string(int(ys[0]));
        text += " ";
    }
    void handleTouchesBegin(int n, int* ids, float* xs, float* ys) override {
        finger("down", n, ids, xs, ys);
    }
    void handleTouchesMove(int n, int* ids, float* xs, float* ys) override { finger("move", n, ids, xs, ys); }
    void handleTouchesEnd(int n, int* ids, float* xs, float* ys) override { finger("up", n, ids, xs, ys); }
    void handleTouchesCancel(int n, int* ids, float* xs, float* ys) override {
        finger("lost", n, ids, xs, ys);
    }
    void handleKeypad(int type) override { text += type == kKeypadBack ? "back " : "menu "; }

    std::string text;
};

struct Field : Node, TextInputDelegate {
    bool takesText() const override { return true; }
    // The bar marks the end of a call, so the text tells one call with two characters from two
    // calls.
    void insertText(const XString& typed) override {
        text += typed.c_str();
        text += "|";
    }
    void deleteBackward() override { text += "<"; }

    std::string text;
};

class WindowTest : public EngineTest {
protected:
    WindowTest() {
        // ASSERT can't be used in a constructor, as it returns a value-less result from the
        // function; hence the plain failure.
        if (!view().open(1600, 900, View::Mode::memory)) ADD_FAILURE() << "no OpenGL in memory";
        diary = new Diary;
        // Given up only after the assignment, when diary has its own hold on the object.
        diary->release();
        input().setDispatcher(diary);
        frame();
    }

    static void mouse(uint32_t type, int x, int y, uint8_t button = SDL_BUTTON_LEFT) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
            // Motion events carry a mask of the held buttons, not a number: SDL_BUTTON turns the
            // right button, 3, into 4. Zero stands for a mouse that moves with nothing pressed.
            event.motion.state = button ? SDL_BUTTON(button) : 0;
        } else {
            event.button.button = button;
            event.button.x = x;
            event.button.y = y;
        }
        SDL_PushEvent(&event);
    }
    // SDL gives places on a touch screen as fractions of the window, so (0.5, 1) in 1600 x 900 is
    // the pixel (800, 900).
    static void finger(uint32_t type, int64_t id, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
    }
    // Without a place the symbol alone decides what the key means.
    static void keyEvent(uint32_t type, int symbol, bool repeated = false,
                         SDL_Scancode place = SDL_SCANCODE_UNKNOWN) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.scancode = place;
        event.key.keysym.sym = symbol;
        event.key.repeat = repeated;
        SDL_PushEvent(&event);
    }
    static void key(int symbol, bool repeated = false) {
        keyEvent(SDL_KEYDOWN, symbol, repeated);
        // A repeat comes while the key is still held, so no release follows it.
        if (!repeated) keyEvent(SDL_KEYUP, symbol);
    }
    static void textPiece(const char* text) {
        SDL_Event event{};
        event.type = SDL_TEXTINPUT;
        // The event has a fixed buffer; longer text is cut to fit and still ends in a zero.
        SDL_strlcpy(event.text.text, text, sizeof event.text.text);
        SDL_PushEvent(&event);
    }
    static void windowEvent(uint8_t what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        SDL_PushEvent(&event);
    }
    // Taking the text also empties it, so each call returns only what was heard since the one
    // before. Events pushed together are handled in the same frame.
    std::string next() {
        view().pollEvents();
        frame();
        return std::exchange(diary->text, "");
    }

    Held<Diary> diary;
};

TEST_F(WindowTest, MouseAndScreenAreFingers) {
    mouse(SDL_MOUSEMOTION, 5, 5, 0);
    mouse(SDL_MOUSEBUTTONDOWN, 5, 5, SDL_BUTTON_RIGHT);
    EXPECT_EQ(next(), "");
    mouse(SDL_MOUSEBUTTONDOWN, 100, 50);
    // SDL's number 3 isn't passed on. The mouse is already finger 0, so this one becomes 1, and it
    // keeps that number after the mouse has let go.
    finger(SDL_FINGERDOWN, 3, 0.5f, 1);
    mouse(SDL_MOUSEMOTION, 110, 50);
    EXPECT_EQ(next(), "down0@100,50 down1@800,900 move0@110,50 ");
    mouse(SDL_MOUSEBUTTONUP, 120, 50);
    EXPECT_EQ(next(), "up0@120,50 ");
    finger(SDL_FINGERUP, 3, 0, 0);
    EXPECT_EQ(next(), "up1@0,0 ");
}

TEST_F(WindowTest, KeysGoToTheGameOrToTheTextField) {
    key(SDLK_ESCAPE);
    key(SDLK_ESCAPE, true);
    key(SDLK_F1);
    key(SDLK_LEFT);
    key(SDLK_y);
    // The repeated Escape adds no second "back". Left and Y went down and up before this frame,
    // yet only their presses are heard; a release in the same frame waits for the next.
    EXPECT_EQ(next(), "back menu pad21+ pad100+ ");
    key(SDLK_RETURN);
    // Return takes the place of Y, so 108 is heard and the release of 100 never is. The arrow is
    // kept apart from these keys and still gets its release.
    EXPECT_EQ(next(), "pad21- pad108+ ");
    EXPECT_EQ(next(), "pad108- ");

    Field* field = make<Field>();
    scene->addChild(field);
    ASSERT_TRUE(field->attach());
    EXPECT_EQ(next(), "");
    EXPECT_TRUE(SDL_IsTextInputActive());
    // While the field is attached, this key means nothing to the game. Only the text events bring
    // characters.
    key(SDLK_y);
    textPiece("\xe4\xbd\xa0");
    textPiece("\xe5\xa5\xbd");
    key(SDLK_BACKSPACE);
    key(SDLK_BACKSPACE, true);
    EXPECT_EQ(next(), "");
    // Both text events of the frame end up before a single bar. The repeated Backspace deletes
    // too, unlike the repeated Escape above.
    EXPECT_EQ(field->text, "\xe4\xbd\xa0\xe5\xa5\xbd|<<") << "a composed text arrives whole";
    key(SDLK_RETURN);
    EXPECT_EQ(next(), "");
    EXPECT_FALSE(field->isAttached());
    ASSERT_TRUE(field->attach());
    key(SDLK_ESCAPE);
    EXPECT_EQ(next(), "") << "it only closes the keyboard";
    EXPECT_FALSE(field->isAttached());
}

// The symbol comes first, and the place on the keyboard counts only if the symbol isn't Latin.
// French A on the place of Q is therefore A, and French Q on the place of A is nothing. The
// Turkish letter is Latin, so its place B doesn't help. An arrow stays an arrow wherever it lies.
TEST_F(WindowTest, WithoutLatinLettersAKeysPlaceTells) {
    const struct {
        const char* keyboard;
        int symbol;
        SDL_Scancode place;
        const char* heard;
    } cases[] = {
        {"Russian", 0x438, SDL_SCANCODE_B, "pad97+ pad97- "},
        {"Greek", 0x3B1, SDL_SCANCODE_A, "pad96+ pad96- "},
        {"French", SDLK_a, SDL_SCANCODE_Q, "pad96+ pad96- "},
        {"French", SDLK_q, SDL_SCANCODE_A, ""},
        {"Turkish", 0xE7, SDL_SCANCODE_B, ""},
        {"with arrows among the letters", SDLK_LEFT, SDL_SCANCODE_H, "pad21+ pad21- "},
    };
    for (const auto& [keyboard, symbol, place, heard] : cases) {
        keyEvent(SDL_KEYDOWN, symbol, false, place);
        // Press and release go into separate frames, so that both are heard in full.
        std::string all = next();
        keyEvent(SDL_KEYUP, symbol, false, place);
        EXPECT_EQ(all + next(), heard) << keyboard;
    }
}

// What each frame brings, in changes of the keys, and what the game hears in it.
TEST_F(WindowTest, AHeldKeyCountsInEveryFrame) {
    struct Change {
        int symbol;
        bool down;
    };
    constexpr Change kLeft{SDLK_LEFT, true}, kLeftUp{SDLK_LEFT, false}, kRight{SDLK_RIGHT, true},
        kRightUp{SDLK_RIGHT, false}, kB{SDLK_b, true}, kBUp{SDLK_b, false}, kA{SDLK_a, true},
        kAUp{SDLK_a, false};
    // Arrows and the other keys are followed separately, and in each group the latest press wins.
    // In "a quick turn" Right goes down as Left comes up: only 22+ is heard, and 21- is dropped.
    // In "a skill between blows" B is still held when A has been tapped, so 97+ comes back in the
    // next frame.
    const struct {
        const char* what;
        // One entry per frame: the changes pushed before it and the text expected after it. An
        // empty list is a frame without events.
        std::vector<std::pair<std::vector<Change>, const char*>> frames;
    } cases[] = {
        {"held", {{{kLeft}, "pad21+ "}, {{}, "pad21+ "}, {{kLeftUp}, "pad21- "}, {{}, ""}}},
        {"a tap of another arrow",
         {{{kLeft}, "pad21+ "}, {{kRight}, "pad22+ "}, {{kRightUp}, "pad21+ "}, {{kLeftUp}, "pad21- "}}},
        {"a quick turn", {{{kLeft}, "pad21+ "}, {{kRight, kLeftUp}, "pad22+ "}, {{kRightUp}, "pad22- "}}},
        {"a blow on the way",
         {{{kLeft}, "pad21+ "},
          {{kB}, "pad21+ pad97+ "},
          {{kBUp}, "pad21+ pad97- "},
          {{kLeftUp}, "pad21- "}}},
        {"a skill between blows",
         {{{kB}, "pad97+ "},
          {{kA, kAUp}, "pad96+ "},
          {{}, "pad97+ "},
          {{kA, kBUp}, "pad96+ "},
          {{kAUp}, "pad96- "}}},
        {"a tap within a frame", {{{kB, kBUp}, "pad97+ "}, {{}, "pad97- "}, {{}, ""}}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        for (const auto& [changes, heard] : c.frames) {
            for (const auto& [symbol, down] : changes)
                keyEvent(down ? SDL_KEYDOWN : SDL_KEYUP, symbol);
            EXPECT_EQ(next(), heard);
        }
    }
}

TEST_F(WindowTest, ThePictureFollowsTheWindowsSize) {
    Layer* box = Layer::create(Rgba(255, 0, 0, 255));
    box->setContentSize(kDesignSize);
    scene->addChild(box);
    // A picture of 16 to 9 in 800 x 600 is 450 pixels high, which leaves bars of 75. Rows 75 to
    // 524 are red, and the rows on either side of them are not.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 800, 600);
    finger(SDL_FINGERDOWN, 3, 0.5f, 1);
    EXPECT_EQ(next(), "down0@400,600 ");
    std::unique_ptr<Image> picture = view().takePicture();
    ASSERT_EQ(picture->getWidth(), 800);
    ASSERT_EQ(picture->getHeight(), 600);
    // Four bytes per pixel, red first, row after row. The factor 800 is the width checked above.
    auto red = [&](int x, int y) { return picture->getPixels()[(y * 800 + x) * 4]; };
    EXPECT_EQ(red(799, 74), 0);
    EXPECT_EQ(red(0, 75), 255);
    EXPECT_EQ(red(799, 524), 255);
    EXPECT_EQ(red(0, 525), 0);
}

TEST_F(WindowTest, AMinimisedWindowOnlyStopsDrawing) {
    mouse(SDL_MOUSEBUTTONDOWN, 100, 50);
    // Only clears the diary of the press, which would otherwise stand before "background".
    next();
    windowEvent(SDL_WINDOWEVENT_MINIMIZED);
    // A finger that is down when the window goes away is cancelled at its last place, since its
    // release may never arrive.
    EXPECT_EQ(next(), "background lost0@100,50 ");
    EXPECT_FALSE(director().frame(0.1));
    windowEvent(SDL_WINDOWEVENT_RESTORED);
    // The second event changes nothing, so "foreground" is heard once.
    windowEvent(SDL_WINDOWEVENT_RESTORED);
    EXPECT_EQ(next(), "foreground ");
    EXPECT_TRUE(director().frame(0.1));

    EXPECT_FALSE(director().isEndRequested());
    SDL_Event quit{.type = SDL_QUIT};
    SDL_PushEvent(&quit);
    next();
    EXPECT_TRUE(director().isEndRequested());
}

TEST_F(WindowTest, APictureShowsTheSceneAsItIsNow) {
    Layer* box = Layer::create(Rgba(255, 0, 0, 255));
    // Half the design's width, which is 800 of the 1600 pixels: column 799 is the last red one.
    box->setContentSize({640, 720});
    scene->addChild(box);
    std::unique_ptr<Image> picture = view().takePicture();
    ASSERT_TRUE(picture);
    ASSERT_EQ(picture->getWidth(), 1600);
    ASSERT_EQ(picture->getHeight(), 900);
    auto red = [&](int x, int y) { return picture->getPixels()[(y * 1600 + x) * 4]; };
    EXPECT_EQ(red(799, 0), 255);
    EXPECT_EQ(red(800, 0), 0);
    // No frame runs between this move and the picture, so takePicture() has to draw the scene
    // itself instead of handing out the last frame.
    box->setPosition({640, 0});
    picture = view().takePicture();
    EXPECT_EQ(red(799, 899), 0);
    EXPECT_EQ(red(800, 899), 255);
}

}  // namespace
