// Ways over a grid of 400 x 100 tiles, against a plain A* from cell to cell.
#include <cstdio>
#include <cstdlib>
#include <queue>
#include <random>

#include "Classes/map/navigate_meth.h"
#include "Classes/map/walktile.h"
#include "bench/measure.h"

using namespace Tarnhold;

namespace {

constexpr int kWidth = 400, kHeight = 100, kTrips = 100;
using Walls = std::vector<char>;

// Eight neighbours, no cut corners, a binary heap, and the distance without walls as the estimate.
std::vector<int> plainSearch(const Walls& walls, int start, int goal) {
    constexpr float kDiagonal = 1.41421356f;
    auto isFree = [&](int x, int y) {
        return x >= 0 && x < kWidth && y >= 0 && y < kHeight && !walls[size_t(y * kWidth + x)];
    };
    auto estimate = [&](int x, int y) {
        const int across = std::abs(x - goal % kWidth), up = std::abs(y - goal / kWidth);
        return float(std::max(across, up)) + (kDiagonal - 1) * float(std::min(across, up));
    };
    std::vector<float> costs(walls.size(), 1e9f);
    std::vector<int> parents(walls.size(), -1), path;
    std::vector<char> closed(walls.size());
    std::priority_queue<std::pair<float, int>, std::vector<std::pair<float, int>>, std::greater<>> open;
    costs[size_t(start)] = 0;
    open.emplace(0, start);
    while (!open.empty() && open.top().second != goal) {
        const int cell = open.top().second, x = cell % kWidth, y = cell / kWidth;
        open.pop();
        if (std::exchange(closed[size_t(cell)], true)) continue;
        for (auto [dx, dy] :
             {std::pair{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}}) {
            if (!isFree(x + dx, y + dy) || (dx && dy && !(isFree(x + dx, y) && isFree(x, y + dy)))) continue;
            const auto next = size_t(cell + dy * kWidth + dx);
            const float cost = costs[size_t(cell)] + (dx && dy ? kDiagonal : 1);
            if (cost >= costs[next]) continue;
            costs[next] = cost;
            parents[next] = cell;
            open.emplace(cost + estimate(x + dx, y + dy), int(next));
        }
    }
    for (int cell = open.empty() ? -1 : goal; cell >= 0; cell = parents[size_t(cell)])
        path.push_back(cell);
    return path;
}

Walls houses(int count, int largest) {
    std::mt19937 random(1);
    Walls walls(kWidth * kHeight);
    for (int i = 0; i < count; ++i) {
        const int width = 1 + int(random() % unsigned(largest)),
                  height = 1 + int(random() % unsigned(largest));
        const int left = int(random() % unsigned(kWidth - width)),
                  bottom = int(random() % unsigned(kHeight - height));
        for (int y = bottom; y < bottom + height; ++y)
            std::fill_n(walls.begin() + y * kWidth + left, width, true);
    }
    return walls;
}

// Trips of at most `reach` tiles across, to a goal that can be reached or to one that can't. The budget never
// runs out here, so that both searches do the whole work.
void measure(const char* what, const Walls& walls, int reach, bool reachable) {
    engine::Held<WalkTile> tile = WalkTile::create();
    tile->setTiles(kWidth, kHeight, false);
    for (unsigned cell = 0; cell < walls.size(); ++cell)
        tile->set_Mask(cell, walls[cell]);
    NavigateMeth graph;
    graph.Build(*tile);

    std::mt19937 random(2);
    std::vector<std::array<NavigateMeth::Location, 2>> trips;
    while (trips.size() < (reachable ? kTrips : kTrips / 10)) {
        const unsigned left = unsigned(random() % unsigned(kWidth - reach + 1));
        std::array<NavigateMeth::Location, 2> trip;
        for (auto& end : trip)
            graph.Pick({float(left + random() % unsigned(reach)) + 0.5f,
                        float(random() % unsigned(std::min(reach, kHeight))) + 0.5f},
                       end);
        if (graph.TestCell(trip[0].cell) && graph.TestGroup(trip[0], trip[1]) == reachable)
            trips.push_back(trip);
    }
    auto each = [&](auto arrives) {
        const double time = timeOf([&] {
            for (auto& [from, to] : trips) {
                if (arrives(from, to) != reachable) abort();
            }
        });
        return time / double(trips.size());
    };
    auto ours = [&](auto& from, auto& to) {
        const int result = graph.FindPath(from, to, kWidth * kHeight);
        graph.BeautifyPath(3);
        return result == NavigateMeth::kFullPath;
    };
    auto plain = [&](auto& from, auto& to) { return !plainSearch(walls, from.cell, to.cell).empty(); };
    const auto [time, plainTime] = compare(
        2, [&] { return each(ours); }, [&] { return each(plain); });
    report(what, time, "plain A*", plainTime);
}

}  // namespace

void measurePaths() {
    measure("400 x 100 tiles with houses: a path within a screen", houses(200, 10), 40, true);
    measure("a path anywhere", houses(200, 10), kWidth, true);
    measure("a goal that can't be reached", houses(200, 10), kWidth, false);
    measure("400 x 100 tiles with rubble: a path anywhere", houses(8000, 1), kWidth, true);
    measure("400 x 100 open tiles: a path anywhere", houses(0, 1), kWidth, true);
}
