// Pictures on shared pages never lie on each other, and room that is given back is used again.
#include "engine/texture_pages.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace {

struct Picture {
    TexturePages::Place place;
    int height;
};

// Boxes that merely touch don't overlap: with a at x 0 and 10 wide, and b at x 10, the test 10 < 0
// + 10 fails. The height comes from the picture, as it is kept outside the place.
bool overlap(const Picture& a, const Picture& b) {
    return a.place.page == b.place.page && a.place.x < b.place.x + b.place.width &&
           b.place.x < a.place.x + a.place.width && a.place.y < b.place.y + b.height &&
           b.place.y < a.place.y + a.height;
}

TEST(TexturePagesTest, PicturesComeAndGoWithoutOverlap) {
    TexturePages pages;
    // A fixed seed gives the same pictures in every run, so a failing round can be repeated.
    std::mt19937 random(3);
    std::vector<Picture> pictures;
    for (int round = 0; round < 4000; ++round) {
        // Up to 50 pictures it only adds, above 150 it only gives back, and in between it tosses a
        // coin.
        if (pictures.size() > 150 || (pictures.size() > 50 && random() % 2)) {
            std::swap(pictures[random() % pictures.size()], pictures.back());
            pages.giveBack(pictures.back().place);
            pictures.pop_back();
            continue;
        }
        int width = 1 + int(random() % 150), height = 1 + int(random() % 150);
        Picture picture{pages.take(width, height), height};
        EXPECT_GE(picture.place.x, 0);
        // Row 0 of a page stays free, which is why the largest picture below is kSide - 1 high.
        EXPECT_GE(picture.place.y, 1);
        EXPECT_LE(picture.place.x + width, TexturePages::kSide);
        EXPECT_LE(picture.place.y + height, TexturePages::kSide);
        for (const Picture& other : pictures) {
            ASSERT_FALSE(overlap(picture, other)) << round;
        }
        pictures.push_back(picture);
    }
    EXPECT_LE(pages.countPages(), 3) << "150 pictures of 75 x 75 fill most of one page";

    for (const Picture& picture : pictures) {
        pages.giveBack(picture.place);
    }
    // Fits on page 0 only if all the room given back there has grown together again.
    auto whole = pages.take(TexturePages::kSide, TexturePages::kSide - 1);
    EXPECT_EQ(whole.page, 0) << "an empty page is as good as new";
}

}  // namespace
