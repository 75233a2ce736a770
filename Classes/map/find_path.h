// A search from cell to cell over a layer's walk tile, in eight directions.
#pragma once

#include <vector>

namespace Tarnhold {

class Layer;

struct FindPath {
    static constexpr int kRow = 10000;  // a cell is row * kRow + column

    // Gives the cells from the start to the goal. Where there is no way it answers false, and the cells lead
    // straight towards the goal as far as they can.
    static bool Find(int start, int goal, const Layer& layer, std::vector<int>& cells);
};

}  // namespace Tarnhold
