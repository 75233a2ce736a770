#include "Classes/battle/number_places.h"

#include <vector>

#include "engine/view.h"

using namespace engine;

namespace Tarnhold {

namespace {

struct Standing {
    Weak<Node> number;
    Rect place;
};
std::vector<Standing> standing;  // the oldest first

// What the HUD leaves free, in the map's space.
Rect sightOn(const Node& map) {
    constexpr float kHudHeight = 180;
    const Point corner = view().getVisibleOrigin();
    const Size size = view().getVisibleSize();
    const Point low = map.toNode(corner);
    const Point high = map.toNode(corner + Point{size.width, size.height - kHudHeight});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// 0 is a free place; the younger the number that would be covered, the dearer it is.
size_t priceOf(const Rect& place) {
    constexpr float kNoticed = 2;
    size_t price = 0;
    for (size_t i = 0; i < standing.size(); ++i) {
        const Rect covered = place.intersection(standing[i].place);
        if (covered.width >= kNoticed && covered.height >= kNoticed) price = i + 1;
    }
    return price;
}

}  // namespace

Rect placeForNumber(Node& number, Rect wished, bool isOwn) {
    constexpr int kRows = 3, kLeastRows = 2;
    const Node* map = number.getParent();
    std::erase_if(standing, [&](const Standing& other) {
        const Node* it = other.number.get();
        return !it || it == &number || it->getParent() != map || !it->isVisible();
    });

    const Rect sight = sightOn(*map);
    wished.y = std::min(wished.y, sight.top() - kLeastRows * wished.height - 1);
    Rect best = wished;
    size_t least = priceOf(wished);
    for (const int column : {0, 1, -1}) {
        for (int row = 0; row < kRows && least > 0; ++row) {
            const Point aside{float(column) * wished.width, float(row) * wished.height};
            const Rect place{wished.origin() + aside, wished.size()};
            if (!sight.contains(place.origin()) || !sight.contains({place.right(), place.top()})) continue;
            const size_t price = priceOf(place);
            if (price >= least) continue;
            least = price;
            best = place;
        }
    }
    if (least > 0 && !isOwn) return {};
    standing.push_back({&number, best});
    return best;
}

}  // namespace Tarnhold
