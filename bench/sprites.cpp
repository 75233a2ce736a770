// 5,000 sprites from 20 pictures, all moving, some turned, some tinted, against SDL's own renderer.
#include <GLES2/gl2.h>
#include <SDL.h>

#include <cstdio>

#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/gl_backend.h"
#include "engine/sprite.h"

using namespace engine;

namespace {

// Moves the same set of sprites in the engine and in SDL's renderer and compares the time of a
// frame, first up to the batches or vertices, then through OpenGL until glFinish() returns. Look
// computes place, angle and tint from the sprite's number and the moment alone, so neither side
// needs data from the other. One SdlSprites serves both comparisons, while each makes its own
// EngineSprites. Every OpenGL call goes to the context that is current, so the order of creating,
// switching and destroying contexts matters here.
constexpr int kSprites = 5000, kPictures = 20, kSide = 48;
constexpr Rgb kTint{255, 160, 90};

// A sprite at a moment, the same for both.
struct Look {
    // Each moment moves a sprite by one pixel in both directions and starts over at the edge.
    // Sprite 40 at moment 10 is at (1490 % 1280, 3650 % 720) = (210, 50), turned by 50 degrees and
    // tinted.
    Look(int sprite, int moment)
        : place{float((sprite * 37 + moment) % 1280), float((sprite * 91 + moment) % 720)},
          degrees(sprite % 4 == 0 ? float((sprite + moment) % 360) : 0),
          tinted(sprite % 5 == 0) {}

    Point place;
    float degrees;
    bool tinted;
};

// A window in memory with a context of its own.
class Canvas {
public:
    Canvas()
        : window_(SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL)),
          context_(SDL_GL_CreateContext(window_)) {}
    ~Canvas() {
        SDL_GL_DeleteContext(context_);
        SDL_DestroyWindow(window_);
    }
    // Needed whenever SDL's renderer has worked in between, since that makes its own context
    // current.
    void use() { SDL_GL_MakeCurrent(window_, context_); }

private:
    SDL_Window* window_;
    SDL_GLContext context_;
};

// Everything goes through OpenGL but no pixel is filled: that is not what is compared here.
void fillNothing() {
    glColorMask(false, false, false, false);
    // With both faces culled, the triangles are dropped after their vertices have been worked on,
    // before any pixel is computed.
    glEnable(GL_CULL_FACE);
    glCullFace(GL_FRONT_AND_BACK);
}

class EngineSprites {
public:
    // Without a backend the stage drops what would be drawn.
    explicit EngineSprites(std::unique_ptr<RenderBackend> backend = nullptr) : stage_(std::move(backend)) {
        std::vector<Held<Texture>> pictures;
        for (int i = 0; i < kPictures; ++i)
            pictures.emplace_back(Texture::create(Image(kSide, kSide)));
        for (int i = 0; i < kSprites; ++i) {
            sprites_.push_back(Sprite::create(pictures[size_t(i % kPictures)]));
            // The tint depends on the number alone, so it is set once and not in each frame.
            if (Look(i, 0).tinted) sprites_.back()->setColor(kTint);
            stage_.scene->addChild(sprites_.back());
        }
    }

    void frame() {
        ++moment_;
        for (int i = 0; i < kSprites; ++i) {
            const Look look(i, moment_);
            sprites_[size_t(i)]->setPosition(look.place);
            if (look.degrees != 0) sprites_[size_t(i)]->setRotation(look.degrees);
        }
        Stage::frame();
    }

private:
    Stage stage_;
    std::vector<Sprite*> sprites_;
    int moment_ = 0;
};

class SdlSprites {
public:
    SdlSprites()
        : window_(SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL)),
          renderer_(SDL_CreateRenderer(window_, -1, 0)) {
        for (SDL_Texture*& picture : pictures_) {
            picture =
                SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, kSide, kSide);
            SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_BLEND);
        }
        // Acts on the renderer's context, which is current since its creation.
        fillNothing();
    }
    ~SdlSprites() {
        // Destroys the textures of the renderer too, so pictures_ needs no loop of its own.
        SDL_DestroyRenderer(renderer_);
        SDL_DestroyWindow(window_);
    }

    // SDL turns a copy into vertices when it is asked for, and hands all of them to OpenGL with the flush.
    // Here the sprites with one picture follow each other: mixed ones would need a draw call each.
    void makeVertices() {
        ++moment_;
        SDL_RenderClear(renderer_);
        for (int i = 0; i < kSprites; ++i)
            draw(pictures_[i / (kSprites / kPictures)], Look(i, moment_));
    }
    void flush() { SDL_RenderFlush(renderer_); }

private:
    void draw(SDL_Texture* picture, const Look& look) {
        // SDL counts y downwards and wants the upper left corner, while a Look has the centre with
        // y upwards: (210, 50) becomes (186, 646).
        const SDL_FRect box{look.place.x - kSide / 2, 720 - look.place.y - kSide / 2, kSide, kSide};
        // The tint belongs to the texture and not to the copy. It is taken back below, or the next
        // sprites with this picture would get it too.
        if (look.tinted) SDL_SetTextureColorMod(picture, kTint.r, kTint.g, kTint.b);
        if (look.degrees != 0) {
            SDL_RenderCopyExF(renderer_, picture, nullptr, &box, look.degrees, nullptr, SDL_FLIP_NONE);
        } else {
            SDL_RenderCopyF(renderer_, picture, nullptr, &box);
        }
        if (look.tinted) SDL_SetTextureColorMod(picture, 255, 255, 255);
    }

    SDL_Window* window_;
    SDL_Renderer* renderer_;
    SDL_Texture* pictures_[kPictures];
    int moment_ = 0;
};

void compareUpToBatches(SdlSprites& sdl) {
    EngineSprites sprites;
    auto [ours, theirs] = compare(
        50, [&] { return timeOf([&] { sprites.frame(); }); },
        [&] {
            double time = timeOf([&] { sdl.makeVertices(); });
            // Empties SDL's queue outside the measured time, so that the next round starts without
            // leftovers.
            sdl.flush();
            return time;
        });
    report("5,000 moving sprites: a frame up to its batches", ours, "SDL's renderer up to its vertices",
           theirs);
}

void compareThroughOpenGl(SdlSprites& sdl) {
    Canvas canvas;
    // The masks are part of a context's state, so the new one needs them as well. It is current
    // since the canvas was made, which has to come before the backend and outlive it.
    fillNothing();
    EngineSprites sprites(std::make_unique<GlBackend>());
    auto [ours, theirs] = compare(
        20,
        [&] {
            canvas.use();
            return timeOf([&] {
                sprites.frame();
                glFinish();
            });
        },
        [&] {
            return timeOf([&] {
                sdl.makeVertices();
                sdl.flush();
                glFinish();
            });
        });
    // The last round may have left SDL's context current. The sprites and their backend are
    // destroyed at the end of this function and need their own.
    canvas.use();
    report("5,000 moving sprites: a frame through OpenGL, without filling", ours, "SDL's renderer", theirs);
}

}  // namespace

void measureSprites() {
    // The last 0 keeps a value that the environment already has.
    setenv("LP_NUM_THREADS", "0", 0);  // a software driver's threads would disturb the measurement
    // SDL reads the video driver in SDL_InitSubSystem() and the other two hints when the renderer
    // is created, so they are set before.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return void(printf("sprites: %s\n", SDL_GetError()));
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    {
        // The block ends the renderer and its window before the video subsystem is shut down.
        SdlSprites sdl;
        compareUpToBatches(sdl);
        compareThroughOpenGl(sdl);
    }
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
