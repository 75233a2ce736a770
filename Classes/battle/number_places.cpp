#include "Classes/battle/number_places.h"

#include <cmath>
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
    for (size_t i = standing.size(); i > 0; --i) {
        const Rect covered = place.intersection(standing[i - 1].place);
        if (covered.width >= kNoticed && covered.height >= kNoticed) return i;
    }
    return 0;
}

// The places that touch others at two sides: if there is room, then there.
template <class Look>
void lookAround(const Rect& wished, const Look& look) {
    std::vector<float> lefts{wished.x}, bottoms{wished.y};
    for (const Standing& other : standing) {
        lefts.push_back(other.place.x - wished.width);
        lefts.push_back(other.place.right());
        if (other.place.top() > wished.y) bottoms.push_back(other.place.top());
    }
    for (const float bottom : bottoms) {
        for (const float left : lefts)
            look(Rect{{left, bottom}, wished.size()});
    }
}

}  // namespace

Rect placeForNumber(Node& number, Rect wished, bool isOwn) {
    constexpr float kLeastRows = 2;
    const float far = isOwn ? 300 : 150;
    const Node* map = number.getParent();
    std::erase_if(standing, [&](const Standing& other) {
        const Node* it = other.number.get();
        return !it || it == &number || it->getParent() != map || !it->isVisible();
    });

    const Rect sight = sightOn(*map);
    wished.x = std::max(sight.x, std::min(wished.x, sight.right() - wished.width));
    wished.y = std::min(wished.y, sight.top() - kLeastRows * wished.height - 1);
    Rect best = wished;
    size_t least = priceOf(wished);
    float nearest = least > 0 ? far : 0;
    lookAround(wished, [&](const Rect& place) {
        const float way = std::hypot(place.x - wished.x, place.y - wished.y);
        if (way >= nearest || !sight.contains(place.origin()) ||
            !sight.contains({place.right(), place.top()}))
            return;
        const size_t price = priceOf(place);
        if (price > 0 && price >= least) return;
        if (price == 0) nearest = way;
        least = price;
        best = place;
    });
    if (least > 0 && !isOwn) return {};
    standing.push_back({&number, best});
    return best;
}

}  // namespace Tarnhold
