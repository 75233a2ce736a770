// Finds ways over a walk tile. A way leads from the middle of one cell edge to that of the next and is pulled
// straight afterwards. Everything here is measured in tiles.
#pragma once

#include <cstdint>
#include <vector>

#include "Classes/map/open_list.h"
#include "engine/values.h"

namespace Tarnhold {

class WalkTile;

using QMVector2 = engine::Point;

struct QMLine2 {
    QMVector2 origin, direction;
};

// False for parallel lines; else they cross at a.origin + t * a.direction.
bool IntersectsLineLine(const QMLine2& a, const QMLine2& b, float& t);

namespace Quadrilateral {

struct Location {
    int32_t cell = -1;
    QMVector2 point;
};

struct Node {
    QMVector2 point;
    QMLine2 edge;  // that it lies on, from t = -1 to 1; the start and the goal have none
    float t = 0;
};

}  // namespace Quadrilateral

class NavigateMeth {
public:
    using Location = Quadrilateral::Location;
    enum Result : int { kPartialPath = -1, kNoPath = 0, kFullPath = 1 };

    int Build(const WalkTile& tile);
    void FinalCleanup();
    void clear_all_tag();

    // The nearest cell to a point; none on an empty graph.
    int Pick(QMVector2 point, Location& location) const;
    Location nearestGround(const Location& location) const;  // where somebody can walk
    // A group is a connected area of more than 16 walkable cells. A negative cell passes both tests.
    bool TestCell(int cell) const { return cell < 0 || groupOf(cell) >= 0; }
    bool TestGroup(int cell, const Location& location) const;
    bool TestGroup(const Location& a, const Location& b) const { return TestGroup(a.cell, b); }

    // A partial path leads as near to the goal as the search came before the area or the budget ran out.
    int FindPath(const Location& from, const Location& to, int budget);
    int FindPath(const Location& from, const Location& to, Quadrilateral::OpenList& open);
    void BeautifyPath(int passes);
    const std::vector<Quadrilateral::Node>& get_Path() const { return path_; }  // from its end to the start

private:
    static constexpr int32_t kNoGroup = -1, kUngrouped = -2;

    struct Cell {
        uint32_t stamp : 31 = 0;  // of the last search that entered it
        uint32_t blocked : 1 = 0;
        int32_t group = kUngrouped;
    };
    // The start of a search, or an edge that it has queued.
    struct Step {
        QMVector2 point;
        float travelled = 0, remaining = 0;
        uint32_t parent = 0;
        int32_t beyond = -1;  // the cell on its far side; none at the map's rim
    };

    bool isCell(int cell) const { return size_t(cell) < cells_.size(); }
    int groupOf(int cell) const { return isCell(cell) ? cells_[size_t(cell)].group : kNoGroup; }
    void BuildGroup();
    void flood(int seed, std::vector<int>& members);
    bool collect_edge(Quadrilateral::OpenList& open, int cell, uint32_t parent, QMVector2 goal);
    int tracePath(uint32_t last, const QMVector2* goal);

    int width_ = 0, height_ = 0, groupCount_ = 0;
    std::vector<Cell> cells_;
    uint32_t stamp_ = 1;
    Quadrilateral::OpenList open_;
    std::vector<Step> steps_;  // of the last search, in order of arrival
    std::vector<Quadrilateral::Node> path_;
};

}  // namespace Tarnhold
