// Pictures stand on shelves, from the top of a page to its bottom.
#include "engine/texture_pages.h"

#include <algorithm>

namespace engine {

TexturePages::Place TexturePages::take(int width, int height) {
    for (int number = 0;; ++number) {
        if (number == countPages()) pages_.emplace_back();
        Page& page = pages_[size_t(number)];
        for (Shelf& shelf : page) {
            int x = shelf.suits(height) ? shelf.take(width) : -1;
            if (x >= 0) return {number, x, shelf.y, width};
        }
        if (Shelf* shelf = openShelf(page, height)) return {number, shelf->take(width), shelf->y, width};
    }
}

TexturePages::Shelf* TexturePages::openShelf(Page& page, int height) {
    int y = page.empty() ? 1 : page.back().y + page.back().height;
    if (y + height > kSide) return nullptr;
    page.push_back({y, std::min((height + 7) / 8 * 8, kSide - y), {{0, kSide}}});
    return &page.back();
}

void TexturePages::giveBack(const Place& place) {
    Page& page = pages_[size_t(place.page)];
    auto shelf = std::find_if(page.begin(), page.end(), [&](const Shelf& each) { return each.y == place.y; });
    shelf->giveBack(place.x, place.width);
    while (!page.empty() && page.back().isEmpty())
        page.pop_back();
}

int TexturePages::Shelf::take(int width) {
    for (Gap& gap : gaps) {
        if (gap.width < width) continue;
        int x = gap.x;
        gap.x += width;
        gap.width -= width;
        std::erase_if(gaps, [](const Gap& each) { return each.width == 0; });
        return x;
    }
    return -1;
}

void TexturePages::Shelf::giveBack(int x, int width) {
    auto next = std::find_if(gaps.begin(), gaps.end(), [&](const Gap& gap) { return gap.x > x; });
    auto gap = gaps.insert(next, {x, width});
    auto joinWithNext = [this](auto first) {
        auto second = first + 1;
        if (second == gaps.end() || first->x + first->width != second->x) return;
        first->width += second->width;
        gaps.erase(second);
    };
    joinWithNext(gap);
    if (gap != gaps.begin()) joinWithNext(gap - 1);
}

}  // namespace engine
