// Pictures in the tree.
#include "engine/sprite.h"

#include "engine/texture_cache.h"

namespace engine {

SpriteFrame* SpriteFrame::create(Texture* texture, const Rect& area) {
    auto* frame = new SpriteFrame;
    frame->texture_ = texture;
    frame->area_ = area;
    frame->autorelease();
    return frame;
}

Sprite* Sprite::create() {
    return make<Sprite>();
}
Sprite* Sprite::create(const XString& file) {
    return make<Sprite>(file);
}
Sprite* Sprite::create(const XString& file, const Rect& area) {
    return make<Sprite>(file, area);
}
Sprite* Sprite::create(Texture* texture) {
    return make<Sprite>(texture);
}
Sprite* Sprite::create(Texture* texture, const Rect& area) {
    return make<Sprite>(texture, area);
}

Sprite::Sprite() {
    setAnchorPoint({0.5f, 0.5f});
}

bool Sprite::init() {
    setTexture(nullptr);
    return true;
}

bool Sprite::init(const XString& file) {
    Texture* texture = textures().load(file);
    return texture && init(texture);
}

bool Sprite::init(const XString& file, const Rect& area) {
    Texture* texture = textures().load(file);
    return texture && init(texture, area);
}

bool Sprite::init(Texture* texture) {
    setTexture(texture);
    return true;
}

bool Sprite::init(Texture* texture, const Rect& area) {
    texture_ = texture;
    setTextureRect(area);
    return true;
}

void Sprite::setTexture(Texture* texture) {
    texture_ = texture;
    if (texture) setTextureRect({0, 0, float(texture->getWidth()), float(texture->getHeight())});
}

// A rectangle may reach beyond the picture: there is nothing to draw there.
void Sprite::setTextureRect(const Rect& area) {
    area_ = area;
    if (texture_) {
        const Size whole{float(texture_->getWidth()), float(texture_->getHeight())};
        const Rect there = area.intersection(Rect({}, whole));
        box_ = {there.x - area.x, area.top() - there.top(), there.width, there.height};
        part_ = {there.x / whole.width, there.y / whole.height, there.width / whole.width,
                 there.height / whole.height};
    }
    setContentSize(area.size());
}

Point Sprite::getTextureCoordinate() const {
    return texture_ ? Point{area_.x / float(texture_->getWidth()), area_.y / float(texture_->getHeight())}
                    : Point{};
}

void Sprite::setFrame(SpriteFrame* frame) {
    if (frame) init(frame->getTexture(), frame->getArea());
}

void Sprite::draw() {
    if (!texture_) return;
    renderer().quad(texture_, box_, part_, tint(), blend_, getUsedShader());
}

}  // namespace engine
