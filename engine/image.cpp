// Decodes pictures by their content. They come from downloads, too: nothing in them is trusted.
#include "engine/image.h"

#include <SDL_image.h>
#include <png.h>

#include <string_view>

#include "engine/files.h"
#include "foundation/log.h"

namespace engine {

namespace {

using namespace std::literals;

// Turns file bytes into RGBA pixels and derives touch masks from them. Image::decode chooses the
// way by content: PNG goes to libpng, while JPG and TGA must first pass a check of their structure
// and then go through SDL_image. A result with alpha has its invisible edges coloured before
// anyone sees it. Image::read puts file access, a log line and the optional treatment around that;
// PixelMask keeps one bit for each pixel of a picture with alpha and can be updated in part.
constexpr int kMostPixels = 4096;  // a side
// 256 MiB, which also keeps the length within the int that SDL takes.
constexpr size_t kMostBytes = 1 << 28;

// The casts keep bytes above 127 from turning negative: 2C 01 gives 300. The caller sees to it
// that at + 1 is inside the data.
int littleEndian(std::string_view data, size_t at) {
    return uint8_t(data[at]) | uint8_t(data[at + 1]) << 8;
}

int bigEndian(std::string_view data, size_t at) {
    return uint8_t(data[at]) << 8 | uint8_t(data[at + 1]);
}

bool isFittingSize(int width, int height) {
    return width > 0 && width <= kMostPixels && height > 0 && height <= kMostPixels;
}

// The decoder would fill up a cut file with grey, so its end mark must be there.
bool isGoodJpg(std::string_view data) {
    if (!data.starts_with("\xFF\xD8\xFF"sv)) return false;
    // Behind the two bytes of the start mark. Each round needs nine bytes, since the width of a
    // frame ends at at + 8.
    size_t at = 2;
    bool fits = false;
    while (at + 9 <= data.size() && data[at] == '\xFF') {
        uint8_t mark = uint8_t(data[at + 1]);
        // Compressed data follows this mark, so the walk over segments ends here. A frame of
        // fitting size must have come before.
        if (mark == 0xDA) return fits && data.find("\xFF\xD9"sv, at) != data.npos;
        // C4, C8 and CC lie in the range of the frame marks but don't start a frame with a size.
        bool startsFrame = mark >= 0xC0 && mark <= 0xCF && mark != 0xC4 && mark != 0xC8 && mark != 0xCC;
        if (startsFrame) fits = isFittingSize(bigEndian(data, at + 7), bigEndian(data, at + 5));
        // A segment's length counts its own two bytes but not the mark: a length of 16 leads 18
        // bytes on.
        at += mark == 0xFF ? 1 : 2 + size_t(bigEndian(data, at + 2));  // any number of FF may stand before
    }
    return false;
}

// Runs of equal and of different pixels, each behind a byte with its length.
bool holdsPackedPixels(std::string_view data, size_t at, size_t pixels, size_t bytesEach) {
    while (pixels > 0 && at < data.size()) {
        // The low seven bits hold the length less one, the top bit says that the pixels are equal.
        // At 3 bytes a pixel, 83 is a run of 4 that takes 1 + 3 bytes, and 03 is 4 pixels that
        // take 1 + 12.
        size_t run = (uint8_t(data[at]) & 127u) + 1;
        at += 1 + (data[at] & 128 ? 1 : run) * bytesEach;
        // The last run may reach past the picture; without the limit the unsigned count would wrap
        // round.
        pixels -= std::min(run, pixels);
    }
    // The last step can lead past the end, which means that its run was cut off.
    return pixels == 0 && at <= data.size();
}

// These files have no mark of their own: every field of the header must make sense.
bool isGoodTga(std::string_view data) {
    if (data.size() < 18 || data[2] < 1 || data[2] > 11) return false;
    // Bit 8 marks packed data, the low bits tell palette, colour or grey: type 10 is packed
    // colour.
    const bool packed = data[2] & 8;
    const int kind = data[2] & 7, depth = data[16];
    const int width = littleEndian(data, 12), height = littleEndian(data, 14);
    // 256 colours of 24 bits make 6144 bits, so 768 bytes lie before the pixels.
    const int paletteBits = data[1] == 1 ? littleEndian(data, 5) * uint8_t(data[7]) : 0;
    const bool fits = kind == 1   ? data[1] == 1 && depth == 8 && littleEndian(data, 5) <= 256
                      : kind == 2 ? data[1] == 0 && (depth == 16 || depth == 24 || depth == 32)
                      : kind == 3 ? data[1] == 0 && depth == 8
                                  : false;
    if (!fits || !isFittingSize(width, height)) return false;

    // The header's 18 bytes are followed by a text, whose length is in byte 0, and then the
    // palette.
    const size_t start = 18 + uint8_t(data[0]) + size_t(paletteBits) / 8;
    const size_t pixels = size_t(width) * size_t(height), bytesEach = size_t(depth) / 8;
    return packed ? holdsPackedPixels(data, start, pixels, bytesEach)
                  : data.size() >= start + pixels * bytesEach;
}

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// Transparency can come from an alpha channel, from one colour that stands for it, or from the
// palette.
bool showsThrough(SDL_Surface* surface) {
    if (surface->format->Amask || SDL_HasColorKey(surface)) return true;
    const SDL_Palette* palette = surface->format->palette;
    return palette && std::any_of(palette->colors, palette->colors + palette->ncolors,
                                  [](SDL_Color colour) { return colour.a != 255; });
}

// Pictures for print come with what each of four inks leaves of the light: yellow, magenta, cyan, black.
void mixInks(Image& image) {
    uint8_t* end = image.getPixels() + size_t(image.getWidth()) * size_t(image.getHeight()) * 4;
    for (uint8_t* p = image.getPixels(); p != end; p += 4) {
        // What cyan leaves is red and what yellow leaves is blue, so these two change places.
        std::swap(p[0], p[2]);
        for (int c = 0; c < 3; ++c) {
            // Black darkens all three: 200 with 128 left by black gives 100. The fourth byte is
            // needed until the loop is through, and only then becomes alpha.
            p[c] = uint8_t(p[c] * p[3] / 255);
        }
        p[3] = 255;
    }
}

std::unique_ptr<Image> decodeBySdl(std::string_view data, const char* kind) {
    static const int ready = IMG_Init(IMG_INIT_JPG);  // once, whichever thread comes first
    if (!ready) return nullptr;
    // The 1 lets SDL close the stream, on failure too. The stream reads from the caller's memory
    // without copying it.
    Surface decoded(IMG_LoadTyped_RW(SDL_RWFromConstMem(data.data(), int(data.size())), 1, kind));
    if (!decoded || !isFittingSize(decoded->w, decoded->h)) return nullptr;
    // JPG has no alpha, so a fourth channel there can only be the black ink.
    const bool printed = decoded->format->Amask && kind == "JPG"sv;
    const bool hasAlpha = !printed && showsThrough(decoded.get());
    auto image = Image::unfilled(decoded->w, decoded->h, hasAlpha);
    // This surface borrows the image's memory: the blit writes straight into it, and freeing the
    // surface leaves it alone.
    Surface target(SDL_CreateRGBSurfaceWithFormatFrom(image->getPixels(), decoded->w, decoded->h, 32,
                                                      decoded->w * 4, SDL_PIXELFORMAT_RGBA32));
    // Otherwise a source with alpha would be blended with the unfilled memory below instead of
    // being copied.
    SDL_SetSurfaceBlendMode(decoded.get(), SDL_BLENDMODE_NONE);
    bool copied = target && SDL_BlitSurface(decoded.get(), nullptr, target.get(), nullptr) == 0;
    if (printed) mixInks(*image);
    return copied ? std::move(image) : nullptr;
}

std::unique_ptr<Image> decodePng(std::string_view data) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    std::unique_ptr<Image> image;
    // This reads only the header, so a picture that is too large is turned away before memory is
    // taken for its pixels.
    if (png_image_begin_read_from_memory(&png, data.data(), data.size()) && png.width <= kMostPixels &&
        png.height <= kMostPixels) {
        // The format still describes the file here; the next line replaces it with the one wanted.
        image = Image::unfilled(int(png.width), int(png.height), png.format & PNG_FORMAT_FLAG_ALPHA);
        png.format = PNG_FORMAT_RGBA;
        png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // what a deep picture counts as when it doesn't say
        if (!png_image_finish_read(&png, nullptr, image->getPixels(), 0, nullptr)) image = nullptr;
    }
    png_image_free(&png);
    return image;
}

// Gives invisible pixels beside visible ones the colour of those. Most pictures have black there, which would
// show as a dark rim as soon as the picture is scaled or turned.
void extendColours(Image& image) {
    const int width = image.getWidth(), height = image.getHeight();
    const size_t stride = size_t(width) * 4;
    // One more entry at either end stays 0, so the first and last column need no case of their
    // own.
    std::vector<uint8_t> visible(size_t(width) + 2);  // in any of the three rows around
    for (int y = 0; y < height; ++y) {
        uint8_t* row = image.getPixels() + size_t(y) * stride;
        // The top and bottom rows stand in for the neighbour they lack.
        const uint8_t* above = y > 0 ? row - stride : row;
        const uint8_t* below = y < height - 1 ? row + stride : row;
        for (int x = 0; x < width; ++x) {
            visible[size_t(x) + 1] = above[x * 4 + 3] | row[x * 4 + 3] | below[x * 4 + 3];
        }
        for (int x = 0; x < width; ++x) {
            // Past this test at least one of the pixels around is visible, so count can't be 0 in
            // the division below.
            if (row[x * 4 + 3] != 0 ||
                !(visible[size_t(x)] | visible[size_t(x) + 1] | visible[size_t(x) + 2])) {
                continue;
            }
            int sum[3] = {}, count = 0;
            for (const uint8_t* from : {above, static_cast<const uint8_t*>(row), below}) {
                for (int i = std::max(x - 1, 0); i <= std::min(x + 1, width - 1); ++i) {
                    if (from[i * 4 + 3] == 0) continue;
                    ++count;
                    for (int c = 0; c < 3; ++c) {
                        sum[c] += from[i * 4 + c];
                    }
                }
            }
            for (int c = 0; c < 3; ++c) {
                // Alpha stays 0, so a pixel coloured here doesn't count as visible for the next
                // ones. The rim is one pixel wide, whatever the order.
                row[x * 4 + c] = uint8_t(sum[c] / count);
            }
        }
    }
}

}  // namespace

Image::Image(int width, int height, bool hasAlpha, std::unique_ptr<uint8_t[]> pixels)
    : width_(width), height_(height), hasAlpha_(hasAlpha), pixels_(std::move(pixels)) {}

Image::Image(int width, int height, bool hasAlpha)
    : Image(width, height, hasAlpha, std::make_unique<uint8_t[]>(size_t(width) * size_t(height) * 4)) {}

std::unique_ptr<Image> Image::unfilled(int width, int height, bool hasAlpha) {
    // Saves the zeroing that make_unique does; the memory holds anything until it is written.
    auto pixels = std::make_unique_for_overwrite<uint8_t[]>(size_t(width) * size_t(height) * 4);
    return std::unique_ptr<Image>(new Image(width, height, hasAlpha, std::move(pixels)));
}

std::unique_ptr<Image> Image::decode(const void* data, size_t length) {
    const std::string_view bytes(static_cast<const char*>(data), length);
    if (length > kMostBytes) return nullptr;
    // TGA comes last because it is recognised only by a header that makes sense.
    std::unique_ptr<Image> image = bytes.starts_with("\x89PNG"sv) ? decodePng(bytes)
                                   : isGoodJpg(bytes)             ? decodeBySdl(bytes, "JPG")
                                   : isGoodTga(bytes)             ? decodeBySdl(bytes, "TGA")
                                                                  : nullptr;
    if (image && image->hasAlpha()) extendColours(*image);
    return image;
}

std::unique_ptr<Image> Image::read(const XString& file, Pretreatment* treatment) {
    REF<ByteArray> data = files().getFileData(file);
    std::unique_ptr<Image> image = data ? decode(data->data(), data->length()) : nullptr;
    if (!image) logLine("%s: %s", file.c_str(), data ? "no picture that can be shown" : "no such picture");
    if (image && treatment) treatment->DoPretreatment(*image);
    return image;
}

bool Image::savePng(const XString& path) const {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(width_);
    png.height = png_uint_32(height_);
    png.format = PNG_FORMAT_RGBA;
    return png_image_write_to_file(&png, path, 0, getPixels(), 0, nullptr);
}

PixelMask::PixelMask(const Image& image) : width_(image.getWidth()), height_(image.getHeight()) {
    // Without rows every pixel inside counts as set, and write() changes nothing.
    if (!image.hasAlpha()) return;
    rows_.resize(stride() * size_t(height_));
    write(0, 0, image);
}

void PixelMask::write(int left, int top, const Image& part) {
    if (rows_.empty() || part.getWidth() == 0) return;
    const int right = left + part.getWidth();
    for (int y = top; y < top + part.getHeight(); ++y) {
        const uint8_t* alpha = part.getPixels() + size_t(y - top) * size_t(part.getWidth()) * 4 + 3;
        uint8_t* byte = &rows_[size_t(y) * stride() + size_t(left) / 8];
        // A part may begin in the middle of a byte, so the bits beside it are taken over. With
        // left 6 and width 4, bits 6 and 7 of one byte and 0 and 1 of the next change.
        unsigned bits = *byte;
        for (int x = left; x < right; ++x, alpha += 4) {
            unsigned bit = 1u << (x % 8);
            bits = *alpha > 25 ? bits | bit : bits & ~bit;
            if (x % 8 < 7 && x < right - 1) continue;
            *byte++ = uint8_t(bits);
            // Loaded only when pixels follow: behind the last row there may be no further byte.
            if (x < right - 1) bits = *byte;
        }
    }
}

}  // namespace engine
