// A decoded picture, and treatments that change it before it becomes a texture.
#pragma once

#include <memory>
#include <vector>

#include "engine/object.h"
#include "engine/values.h"
#include "foundation/xstring.h"

namespace engine {

// 4 bytes R, G, B, A a pixel, straight alpha, rows from the top.
class Image {
public:
    Image(int width, int height, bool hasAlpha = true);
    // By content: png, jpg, tga; null for anything else or broken. Any thread.
    static std::unique_ptr<Image> decode(const void* data, size_t length);

    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    bool hasAlpha() const { return hasAlpha_; }
    uint8_t* getPixels() { return pixels_.data(); }
    const uint8_t* getPixels() const { return pixels_.data(); }
    bool savePng(const XString& path) const;

private:
    int width_, height_;
    bool hasAlpha_;
    std::vector<uint8_t> pixels_;
};

// Changes a decoded picture before its texture is made, maybe on the loader thread. The texture keeps it for
// reloading.
class Pretreatment : public Object {
public:
    virtual void DoPretreatment(Image& image) = 0;
    virtual void GetHashString(XString& out) const = 0;
    virtual bool isEqual(const Pretreatment* other) const = 0;
};

}  // namespace engine
