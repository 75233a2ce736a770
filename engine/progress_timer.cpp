// Shows a part of a picture by percentage.
#include "engine/progress_timer.h"

#include <numbers>

namespace engine {

namespace {

Rgba multiply(Rgba a, Rgba b) {
    auto product = [](int x, int y) { return uint8_t((x * y + 127) / 255); };
    return {product(a.r, b.r), product(a.g, b.g), product(a.b, b.b), product(a.a, b.a)};
}

}  // namespace

bool ProgressTimer::init(Sprite* picture) {
    setPicture(picture);
    return true;
}

void ProgressTimer::setPercentage(float percentage) {
    percentage_ = std::isnan(percentage) ? 0 : std::clamp(percentage, 0.0f, 100.0f);
}

void ProgressTimer::setPicture(Sprite* picture) {
    picture_ = picture;
    if (picture) setContentSize(getPictureSize());
}

Size ProgressTimer::getPictureSize() const {
    Size size = picture_->getContentSize();
    return {size.width * std::abs(picture_->getScaleX()), size.height * std::abs(picture_->getScaleY())};
}

void ProgressTimer::draw() {
    const Texture* texture = picture_ ? picture_->getTexture() : nullptr;
    if (!texture || percentage_ == 0) return;

    Size size = getPictureSize();
    Point corner = picture_->getTextureCoordinate();
    const Rect& pixels = picture_->getTextureRect();
    Rect area(corner.x, corner.y, pixels.width / texture->getWidth(), pixels.height / texture->getHeight());
    Rgba colour = multiply(tint(), {picture_->getColor(), picture_->getOpacity()});

    if (type_ == kRadial && percentage_ < 100) {
        drawSector(size, area, colour);
        return;
    }
    float part = percentage_ / 100;
    renderer().quad(texture, {0, 0, size.width * part, size.height},
                    {area.x, area.y, area.width * part, area.height}, colour, picture_->getBlend(),
                    picture_->getUsedShader());
}

// From the centre to the edge: one triangle for every corner that the hand has passed, and one to the hand
// itself.
void ProgressTimer::drawSector(Size size, const Rect& area, Rgba colour) const {
    const float full = 2 * std::numbers::pi_v<float>;
    float halfWidth = size.width / 2, halfHeight = size.height / 2;
    float hand = percentage_ / 100 * full, corner = std::atan2(halfWidth, halfHeight);

    auto vertex = [&](Point offset) {
        Point place{halfWidth + offset.x, halfHeight + offset.y};
        return Vertex{
            place,
            {area.x + area.width * place.x / size.width, area.y + area.height * (1 - place.y / size.height)},
            colour};
    };
    const float angles[] = {corner, full / 2 - corner, full / 2 + corner, full - corner, full};
    const Point edge[] = {{halfWidth, halfHeight},
                          {halfWidth, -halfHeight},
                          {-halfWidth, -halfHeight},
                          {-halfWidth, halfHeight},
                          {0, halfHeight}};
    Vertex quads[5 * 4];
    int count = 0;
    Point from{0, halfHeight};
    for (int i = 0; i < 5; ++i) {
        bool last = hand <= angles[i];
        Point to = edge[i];
        if (last) {
            float x = std::sin(hand), y = std::cos(hand);
            float reach =
                std::min(halfWidth / std::max(std::abs(x), 1e-6f), halfHeight / std::max(std::abs(y), 1e-6f));
            to = Point{x, y} * reach;
        }
        Vertex* quad = &quads[4 * count++];
        quad[0] = vertex({});
        quad[1] = vertex(from);
        quad[2] = quad[3] = vertex(to);
        if (last) break;
        from = to;
    }
    renderer().quads(picture_->getTexture(), quads, count, picture_->getBlend(), picture_->getUsedShader());
}

}  // namespace engine
