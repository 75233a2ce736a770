// The grid's mask, its element in a map file, and its overlay.
#include "Classes/map/walktile.h"

#include "Classes/att/xml_fields.h"
#include "engine/renderer.h"
#include "foundation/base64.h"
#include "foundation/log.h"

using engine::Point;

namespace Tarnhold {

namespace {

bool isSet(const std::vector<uint8_t>& mask, unsigned bit) {
    return mask[bit / 8] >> bit % 8 & 1;
}

void drawSegments(const std::vector<Point>& ends, float width, uint32_t colour) {
    if (ends.empty()) return;
    engine::renderer().setLineWidth(width);
    engine::renderer().setLineColour(colour);
    engine::renderer().segments(ends.data(), int(ends.size() / 2));
}

}  // namespace

void WalkTile::setTiles(unsigned width, unsigned height, bool keep) {
    if (uint64_t(width) * height > kMostCells || std::max(width, height) > kMostCells) width = height = 0;
    if (width == width_ && height == height_) return;
    const auto oldMask = std::exchange(mask_, std::vector<uint8_t>((width * height + 31) / 32 * 4));
    const unsigned oldWidth = std::exchange(width_, width), oldHeight = std::exchange(height_, height);
    for (unsigned y = 0; keep && y < std::min(height, oldHeight); ++y) {
        for (unsigned x = 0; x < std::min(width, oldWidth); ++x)
            set_Mask(x + y * width, isSet(oldMask, x + y * oldWidth));
    }
}

bool WalkTile::get_Mask(unsigned cell) const {
    if (cell / 8 < mask_.size()) return isSet(mask_, cell);
    showMessageBox("Classes/map/walktile function:get_Mask line:42", "Assert error");
    return true;
}

void WalkTile::set_Mask(unsigned cell, bool blocked) {
    if (cell / 8 < mask_.size() && isSet(mask_, cell) != blocked) mask_[cell / 8] ^= uint8_t(1 << cell % 8);
}

int WalkTile::SerializeXml(XmlNode& node, int read) {
    uint32_t width = width_, height = height_;
    XmlFields(node, read)("Width", width)("Height", height);
    if (!read) {
        if (!mask_.empty()) node.text = RiDazi64Dezor::Encode(mask_.data(), mask_.size());
        return 1;
    }
    setTiles(width, height, false);
    const size_t length = mask_.size();
    mask_ = RiDazi64Dezor::Decode(node.text);
    mask_.resize(length);
    return 1;
}

// Every third line of the grid is a major one.
std::vector<Point> WalkTile::fillLines(bool major) const {
    std::vector<Point> ends;
    const float right = float(width_) * tileSize_.width, top = float(height_) * tileSize_.height;
    for (unsigned row = 0; row <= height_; ++row) {
        const float y = float(row) * tileSize_.height;
        if ((row % 3 == 0) == major) ends.insert(ends.end(), {{0, y}, {right, y}});
    }
    for (unsigned column = 0; column <= width_; ++column) {
        const float x = float(column) * tileSize_.width;
        if ((column % 3 == 0) == major) ends.insert(ends.end(), {{x, 0}, {x, top}});
    }
    return ends;
}

// A cross in the middle of each blocked tile.
std::vector<Point> WalkTile::fillTiles() const {
    std::vector<Point> ends;
    for (unsigned cell = 0; cell < width_ * height_; ++cell) {
        if (!isSet(mask_, cell)) continue;
        const float x0 = (float(cell % width_) + 0.25f) * tileSize_.width, x1 = x0 + tileSize_.width / 2;
        const float y0 = (float(cell / width_) + 0.25f) * tileSize_.height, y1 = y0 + tileSize_.height / 2;
        ends.insert(ends.end(), {{x0, y0}, {x1, y1}, {x0, y1}, {x1, y0}});
    }
    return ends;
}

void WalkTile::draw() {
    if (mask_.empty()) return;
    drawSegments(fillLines(false), 1, 0xFF00FF00);
    drawSegments(fillLines(true), 3, 0xFF00FFFF);
    drawSegments(fillTiles(), 1, 0xFFFF0000);
    if (pathPoints.size() < 2) return;
    engine::renderer().setLineWidth(1);
    engine::renderer().setLineColour(0xFFFF00FF);
    engine::renderer().strip(pathPoints.data(), int(pathPoints.size() - 1));
}

}  // namespace Tarnhold
