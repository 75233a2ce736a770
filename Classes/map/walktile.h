// The grid of a map's ground that says where units may stand. Made visible, it draws itself for debugging.
#pragma once

#include <vector>

#include "engine/node.h"
#include "foundation/xml.h"

namespace Tarnhold {

class WalkTile : public engine::Node {
public:
    static constexpr uint64_t kMostCells = 4194304;  // a grid that is asked to be larger becomes empty

    static WalkTile* create() { return engine::make<WalkTile>(); }

    unsigned get_Width() const { return width_; }
    unsigned get_Height() const { return height_; }
    // New cells are walkable. With `keep` the old ones stay in their places.
    void setTiles(unsigned width, unsigned height, bool keep);
    void setTileSize(engine::Size size) { tileSize_ = size; }

    // Whether cell x + y * width, counted from the bottom left, is blocked.
    bool get_Mask(unsigned cell) const;
    void set_Mask(unsigned cell, bool blocked);

    int SerializeXml(XmlNode& node, int read);
    void cleanup() override { setTiles(0, 0, false); }
    void draw() override;

    std::vector<engine::Point> pathPoints;  // drawn as a line

private:
    std::vector<engine::Point> fillLines(bool major) const;
    std::vector<engine::Point> fillTiles() const;

    engine::Size tileSize_;
    unsigned width_ = 0, height_ = 0;
    std::vector<uint8_t> mask_;  // as in the file: whole 4-byte words, the lowest bit first
};

}  // namespace Tarnhold
