// The real drawing, in memory: which pixel gets which colour?
#include "engine/gl_backend.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/texture.h"

using namespace engine;

namespace {

constexpr int kSide = 64;  // pixels, one of them a point
const Rect kAll{0, 0, kSide, kSide}, kWhole{0, 0, 1, 1};

// A context without display. It stays to the end: unloading the driver would leave its memory behind.
void openContext() {
    static SDL_Window* window = nullptr;
    static void* context = nullptr;
    if (!window) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        window = SDL_CreateWindow("", 0, 0, kSide, kSide, SDL_WINDOW_OPENGL);
        context = SDL_GL_CreateContext(window);
    }
    ASSERT_EQ(SDL_GL_MakeCurrent(window, context), 0) << SDL_GetError();
}

Image plain(int width, int height, Rgba colour) {
    Image image(width, height);
    for (int i = 0; i < width * height; ++i) {
        std::copy_n(&colour.r, 4, image.getPixels() + i * 4);
    }
    return image;
}

struct GlBackendTest : testing::Test {
    GlBackendTest() {
        openContext();
        auto backend = std::make_unique<GlBackend>();
        gl = backend.get();
        renderer().setBackend(std::move(backend));
        renderer().beginFrame(kAll.size(), {}, kAll);
    }
    ~GlBackendTest() override {
        emptyAutoreleasePool();
        renderer().setBackend(nullptr);
    }

    // From the bottom left, like everything that is drawn.
    Rgb pixel(int x, int y) {
        if (!picture) {
            renderer().endFrame();
            picture = gl->readPixels();
        }
        const uint8_t* p = picture->getPixels() + ((kSide - 1 - y) * kSide + x) * 4;
        EXPECT_EQ(p[3], 255);
        return {p[0], p[1], p[2]};
    }
    void nextFrame() {
        picture = nullptr;
        renderer().beginFrame(kAll.size(), {}, kAll);
    }

    GlBackend* gl;
    std::unique_ptr<Image> picture;
};

void expectNear(Rgb colour, Rgb expected) {
    EXPECT_NEAR(colour.r, expected.r, 1);
    EXPECT_NEAR(colour.g, expected.g, 1);
    EXPECT_NEAR(colour.b, expected.b, 1);
}

TEST_F(GlBackendTest, BlendsStraightAlpha) {
    Texture* picture = Texture::create(plain(8, 8, {0, 200, 100, 128}));
    renderer().fill({0, 0, kSide, 32}, {200, 0, 0, 255});
    renderer().quad(picture, {0, 0, 8, 8}, kWhole, {});
    renderer().quad(picture, {8, 0, 8, 8}, kWhole, {}, Blend::additive);
    renderer().quad(picture, {16, 0, 8, 8}, kWhole, {255, 128, 255, 128});
    expectNear(pixel(4, 4), {100, 100, 50});
    expectNear(pixel(12, 4), {200, 100, 50});
    expectNear(pixel(20, 4), {150, 25, 25});
    expectNear(pixel(4, 31), {200, 0, 0});
    expectNear(pixel(4, 32), {0, 0, 0});
}

TEST_F(GlBackendTest, ShadersChangeTheColour) {
    Texture* picture = Texture::create(plain(8, 8, {255, 100, 50, 255}));
    renderer().quad(picture, {0, 0, 8, 8}, kWhole, {76, 150, 29, 255}, Blend::normal, Shader::grey);
    renderer().quad(picture, {8, 0, 8, 8}, kWhole, {10, 20, 30, 255}, Blend::normal, Shader::silhouette);
    int grey = (255 * 76 + 100 * 150 + 50 * 29) / 255;
    expectNear(pixel(4, 4), {uint8_t(grey), uint8_t(grey), uint8_t(grey)});
    expectNear(pixel(12, 4), {10, 20, 30});
}

TEST_F(GlBackendTest, ClipsCutPixelsOff) {
    renderer().pushClip({10, 20, 5, 6});
    renderer().fill(kAll, {255, 255, 255, 255});
    renderer().popClip();
    for (auto [x, y, white] : {std::tuple(10, 20, true),
                               {14, 25, true},
                               {9, 20, false},
                               {10, 19, false},
                               {15, 25, false},
                               {14, 26, false}}) {
        expectNear(pixel(x, y), white ? Rgb() : Rgb{0, 0, 0});
    }
}

// Small pictures share a page: one draw call for all, and nothing of a neighbour shows at an edge.
TEST_F(GlBackendTest, PicturesStandUprightAndApart) {
    Texture* white = Texture::create(plain(4, 4, {}));
    Image corners = plain(4, 4, {0, 0, 255, 255});
    corners.getPixels()[0] = 255;  // the top left pixel turns violet
    Texture* blue = Texture::create(corners);
    Texture* red = Texture::create(plain(4, 4, {255, 0, 0, 255}));
    renderer().quad(white, {0, 0, 30, 30}, kWhole, {});
    renderer().fill({30, 0, 2, 30}, {0, 255, 0, 255});
    renderer().quad(blue, {32, 0, 32, 32}, kWhole, {});
    renderer().quad(red, {0, 32, 32, 32}, kWhole, {});
    for (int x : {0, 29}) {
        expectNear(pixel(x, 0), {255, 255, 255});
        expectNear(pixel(x, 29), {255, 255, 255});
    }
    expectNear(pixel(31, 10), {0, 255, 0});
    expectNear(pixel(32, 31), {255, 0, 255});
    expectNear(pixel(63, 31), {0, 0, 255});
    expectNear(pixel(32, 0), {0, 0, 255});
    expectNear(pixel(31, 63), {255, 0, 0});
    EXPECT_EQ(renderer().getDrawCalls(), 1);
}

TEST_F(GlBackendTest, WhatIsWrittenBeyondAPictureSpoilsNoOther) {
    Texture* small = Texture::create(plain(8, 8, {}));
    Texture* neighbour = Texture::create(plain(8, 8, {0, 255, 0, 255}));
    Texture* large = Texture::create(plain(700, 10, {}));
    small->write(4, 0, plain(12, 8, {255, 0, 0, 255}));
    large->write(0, 4, plain(8, 8, {255, 0, 0, 255}));
    Texture* next = Texture::create(plain(700, 10, {0, 0, 255, 255}));
    renderer().quad(neighbour, {0, 0, 8, 8}, kWhole, {});
    renderer().quad(next, {8, 0, 8, 8}, kWhole, {});
    expectNear(pixel(4, 4), {0, 255, 0});
    expectNear(pixel(12, 4), {0, 0, 255});
}

TEST_F(GlBackendTest, PicturesComeBackAfterTheContextWasLost) {
    Texture *small = nullptr, *large = nullptr;
    small = Texture::create(plain(8, 8, {}), [&] { small->write(4, 0, plain(4, 8, {255, 0, 0, 255})); });
    large = Texture::create(plain(700, 10, {}), [&] {
        large->write(0, 0, plain(700, 10, {0, 255, 0, 255}));
    });
    auto draw = [&] {
        renderer().fill(kAll, {0, 0, 255, 255});
        renderer().quad(small, {0, 0, 16, 16}, kWhole, {});
        renderer().quad(large, {16, 0, 16, 16}, kWhole, {});
    };
    draw();
    expectNear(pixel(2, 8), {255, 255, 255});
    expectNear(pixel(24, 8), {255, 255, 255});
    reloadGraphics();
    nextFrame();
    draw();
    expectNear(pixel(2, 8), {0, 0, 255});
    expectNear(pixel(12, 8), {255, 0, 0});
    expectNear(pixel(24, 8), {0, 255, 0});
    expectNear(pixel(40, 40), {0, 0, 255});
}

TEST_F(GlBackendTest, ATextureMayGoWhileItIsDrawn) {
    Held<Texture> first = Texture::create(plain(8, 8, {255, 0, 0, 255}));
    emptyAutoreleasePool();
    renderer().quad(first, {0, 0, 8, 8}, kWhole, {});
    first = nullptr;
    Texture* second = Texture::create(plain(8, 8, {0, 255, 0, 255}));  // takes its place
    renderer().quad(second, {8, 0, 8, 8}, kWhole, {});
    expectNear(pixel(4, 4), {255, 0, 0});
    expectNear(pixel(12, 4), {0, 255, 0});
}

}  // namespace
