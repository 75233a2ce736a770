// Stretches the middle of a picture and keeps its corners.
#include "engine/nine_patch.h"

#include "engine/texture_cache.h"

namespace engine {

NinePatch* NinePatch::create(const XString& file, const Rect& part, const Rect& centre) {
    return make<NinePatch>(file, part, centre);
}

bool NinePatch::init(const XString& file, const Rect& part, const Rect& centre) {
    Texture* texture = textures().load(file);
    if (!texture) return false;
    texture_ = texture;
    part_ = part.isEmpty() ? Rect(0, 0, float(texture_->getWidth()), float(texture_->getHeight())) : part;
    Size third = part_.size() * (1 / 3.0f);
    centre_ = centre.isEmpty() ? Rect({third.width, third.height}, third) : centre;
    setContentSize(part_.size());
    return Node::init();
}

namespace {

// Where the three stretches of one axis begin and end, on the node and in the picture.
struct Cuts {
    float place[4], pixel[4];

    Cuts(float length, float start, float whole, float before, float centre)
        : pixel{start, start + before, start + before + centre, start + whole} {
        float after = whole - before - centre;
        float shrunk = std::min(1.0f, length / std::max(before + after, 1.0f));
        place[0] = 0;
        place[1] = before * shrunk;
        place[2] = length - after * shrunk;
        place[3] = length;
    }
};

}  // namespace

void NinePatch::draw() {
    Size size = getContentSize();
    if (!texture_ || size.width <= 0 || size.height <= 0) return;
    Cuts across(size.width, part_.x, part_.width, centre_.x, centre_.width);
    Cuts down(size.height, part_.y, part_.height, centre_.y, centre_.height);
    float width = float(texture_->getWidth()), height = float(texture_->getHeight());
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            if (row == 1 && column == 1 && !centreShown_) continue;
            const float *x = across.place + column, *y = down.place + row;
            const float *u = across.pixel + column, *v = down.pixel + row;
            Rect box(x[0], size.height - y[1], x[1] - x[0], y[1] - y[0]);
            if (box.isEmpty()) continue;
            renderer().quad(texture_, box,
                            {u[0] / width, v[0] / height, (u[1] - u[0]) / width, (v[1] - v[0]) / height},
                            tint());
        }
    }
}

}  // namespace engine
