// 5,000 sprites from 20 pictures, all moving, some turned, some tinted, against SDL's own renderer.
#include <SDL.h>

#include <cstdio>

#include "bench/measure.h"
#include "bench/stage.h"
#include "engine/sprite.h"

using namespace engine;

namespace {

constexpr int kSprites = 5000, kPictures = 20, kSide = 48;
constexpr Rgb kTint{255, 160, 90};

// A sprite at a moment, the same for both.
struct Look {
    Look(int sprite, int moment)
        : place{float((sprite * 37 + moment) % 1280), float((sprite * 91 + moment) % 720)},
          degrees(sprite % 4 == 0 ? float((sprite + moment) % 360) : 0),
          tinted(sprite % 5 == 0) {}

    Point place;
    float degrees;
    bool tinted;
};

class EngineSprites {
public:
    EngineSprites() {
        std::vector<Held<Texture>> pictures;
        for (int i = 0; i < kPictures; ++i)
            pictures.emplace_back(Texture::create(Image(kSide, kSide)));
        for (int i = 0; i < kSprites; ++i) {
            sprites_.push_back(Sprite::create(pictures[size_t(i % kPictures)]));
            if (Look(i, 0).tinted) sprites_.back()->setColor(kTint);
            stage_.scene->addChild(sprites_.back());
        }
    }

    double frame() {
        ++moment_;
        return timeOf([this] {
            for (int i = 0; i < kSprites; ++i) {
                Look look(i, moment_);
                sprites_[size_t(i)]->setPosition(look.place);
                if (look.degrees != 0) sprites_[size_t(i)]->setRotation(look.degrees);
            }
            Stage::frame();
        });
    }

private:
    Stage stage_;
    std::vector<Sprite*> sprites_;
    int moment_ = 0;
};

// SDL turns each copy into vertices when it is asked for, and hands all of them to OpenGL with the flush.
// Only the first is counted: it is what the engine does, too, before its batches are dropped.
class SdlSprites {
public:
    SdlSprites() {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return;
        window_ = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
        renderer_ = window_ ? SDL_CreateRenderer(window_, -1, 0) : nullptr;
        if (!renderer_) return;
        for (SDL_Texture*& picture : pictures_) {
            picture =
                SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, kSide, kSide);
            SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_BLEND);
        }
        const SDL_Rect onePixel{0, 0, 1, 1};  // a rasteriser at work beside the measurement would disturb it
        SDL_RenderSetClipRect(renderer_, &onePixel);
    }
    ~SdlSprites() {
        if (renderer_) SDL_DestroyRenderer(renderer_);
        if (window_) SDL_DestroyWindow(window_);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    bool isReady() const { return renderer_; }

    double frame() {
        ++moment_;
        double time = timeOf([this] {
            for (int i = 0; i < kSprites; ++i)
                draw(pictures_[i % kPictures], Look(i, moment_));
        });
        SDL_RenderFlush(renderer_);
        return time;
    }

private:
    void draw(SDL_Texture* picture, const Look& look) {
        const SDL_FRect box{look.place.x - kSide / 2, 720 - look.place.y - kSide / 2, kSide, kSide};
        if (look.tinted) SDL_SetTextureColorMod(picture, kTint.r, kTint.g, kTint.b);
        if (look.degrees != 0) {
            SDL_RenderCopyExF(renderer_, picture, nullptr, &box, look.degrees, nullptr, SDL_FLIP_NONE);
        } else {
            SDL_RenderCopyF(renderer_, picture, nullptr, &box);
        }
        if (look.tinted) SDL_SetTextureColorMod(picture, 255, 255, 255);
    }

    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    SDL_Texture* pictures_[kPictures] = {};
    int moment_ = 0;
};

}  // namespace

void measureSprites() {
    EngineSprites engine;
    SdlSprites sdl;
    if (!sdl.isReady()) return void(printf("sprites: no SDL renderer to compare with: %s\n", SDL_GetError()));
    auto [ours, theirs] = compare(
        300, [&] { return engine.frame(); }, [&] { return sdl.frame(); });
    report("5,000 moving sprites: a frame up to its batches", ours, "SDL's renderer up to its vertices",
           theirs);
}
