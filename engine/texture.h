// A picture that the renderer can draw.
#pragma once

#include <functional>

#include "engine/image.h"

namespace engine {

class Texture : public Object {
public:
    // The picture is not kept. After the context was lost, a texture of the cache reloads its file by itself;
    // any other is made again empty, and `redraw` may fill it.
    static Texture* create(const Image& image, std::function<void()> redraw = {});
    ~Texture() override;
    // Replaces a part of the picture, which must fit; x and y count from the top left.
    void write(int x, int y, const Image& part);

    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    // From the top left. False outside, true where the picture has no alpha.
    bool isSolidAt(int x, int y) const { return solid_.isSet(x, y); }
    uint32_t getName() const { return name_; }        // the renderer's
    const XString& getFile() const { return file_; }  // empty when it was made in memory

    // After the context was lost: makes every texture that exists again.
    static void reloadAll();

private:
    friend class TextureCache;

    Texture(const Image& image, PixelMask solid);
    void reload();

    int width_, height_;
    PixelMask solid_;
    uint32_t name_ = 0;

    // Where it comes from.
    XString file_;
    Held<Pretreatment> treatment_;
    std::function<void()> redraw_;
};

}  // namespace engine
