// A decoded picture, and treatments that change it before it becomes a texture.
#pragma once

#include <memory>
#include <vector>

#include "engine/object.h"
#include "engine/values.h"
#include "foundation/xstring.h"

namespace engine {

class Pretreatment;

// 4 bytes R, G, B, A a pixel, straight alpha, rows from the top.
class Image {
public:
    Image(int width, int height, bool hasAlpha = true);  // transparent black
    // For whoever writes every pixel.
    static std::unique_ptr<Image> unfilled(int width, int height, bool hasAlpha);
    // By content: png, jpg, tga; null for anything else or broken. Any thread.
    static std::unique_ptr<Image> decode(const void* data, size_t length);
    // A content file, treated; null and one log line when there is no such picture. Any thread.
    static std::unique_ptr<Image> read(const XString& file, Pretreatment* treatment = nullptr);

    int getWidth() const { return width_; }
    int getHeight() const { return height_; }
    bool hasAlpha() const { return hasAlpha_; }
    uint8_t* getPixels() { return pixels_.get(); }
    const uint8_t* getPixels() const { return pixels_.get(); }
    bool savePng(const XString& path) const;

private:
    Image(int width, int height, bool hasAlpha, std::unique_ptr<uint8_t[]> pixels);

    int width_, height_;
    bool hasAlpha_;
    std::unique_ptr<uint8_t[]> pixels_;
};

// Where a picture can be touched: one bit a pixel, set for alpha above 25.
class PixelMask {
public:
    explicit PixelMask(const Image& image);

    void write(int x, int y, const Image& part);  // which must fit
    // From the top left. False outside, true where the picture has no alpha.
    bool isSet(int x, int y) const {
        if (x < 0 || y < 0 || x >= width_ || y >= height_) return false;
        return rows_.empty() || (rows_[size_t(y) * stride() + size_t(x) / 8] >> (x % 8) & 1);
    }

private:
    size_t stride() const { return (size_t(width_) + 7) / 8; }

    int width_, height_;
    std::vector<uint8_t> rows_;  // none without alpha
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
