// Ways over a grid of 400 x 100 tiles, against a plain A* from cell to cell.
#include <cstdlib>
#include <random>

#include "Classes/map/navigate_meth.h"
#include "Classes/map/walktile.h"
#include "bench/measure.h"

using namespace Tarnhold;

namespace {

// Times the game's route search and a plain grid search over the same trips and the same walls,
// which come from fixed seeds. measure() copies the wall grid into a WalkTile, builds the graph
// from it and draws trips until enough of them fit. Both searches then run through the trips, and
// an answer other than the one a trip was chosen for aborts the program. Cells are numbered y *
// kWidth + x throughout, so the locations picked for the graph serve the plain search too.
constexpr int kWidth = 400, kHeight = 100, kTrips = 100;
using Walls = std::vector<char>;

// Eight neighbours, no cut corners, a binary heap, and the distance without walls as the estimate. Like the
// game's search it keeps its memory and stamps what it has seen, so that a short trip costs little.
class PlainSearch {
public:
    explicit PlainSearch(const Walls& walls) : walls_(walls), visits_(walls.size()) {}

    // A new stamp turns whatever earlier searches left in visits_ stale without clearing it.
    bool find(int start, int goal) {
        ++stamp_;
        goal_ = goal;
        open_.clear();
        path_.clear();
        reach(start % kWidth, start / kWidth, 0, -1);
        // The goal is left on the heap when it comes to the front, so an empty heap after the loop
        // means that there is no way.
        while (!open_.empty() && open_.front().second != goal) {
            std::ranges::pop_heap(open_, std::greater());
            const int cell = open_.back().second;
            open_.pop_back();
            // A cell is pushed again whenever a cheaper way to it turns up. The first pop has the
            // lowest cost and closes it; later ones are passed over here.
            if (!std::exchange(visits_[size_t(cell)].closed, true)) expand(cell);
        }
        // Follows the parents from the goal back to the start, whose parent is -1. The path is
        // therefore stored goal first.
        for (int cell = open_.empty() ? -1 : goal; cell >= 0; cell = visits_[size_t(cell)].parent)
            path_.push_back(cell);
        return !path_.empty();
    }

private:
    static constexpr float kDiagonal = 1.41421356f;
    struct Visit {
        int stamp = 0, parent = -1;
        float cost = 0;
        bool closed = false;
    };

    bool isFree(int x, int y) const {
        return x >= 0 && x < kWidth && y >= 0 && y < kHeight && !walls_[size_t(y * kWidth + x)];
    }
    void expand(int cell) {
        const int x = cell % kWidth, y = cell / kWidth;
        for (auto [dx, dy] :
             {std::pair{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}}) {
            // A diagonal step needs both straight neighbours free as well: from (5, 5) to (6, 6)
            // the cells (6, 5) and (5, 6) must be open.
            if (!isFree(x + dx, y + dy) || (dx && dy && !(isFree(x + dx, y) && isFree(x, y + dy)))) continue;
            reach(x + dx, y + dy, visits_[size_t(cell)].cost + (dx && dy ? kDiagonal : 1), cell);
        }
    }
    void reach(int x, int y, float cost, int parent) {
        Visit& visit = visits_[size_t(y * kWidth + x)];
        // An entry with an older stamp counts as unseen, whatever its cost says.
        if (visit.stamp == stamp_ && (visit.closed || cost >= visit.cost)) return;
        // Leaves out the last field, so closed falls back to false.
        visit = {stamp_, parent, cost};
        const int across = std::abs(x - goal_ % kWidth), up = std::abs(y - goal_ / kWidth);
        // With 5 across and 3 up this is 5 + 0.414 * 3 = 6.24: three diagonal steps and two
        // straight ones.
        const float estimate = float(std::max(across, up)) + (kDiagonal - 1) * float(std::min(across, up));
        open_.emplace_back(cost + estimate, y * kWidth + x);
        std::ranges::push_heap(open_, std::greater());
    }

    const Walls& walls_;
    std::vector<Visit> visits_;
    std::vector<std::pair<float, int>> open_;
    std::vector<int> path_;
    int stamp_ = 0, goal_ = 0;
};

// Houses may overlap. None touches the last column or the top row: one 10 wide starts at 389 at
// most and ends at 398. A count of 0 gives open ground.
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
    // Draws at random until enough trips fit, so it ends only on walls that allow such trips.
    // Goals out of reach get 10 trips instead of 100.
    while (trips.size() < (reachable ? kTrips : kTrips / 10)) {
        // With a reach of 40, left is 0 to 360 and both ends lie within the 40 columns from there.
        // With the full width left is 0. The 0.5 added below aims at the middle of a tile.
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
        // Counts into our time; the plain search has no step like it.
        graph.BeautifyPath(3);
        return result == NavigateMeth::kFullPath;
    };
    PlainSearch peer(walls);
    auto plain = [&](auto& from, auto& to) { return peer.find(from.cell, to.cell); };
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
