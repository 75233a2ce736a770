// Pictures are read by what they hold, and nothing in them is trusted.
#include "engine/image.h"

#include <SDL_image.h>
#include <gtest/gtest.h>
#include <sanitizer/lsan_interface.h>

#include <filesystem>
#include <fstream>
#include <random>

using namespace engine;

namespace {

using Bytes = std::vector<uint8_t>;

std::unique_ptr<Image> decode(const Bytes& bytes) {
    return Image::decode(bytes.data(), bytes.size());
}

// Red on the left, half transparent blue on the right, green in the last row.
Image sample(int width = 8, int height = 6) {
    Image image(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            uint8_t* pixel = image.getPixels() + (y * width + x) * 4;
            pixel[y == height - 1 ? 1 : x < width / 2 ? 0 : 2] = 255;
            pixel[3] = x < width / 2 ? 255 : 128;
        }
    }
    return image;
}

Rgba pixelAt(const Image& image, int x, int y) {
    const uint8_t* p = image.getPixels() + (y * image.getWidth() + x) * 4;
    return {p[0], p[1], p[2], p[3]};
}

Bytes readFile(const std::filesystem::path& path) {
    std::ifstream in(path, std::ios::binary);
    return Bytes(std::istreambuf_iterator<char>(in), {});
}

Bytes png(const Image& image) {
    auto path = std::filesystem::path(testing::TempDir()) / ("image_test" + std::to_string(getpid()));
    EXPECT_TRUE(image.savePng(path.c_str()));
    Bytes bytes = readFile(path);
    std::filesystem::remove(path);
    return bytes;
}

Bytes jpg(const Image& image) {
    auto path = std::filesystem::path(testing::TempDir()) / ("image_test" + std::to_string(getpid()));
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(image.getPixels()),
                                                              image.getWidth(), image.getHeight(), 32,
                                                              image.getWidth() * 4, SDL_PIXELFORMAT_RGBA32);
    EXPECT_EQ(IMG_SaveJPG(surface, path.c_str(), 95), 0);
    SDL_FreeSurface(surface);
    Bytes bytes = readFile(path);
    std::filesystem::remove(path);
    return bytes;
}

// Plain or packed; rows from the bottom, as most tools write them.
Bytes tga(const Image& image, bool packed) {
    auto low = [](int value) { return uint8_t(value & 255); };
    int w = image.getWidth(), h = image.getHeight();
    Bytes bytes{0,
                0,
                uint8_t(packed ? 10 : 2),
                0,
                0,
                0,
                0,
                0,
                0,
                0,
                0,
                0,
                low(w),
                uint8_t(w >> 8),
                low(h),
                uint8_t(h >> 8),
                32,
                8};
    for (int y = h - 1; y >= 0; --y) {
        for (int x = 0; x < w; ++x) {
            Rgba p = pixelAt(image, x, y);
            if (packed) bytes.push_back(0);  // one pixel as it is
            bytes.insert(bytes.end(), {p.b, p.g, p.r, p.a});
        }
    }
    return bytes;
}

TEST(ImageTest, PicturesAreReadByContent) {
    Image original = sample();
    struct {
        const char* kind;
        Bytes bytes;
    } cases[] = {{"png", png(original)}, {"tga", tga(original, false)}, {"packed tga", tga(original, true)}};
    for (auto& [kind, bytes] : cases) {
        SCOPED_TRACE(kind);
        auto image = decode(bytes);
        ASSERT_TRUE(image);
        EXPECT_EQ(image->getWidth(), 8);
        EXPECT_EQ(image->getHeight(), 6);
        EXPECT_TRUE(image->hasAlpha());
        EXPECT_EQ(pixelAt(*image, 0, 0), Rgba(255, 0, 0, 255));
        EXPECT_EQ(pixelAt(*image, 7, 0), Rgba(0, 0, 255, 128));
        EXPECT_EQ(pixelAt(*image, 0, 5), Rgba(0, 255, 0, 255));
    }
    auto photo = decode(jpg(sample(64, 64)));
    ASSERT_TRUE(photo);
    EXPECT_FALSE(photo->hasAlpha());
    EXPECT_GT(pixelAt(*photo, 8, 8).r, 240);
    EXPECT_EQ(pixelAt(*photo, 8, 8).a, 255);
}

// Dark red in printing inks, and a middle grey with 16 bits a channel.
TEST(ImageTest, PicturesForPrintAndDeepOnesKeepTheirColours) {
    Bytes inks{0xFF, 0xD8, 0xFF, 0xEE, 0, 14, 'A',  'd',  'o', 'b',  'e', 0,
               0x64, 0,    0,    0,    0, 0,  0xFF, 0xDB, 0,   0x43, 0};
    inks.insert(inks.end(), 64, 8);
    inks.insert(
        inks.end(),
        {0xFF, 0xC0, 0,    20, 8,    0,    8, 0,  8, 4,    1,    0x11, 0,    2,    0x11, 0,    3,    0x11,
         0,    4,    0x11, 0,  0xFF, 0xC4, 0, 21, 0, 1,    1,    0,    0,    0,    0,    0,    0,    0,
         0,    0,    0,    0,  0,    0,    0, 7,  8, 0xFF, 0xC4, 0,    20,   0x10, 1,    0,    0,    0,
         0,    0,    0,    0,  0,    0,    0, 0,  0, 0,    0,    0,    0,    0xFF, 0xDA, 0,    14,   4,
         1,    0,    2,    0,  3,    0,    4, 0,  0, 0x3F, 0,    0x7F, 0x4F, 0xE9, 0xFC, 0x7E, 0xFF, 0xD9});
    auto print = decode(inks);
    ASSERT_TRUE(print);
    EXPECT_FALSE(print->hasAlpha());
    EXPECT_EQ(pixelAt(*print, 4, 4), Rgba(64, 0, 0, 255));

    auto deep = decode({0x89, 'P',  'N',  'G',  0x0D, 0x0A, 0x1A, 0x0A, 0,    0,    0,    13,   'I',  'H',
                        'D',  'R',  0,    0,    0,    1,    0,    0,    0,    1,    16,   0,    0,    0,
                        0,    0x6A, 0xEE, 0x47, 0x16, 0,    0,    0,    11,   'I',  'D',  'A',  'T',  0x78,
                        1,    0x63, 0x68, 0x68, 0,    0,    1,    0x83, 1,    1,    0x2C, 0x60, 0x21, 0x4C,
                        0,    0,    0,    0,    'I',  'E',  'N',  'D',  0xAE, 0x42, 0x60, 0x82});
    ASSERT_TRUE(deep);
    EXPECT_EQ(pixelAt(*deep, 0, 0), Rgba(128, 128, 128, 255));
}

TEST(ImageTest, CutAndForeignFilesAreRefused) {
    Bytes whole[] = {png(sample()), jpg(sample()), tga(sample(), false), tga(sample(), true)};
    size_t tails[] = {16, 2, 1, 1};  // what is enough to spoil the picture
    for (size_t i = 0; i < std::size(whole); ++i) {
        ASSERT_TRUE(decode(whole[i]));
        for (size_t length = 0; length <= whole[i].size() - tails[i]; ++length) {
            Bytes cut(whole[i].begin(), whole[i].begin() + long(length));
            ASSERT_FALSE(decode(cut)) << "picture " << i << " cut to " << length;
        }
    }
    EXPECT_FALSE(decode({'I', 'I', 0xBC, 1, 0x20, 0, 0, 0, 0, 0, 0, 0, 8, 0, 8, 0, 32, 8, 0, 0, 0, 0}));
    std::string text = "<svg width='10' height='10'/>                                    ";
    EXPECT_FALSE(Image::decode(text.data(), text.size()));
}

TEST(ImageTest, SpoiltFilesDoNoHarm) {
    std::mt19937 random(7);
    int readable = 0;
    for (const Bytes& whole : {png(sample()), jpg(sample()), tga(sample(), false), tga(sample(), true)}) {
        // Newer versions of SDL lose a spoilt photo's memory.
        const auto unwatched = whole[0] == 0xFF ? std::make_unique<__lsan::ScopedDisabler>() : nullptr;
        for (int round = 0; round < 500; ++round) {
            Bytes spoilt = whole;
            for (int i = 0; i < 3; ++i) {
                spoilt[random() % spoilt.size()] = uint8_t(random());
            }
            if (auto image = decode(spoilt)) {
                ++readable;
                EXPECT_LE(image->getWidth(), 4096);
                EXPECT_LE(image->getHeight(), 4096);
            }
        }
    }
    EXPECT_GT(readable, 0);
}

TEST(ImageTest, LargePicturesHaveALimit) {
    EXPECT_TRUE(decode(png(Image(4096, 1))));
    EXPECT_FALSE(decode(png(Image(4097, 1))));
    EXPECT_FALSE(decode(jpg(Image(1, 4097))));
    EXPECT_FALSE(decode(tga(Image(1, 4097), false)));
}

TEST(ImageTest, InvisiblePixelsTakeTheirNeighboursColour) {
    Image image(4, 4);
    uint8_t* white = image.getPixels() + (1 * 4 + 1) * 4;
    std::fill(white, white + 4, 255);
    auto decoded = decode(png(image));
    ASSERT_TRUE(decoded);
    EXPECT_EQ(pixelAt(*decoded, 0, 0), Rgba(255, 255, 255, 0))
        << "or a dark rim shows around scaled pictures";
    EXPECT_EQ(pixelAt(*decoded, 2, 1), Rgba(255, 255, 255, 0));
    EXPECT_EQ(pixelAt(*decoded, 3, 1), Rgba(0, 0, 0, 0));
}

TEST(PixelMaskTest, HoldsABitForEachPixel) {
    Image image(13, 3);
    auto setAlpha = [](Image& target, int x, int y, int alpha) {
        target.getPixels()[(y * target.getWidth() + x) * 4 + 3] = uint8_t(alpha);
    };
    setAlpha(image, 0, 0, 26);
    setAlpha(image, 1, 0, 25);
    setAlpha(image, 12, 2, 255);
    PixelMask mask(image);
    EXPECT_TRUE(mask.isSet(0, 0));
    EXPECT_FALSE(mask.isSet(1, 0));
    EXPECT_TRUE(mask.isSet(12, 2));
    for (auto [x, y] : {std::pair(-1, 0), {0, -1}, {13, 0}, {0, 3}}) {
        EXPECT_FALSE(mask.isSet(x, y));
    }

    Image part(3, 1);
    setAlpha(part, 0, 0, 255);
    setAlpha(part, 2, 0, 255);
    mask.write(7, 1, part);
    for (int x = 0; x < 13; ++x) {
        EXPECT_EQ(mask.isSet(x, 1), x == 7 || x == 9) << x;
    }
    mask.write(11, 2, Image(1, 1));
    EXPECT_TRUE(mask.isSet(12, 2));

    PixelMask photo(Image(2, 2, false));
    EXPECT_TRUE(photo.isSet(1, 1));
    EXPECT_FALSE(photo.isSet(2, 1));
}

}  // namespace
