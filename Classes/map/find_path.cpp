// A* over cells: a straight step costs 10 and a diagonal one 14, and no corner is cut.
#include "Classes/map/find_path.h"

#include <unordered_map>

#include "Classes/map/layer.h"
#include "Classes/map/walktile.h"

namespace Tarnhold {

namespace {

constexpr int kRow = FindPath::kRow;

bool isFree(const WalkTile* tile, int column, int row) {
    return tile && unsigned(column) < tile->get_Width() && unsigned(row) < tile->get_Height() &&
           !tile->get_Mask(unsigned(column) + unsigned(row) * tile->get_Width());
}

std::vector<int> straightLine(const WalkTile* tile, int start, int goal) {
    std::vector<int> cells{start};
    const int across = goal % kRow - start % kRow, up = goal / kRow - start / kRow;
    const int steps = std::max(std::abs(across), std::abs(up));
    for (int i = 1; i <= steps; ++i) {
        const int column = start % kRow + across * i / steps, row = start / kRow + up * i / steps;
        if (!isFree(tile, column, row)) break;
        cells.push_back(row * kRow + column);
    }
    return cells;
}

// Empty when there is no way.
std::vector<int> search(const WalkTile* tile, int start, int goal) {
    struct Visit {
        int cost = 0, parent = 0;
    };
    std::unordered_map<int, Visit> visits{{start, {}}};
    auto estimate = [&](int cell) {
        return visits[cell].cost +
               10 * (std::abs(goal % kRow - cell % kRow) + std::abs(goal / kRow - cell / kRow));
    };
    for (std::vector<int> open{start}; !open.empty();) {
        const auto best = std::ranges::min_element(open, {}, estimate);
        const int cell = *best, column = cell % kRow, row = cell / kRow;
        open.erase(best);
        if (cell == goal) {
            std::vector<int> cells{goal};
            while (cells.back() != start)
                cells.push_back(visits[cells.back()].parent);
            return {cells.rbegin(), cells.rend()};
        }
        for (auto [dx, dy] :
             {std::pair{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}}) {
            if (!isFree(tile, column + dx, row + dy)) continue;
            if (dx && dy && !(isFree(tile, column + dx, row) && isFree(tile, column, row + dy))) continue;
            const int next = cell + dy * kRow + dx;
            const Visit visit{visits[cell].cost + (dx && dy ? 14 : 10), cell};
            const auto [known, isNew] = visits.try_emplace(next, visit);
            if (isNew) open.push_back(next);
            if (visit.cost < known->second.cost && std::ranges::count(open, next)) known->second = visit;
        }
    }
    return {};
}

}  // namespace

bool FindPath::Find(int start, int goal, const Layer& layer, std::vector<int>& cells) {
    cells = start == goal ? std::vector{start, goal} : search(layer.get_WalkTile(), start, goal);
    if (!cells.empty()) return true;
    cells = straightLine(layer.get_WalkTile(), start, goal);
    return false;
}

}  // namespace Tarnhold
