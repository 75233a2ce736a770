// Finds room for small pictures on large shared pages, so that sprites with different pictures can go out in
// one draw call.
#pragma once

#include <vector>

namespace engine {

class TexturePages {
public:
    static constexpr int kSide = 1024;

    struct Place {
        int page = -1, x = 0, y = 0, width = 0;
    };
    // Opens a new page when all others are full. The first row of every page stays free.
    Place take(int width, int height);
    void giveBack(const Place& place);
    int countPages() const { return int(pages_.size()); }

private:
    struct Gap {
        int x, width;
    };
    // A row of pictures of about the same height.
    struct Shelf {
        int y, height;
        std::vector<Gap> gaps;  // from left to right, never touching each other

        bool isEmpty() const { return gaps.size() == 1 && gaps[0].width == kSide; }
        bool suits(int pictureHeight) const {
            return height >= pictureHeight && (isEmpty() || height <= pictureHeight + pictureHeight / 4 + 8);
        }
        int take(int width);  // -1 when there is no room
        void giveBack(int x, int width);
    };
    using Page = std::vector<Shelf>;

    static Shelf* openShelf(Page& page, int height);

    std::vector<Page> pages_;
};

}  // namespace engine
