// Draws batches with OpenGL ES 2.0, into whatever context is current: the window's or one in memory.
#pragma once

#include <utility>

#include "engine/renderer.h"
#include "engine/texture_pages.h"

namespace engine {

class GlBackend : public RenderBackend {
public:
    GlBackend();
    ~GlBackend() override;

    // Counts draw calls without drawing; gives what was set before. A software driver needs far longer to
    // draw a frame than the game to make it.
    bool onlyCount(bool on) { return std::exchange(onlyCounts_, on); }

    void beginFrame(Size framePixels) override;
    int draw(const BatchList& list) override;
    uint32_t createTexture(const Image& image) override;
    void updateTexture(uint32_t name, int x, int y, const Image& part) override;
    void deleteTexture(uint32_t name) override;
    void contextLost() override;
    // What has been drawn since the last change of buffers.
    std::unique_ptr<Image> readPixels() const;
    size_t getMostTextureBytes() const { return mostBytes_; }  // that were there at once

private:
    static constexpr int kShaders = 3;

    // Where a picture lies: on a shared page, or alone.
    struct Picture {
        uint32_t texture = 0;
        TexturePages::Place place;
        Point origin, scale{1, 1};  // lead from the picture's 0..1 to the texture's
        size_t bytes = 0;           // of its own texture
    };
    struct Call {
        uint32_t texture;
        const Batch* look;
        int quads;
    };

    Picture placeOnPage(const Image& image);
    void openPage();
    void freeMemory();
    uint32_t makeTexture(int width, int height, const uint8_t* pixels);
    void write(uint32_t texture, int x, int y, const Image& part);
    void gatherCalls(const BatchList& list);
    Picture findPicture(const Texture* texture) const;

    void setFrame(Size pixels);
    void bindTexture(uint32_t texture);
    void useShader(Shader shader);
    void setBlend(Blend blend);
    void setClip(const Rect& clip);

    uint32_t programs_[kShaders] = {}, vertexBuffer_ = 0, indexBuffer_ = 0;
    std::vector<Picture> pictures_;  // by name; the first is what can't be shown
    std::vector<uint32_t> freeNames_;
    TexturePages places_;
    std::vector<uint32_t> pages_;
    std::vector<Call> calls_;
    size_t bytes_ = 0, mostBytes_ = 0;

    bool onlyCounts_ = false;

    // What the context is set to, so that only changes reach it. Unknown at the start of a frame.
    uint32_t texture_ = 0;
    int shader_ = -1, blend_ = -1;
    Rect clip_;
    Size frame_;  // the programs keep it
};

}  // namespace engine
