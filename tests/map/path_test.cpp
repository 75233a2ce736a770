// Walk tiles and the searches over them, on grids small enough to draw.
#include <gtest/gtest.h>

#include <random>
#include <set>

#include "Classes/map/find_path.h"
#include "Classes/map/layer.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/walktile.h"

using namespace Tarnhold;
using engine::Point;

namespace {

// Top row first. "#" is blocked, "S" the start, "G" the goal, "X" a goal that is blocked.
using Plan = std::vector<std::string>;

struct Grid {
    explicit Grid(const Plan& plan) {
        const auto width = unsigned(plan[0].size()), height = unsigned(plan.size());
        tile->setTiles(width, height, false);
        for (unsigned cell = 0; cell < width * height; ++cell) {
            const char mark = plan[height - 1 - cell / width][cell % width];
            const Point middle{float(cell % width) + 0.5f, float(cell / width) + 0.5f};
            tile->set_Mask(cell, mark == '#' || mark == 'X');
            if (mark == 'S') start = middle;
            if (mark == 'G' || mark == 'X') goal = middle;
        }
        graph.Build(*tile);
        engine::emptyAutoreleasePool();
    }

    NavigateMeth::Location at(Point point) const {
        NavigateMeth::Location location;
        graph.Pick(point, location);
        return location;
    }
    int search(int budget = 512) { return graph.FindPath(at(start), at(goal), budget); }
    std::vector<Point> points() const {
        std::vector<Point> all;
        for (const auto& node : graph.get_Path())
            all.push_back(node.point);
        return all;
    }
    float length() const {
        float sum = 0;
        for (size_t i = 1; i < graph.get_Path().size(); ++i)
            sum += (graph.get_Path()[i].point - graph.get_Path()[i - 1].point).length();
        return sum;
    }
    // Every stretch lies in one cell, so its middle tells which.
    bool crossesAWall() const {
        const auto path = points();
        for (size_t i = 1; i < path.size(); ++i) {
            if (tile->get_Mask(unsigned(at((path[i] + path[i - 1]) * 0.5f).cell))) return true;
        }
        return false;
    }

    engine::Held<WalkTile> tile = WalkTile::create();
    NavigateMeth graph;
    Point start, goal;
};

TEST(Paths, LeadToTheGoalOrAsNearAsTheyCan) {
    const struct {
        const char* what;
        Plan plan;
        int result;
        Point end;
        float longest;  // after straightening
    } cases[] = {
        {"open ground", {"....G", ".....", ".....", ".....", "S...."}, 1, {4.5f, 4.5f}, 5.75f},
        {"along a row", {"......", "S....G", "......"}, 1, {5.5f, 1.5f}, 5.001f},
        {"around a wall", {".......", "...#...", "S..#..G", "...#..."}, 1, {6.5f, 1.5f}, 7.6f},
        {"one cell wide", {"G......", "######.", ".......", ".######", "......S"}, 1, {0.5f, 4.5f}, 21},
        {"out of a trap", {".......", ".####..", "...S#.G", ".####..", "......."}, 1, {6.5f, 2.5f}, 11.6f},
        {"a blocked goal", {"......", "S....X", "......", "......"}, -1, {5.25f, 3.25f}, 6},
        {"another area", {"......#......", "S.....#.....G", "......#......"}, -1, {5.25f, 1.5f}, 5.6f},
        {"corners don't join", {"......#......", "S.....#.....G", ".......#....."}, -1, {6.25f, 0.75f}, 6.6f},
        {"a pocket", {"......###", "S.....#G#", "......###"}, -1, {5.25f, 1.5f}, 5.6f},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        Grid grid(test.plan);
        ASSERT_EQ(grid.search(), test.result);
        const float rough = grid.length();
        grid.graph.BeautifyPath(3);
        EXPECT_EQ(grid.points().back(), grid.start);
        EXPECT_LE((grid.points().front() - test.end).length(), test.result == 1 ? 0 : 0.8f);
        EXPECT_LE(grid.length(), std::min(test.longest, rough + 1e-4f));
        EXPECT_FALSE(grid.crossesAWall());
    }
}

TEST(Paths, HaveTheirNodesOnEdgesFromTheEndToTheStart) {
    Grid row({"S..G................"});
    ASSERT_EQ(row.search(), 1);
    EXPECT_EQ(row.points(),
              (std::vector<Point>{{3.5f, 0.5f}, {3, 0.5f}, {2, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}}));

    // The last edge is the wall itself, so the path stops half a step before it.
    Grid wall({"X..S................"});
    ASSERT_EQ(wall.search(), -1);
    EXPECT_EQ(wall.points(), (std::vector<Point>{{1.5f, 0.5f}, {2, 0.5f}, {3, 0.5f}, {3.5f, 0.5f}}));

    // Of two equal ways the one that was queued first is taken: right comes before up.
    Grid tie({".....", ".....", ".G...", "S...."});
    ASSERT_EQ(tie.search(), 1);
    EXPECT_EQ(tie.points(), (std::vector<Point>{{1.5f, 1.5f}, {1.5f, 1}, {1, 0.5f}, {0.5f, 0.5f}}));
}

TEST(Paths, EndWithTheirBudget) {
    Grid grid({"....G", ".....", ".....", ".....", "S...."});
    EXPECT_EQ(grid.search(1), 0);
    EXPECT_EQ(grid.search(5), -1);  // the start's four edges fill the list
    EXPECT_EQ(grid.search(), 1);
    grid.goal = {0.9f, 0.1f};
    EXPECT_EQ(grid.search(0), 1);
    EXPECT_EQ(grid.points(), (std::vector{grid.goal, grid.start}));
}

TEST(Paths, AreFoundExactlyWithinAnAreaOnAnyGrid) {
    std::mt19937 random(5);
    int found = 0, partial = 0;
    for (int round = 0; round < 40; ++round) {
        Plan plan(12, std::string(16, '.'));
        for (int wall = 0; wall < 80; ++wall)
            plan[random() % 12][random() % 16] = '#';
        Grid grid(plan);
        for (int search = 0; search < 20; ++search) {
            for (Point* point : {&grid.start, &grid.goal})
                *point = {float(random() % 16) + 0.3f, float(random() % 12) + 0.6f};
            if (!grid.graph.TestCell(grid.at(grid.start).cell)) continue;
            const bool joined = grid.graph.TestGroup(grid.at(grid.start), grid.at(grid.goal));
            ASSERT_EQ(grid.search(), joined ? 1 : -1);
            grid.graph.BeautifyPath(3);
            ASSERT_FALSE(grid.crossesAWall());
            ++(joined ? found : partial);
        }
    }
    EXPECT_GT(std::min(found, partial), 100);
}

TEST(Paths, TheOpenListGivesTheCheapestAndOfEqualOnesTheEarliest) {
    std::mt19937 random(3);
    Quadrilateral::OpenList open(512);
    std::set<std::pair<float, uint32_t>> sorted;
    float cheapest = 7;
    for (uint32_t id = 1; id < 20000; ++id) {
        // Ties, near ties, long jumps, and rounding errors below the last one taken.
        const float rise[] = {0, float(random() % 8) * 1e-4f, float(random() % 200) / 100, -1e-4f};
        const float cost = cheapest + rise[random() % 4];
        open.push(cost, id);
        sorted.emplace(cost, id);
        while (open.full() || (!open.empty() && random() % 5 < 2)) {
            const auto [least, earliest] = sorted.extract(sorted.begin()).value();
            ASSERT_EQ(open.pop(), earliest);
            cheapest = least;
        }
    }
    EXPECT_GT(cheapest, 15);  // twice round its ring
}

TEST(Paths, KnowAreasButNoPocketsOfSixteenCells) {
    Grid grid({"....#.....#.....", "....#....##.....", "....#....##.....", "....#....##....."});
    EXPECT_FALSE(grid.graph.TestCell(0));
    EXPECT_FALSE(grid.graph.TestCell(4));
    EXPECT_TRUE(grid.graph.TestCell(5));
    EXPECT_FALSE(grid.graph.TestGroup(5, grid.at({12, 0})));
    EXPECT_TRUE(grid.graph.TestGroup(11, grid.at({1e30f, 99})));
    EXPECT_EQ(grid.at({-5, NAN}).cell, 0);
    EXPECT_EQ(grid.graph.nearestGround(grid.at({0, 0})).cell, 5);

    grid.graph.FinalCleanup();
    EXPECT_EQ(grid.at({1, 1}).cell, -1);
    EXPECT_EQ(grid.search(), 0);
}

TEST(Paths, FromCellToCellCutNoCorners) {
    const struct {
        Plan plan;
        int goal;
        bool found;
        std::vector<int> cells;
    } cases[] = {
        {{"...", "...", "..."}, 20002, true, {0, 10001, 20002}},
        {{"...", ".#."}, 2, true, {0, 10000, 10001, 10002, 2}},
        {{"..#.", "..#."}, 3, false, {0, 1}},
        {{"."}, 0, true, {0, 0}},
    };
    for (const auto& test : cases) {
        const REF layer(new Layer);
        layer->set_WalkTile(Grid(test.plan).tile);
        std::vector<int> cells;
        EXPECT_EQ(FindPath::Find(0, test.goal, *layer, cells), test.found);
        EXPECT_EQ(cells, test.cells);
    }
}

TEST(WalkTiles, AreReadFromBitsAndKeepThemWhenResized) {
    const auto tile = Grid({"."}).tile;
    auto read = [&](const char* text) {
        XmlParse element;
        return element.Parse(text) && tile->SerializeXml(element, 1);
    };
    auto cells = [&] {
        std::string text;
        for (unsigned cell = 0; cell < tile->get_Width() * tile->get_Height(); ++cell)
            text += tile->get_Mask(cell) ? '#' : '.';
        return text;
    };
    ASSERT_TRUE(read(R"(<walktile Width="3" Height="2">IQAAAP//////</walktile>)"));
    EXPECT_EQ(cells(), "#....#");
    XmlNode written;
    tile->SerializeXml(written, 0);
    EXPECT_STREQ(written.text, "IQAAAA==");
    tile->setTiles(4, 3, true);
    EXPECT_EQ(cells(), "#.....#.....");
    tile->setTiles(2, 2, true);
    EXPECT_EQ(cells(), "#...");

    ASSERT_TRUE(read(R"(<walktile Width="2" Height="2"/>)"));
    EXPECT_EQ(cells(), "....");
    for (const char* huge : {R"(<w Width="65536" Height="65536"/>)", R"(<w Width="-1" Height="1"/>)"}) {
        ASSERT_TRUE(read(huge));
        EXPECT_EQ(tile->get_Width(), 0u);
    }
}

}  // namespace
