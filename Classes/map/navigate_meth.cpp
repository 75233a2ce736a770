// The areas of a walk tile, the A* search over its cell edges, and the straightening of its paths.
#include "Classes/map/navigate_meth.h"

#include <limits>

#include "Classes/map/walktile.h"

namespace Tarnhold {

using Quadrilateral::OpenList;

namespace {

constexpr size_t kLargestPocket = 16;
constexpr uint32_t kLastStamp = 0x7FFFFF;

float dot(QMVector2 a, QMVector2 b) {
    return a.x * b.x + a.y * b.y;
}

float distance(QMVector2 a, QMVector2 b) {
    return std::sqrt(dot(a - b, a - b));
}

int nearestIndex(float coordinate, int count) {
    return coordinate > 0 ? int(std::min(coordinate, float(count - 1))) : 0;
}

// The middle of an upright edge lies on a whole x.
QMLine2 edgeThrough(QMVector2 middle) {
    return {middle, middle.x == std::floor(middle.x) ? QMVector2{0, 0.5f} : QMVector2{0.5f, 0}};
}

}  // namespace

bool IntersectsLineLine(const QMLine2& a, const QMLine2& b, float& t) {
    const QMVector2 d1 = a.direction, d2 = b.direction, w = a.origin - b.origin;
    const float denominator = dot(d1, d1) * dot(d2, d2) - dot(d1, d2) * dot(d1, d2);
    if (std::abs(denominator) < 1e-6f) return false;
    t = (dot(d1, d2) * dot(w, d2) - dot(d2, d2) * dot(w, d1)) / denominator;
    return true;
}

// ---- the graph

int NavigateMeth::Build(const WalkTile& tile) {
    FinalCleanup();
    width_ = int(tile.get_Width());
    height_ = int(tile.get_Height());
    cells_.resize(size_t(width_ * height_));
    for (unsigned cell = 0; cell < cells_.size(); ++cell) {
        if (tile.get_Mask(cell)) cells_[cell] = {.blocked = 1, .group = kNoGroup};
    }
    BuildGroup();
    return 1;
}

void NavigateMeth::FinalCleanup() {
    *this = {};
}

void NavigateMeth::clear_all_tag() {
    for (Cell& cell : cells_)
        cell.stamp = 0;
}

void NavigateMeth::BuildGroup() {
    std::vector<int> members;
    for (int seed = 0; isCell(seed); ++seed) {
        if (groupOf(seed) != kUngrouped) continue;
        flood(seed, members);
        if (members.size() > kLargestPocket) {
            ++groupCount_;
            continue;
        }
        for (int cell : members)
            cells_[size_t(cell)].group = kNoGroup;
    }
}

// Gives the next group's number to all that can be reached from the seed.
void NavigateMeth::flood(int seed, std::vector<int>& members) {
    members.clear();
    auto join = [&](int cell) {
        if (groupOf(cell) != kUngrouped) return;
        cells_[size_t(cell)].group = groupCount_;
        members.push_back(cell);
    };
    join(seed);
    for (size_t next = 0; next < members.size(); ++next) {
        const int cell = members[next];
        join(cell - width_);
        join(cell + width_);
        if (cell % width_ > 0) join(cell - 1);
        if (cell % width_ < width_ - 1) join(cell + 1);
    }
}

int NavigateMeth::Pick(QMVector2 point, Location& location) const {
    location.point = point;
    location.cell =
        cells_.empty() ? -1 : nearestIndex(point.y, height_) * width_ + nearestIndex(point.x, width_);
    return 1;
}

NavigateMeth::Location NavigateMeth::nearestGround(const Location& location) const {
    Location nearest = location;
    float least = std::numeric_limits<float>::max();
    for (int cell = 0; isCell(cell) && !TestCell(location.cell); ++cell) {
        const QMVector2 middle{float(cell % width_) + 0.5f, float(cell / width_) + 0.5f};
        const float way = distance(middle, location.point);
        if (groupOf(cell) == kNoGroup || way >= least) continue;
        nearest = {cell, middle};
        least = way;
    }
    return nearest;
}

bool NavigateMeth::TestGroup(int cell, const Location& location) const {
    if (cell == location.cell) return true;
    const int group = groupOf(location.cell);
    return group >= 0 && (cell < 0 || groupOf(cell) == group);
}

// ---- the search

int NavigateMeth::FindPath(const Location& from, const Location& to, int budget) {
    open_.reset(budget);
    return FindPath(from, to, open_);
}

int NavigateMeth::FindPath(const Location& from, const Location& to, OpenList& open) {
    path_.clear();
    if (!isCell(from.cell) || !isCell(to.cell)) return kNoPath;
    steps_.assign(1, {.point = from.point, .remaining = std::numeric_limits<float>::max()});
    if (from.cell == to.cell) return tracePath(0, &to.point);
    if (++stamp_ >= kLastStamp) {
        clear_all_tag();
        stamp_ = 1;
    }

    const int group = groupOf(from.cell);
    uint32_t nearest = 0;
    collect_edge(open, from.cell, 0, to.point);
    while (!open.empty()) {
        const uint32_t step = open.pop();
        const int cell = steps_[step].beyond;
        if (cell == to.cell) {
            open.clear();
            return tracePath(step, groupOf(cell) == group ? &to.point : nullptr);
        }
        if (steps_[step].remaining < steps_[nearest].remaining) nearest = step;
        if (cell < 0) continue;
        const Cell beyond = cells_[size_t(cell)];
        if (beyond.stamp == stamp_ || beyond.blocked || beyond.group != group) continue;
        if (!collect_edge(open, cell, step, to.point)) open.clear();
    }
    return nearest ? tracePath(nearest, nullptr) : kNoPath;
}

// Enters a cell and queues its edges; false when the list is full. A cell owns its bottom and its left edge,
// which are blocked with it. An edge is queued once, by the first of its two cells that is entered.
bool NavigateMeth::collect_edge(OpenList& open, int cell, uint32_t parent, QMVector2 goal) {
    cells_[size_t(cell)].stamp = stamp_;
    const Step from = steps_[parent];
    auto queue = [&](QMVector2 middle, int owner, int beyond) {
        if (cells_[size_t(owner)].blocked || (beyond >= 0 && cells_[size_t(beyond)].stamp == stamp_))
            return true;
        if (open.full()) return false;
        const float travelled = from.travelled + distance(from.point, middle),
                    remaining = distance(middle, goal);
        open.push(travelled + remaining, uint32_t(steps_.size()));
        steps_.push_back({middle, travelled, remaining, parent, beyond});
        return true;
    };
    const int column = cell % width_, row = cell / width_;
    const float x = float(column), y = float(row);
    return queue({x + 0.5f, y}, cell, row > 0 ? cell - width_ : -1) &&
           queue({x, y + 0.5f}, cell, column > 0 ? cell - 1 : -1) &&
           (column + 1 == width_ || queue({x + 1, y + 0.5f}, cell + 1, cell + 1)) &&
           (row + 1 == height_ || queue({x + 0.5f, y + 1}, cell + width_, cell + width_));
}

// Without a goal the path ends half a step before its last edge, which may be a wall.
int NavigateMeth::tracePath(uint32_t last, const QMVector2* goal) {
    if (goal) path_.push_back({*goal, {}});
    for (uint32_t step = last; step != 0; step = steps_[step].parent)
        path_.push_back({steps_[step].point, edgeThrough(steps_[step].point)});
    path_.push_back({steps_[0].point, {}});
    if (goal) return kFullPath;
    path_[0].point = (path_[0].point + path_[1].point) * 0.5f;
    return kPartialPath;
}

// Each node slides along its edge to where the line between its neighbours crosses that.
void NavigateMeth::BeautifyPath(int passes) {
    for (int pass = 0; pass < passes; ++pass) {
        for (size_t k = 1; k + 1 < path_.size(); ++k) {
            Quadrilateral::Node& node = path_[k];
            const QMLine2 shortcut{path_[k - 1].point, path_[k + 1].point - path_[k - 1].point};
            float t = 0;
            if (!IntersectsLineLine(node.edge, shortcut, t) || !(t > -0.9999f && t <= 0.9999f)) continue;
            node.point = node.edge.origin + node.edge.direction * t;
            node.t = t;
        }
    }
}

}  // namespace Tarnhold
