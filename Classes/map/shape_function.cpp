// Boxes and hits of sprites, their places on layers, and effects that show once.
#include "Classes/map/shape_function.h"

#include <strings.h>

#include <algorithm>

#include "Classes/map/effect_actions.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/layer.h"
#include "Classes/map/particle_shape.h"
#include "engine/actions.h"
#include "engine/scheduler.h"
#include "foundation/path.h"

using engine::Point;

namespace Tarnhold::ShapeFunction {

namespace {

// An animation loops: it goes a little early, or its first frame would flash up again.
constexpr float kSecondsBeforeTheLoop = 0.04f;

// Both give what waits for the effect's end and removes it.
engine::Action* showParticles(engine::Node& node, const XString& file, Point point, int zOffset, float scale,
                              bool mirror) {
    const REF<ParticleShape> shape(new ParticleShape);
    shape->set_ParticleSysFile(file, false);
    shape->set_Location(point);
    shape->set_Scale(scale);
    if (engine::Node* system = shape->get_ParticleSystem()) {
        node.addChild(system, shape->get_Depth() + zOffset);
        if (mirror) system->setScaleX(-system->getScaleX());
    }
    return engine::Sequence::create(engine::Delay::create(shape->get_Duration()),
                                    RemoveParticleShapeAction::create(shape.get()));
}

engine::Action* showPicture(engine::Node& node, const XString& file, Point point, int zOffset, float scale,
                            bool mirror) {
    const REF<ImageShape> shape(new ImageShape);
    shape->set_SpriteFile(file);
    shape->set_Location(point);
    shape->set_ConstantScale(scale);
    shape->set_MirrorX(mirror);
    if (engine::Node* sprite = shape->get_Sprite()) node.addChild(sprite, shape->get_Depth() + zOffset);
    const float seconds = float(shape->get_Duration()) * 0.001f - kSecondsBeforeTheLoop;
    return engine::Sequence::create(engine::Delay::create(seconds), RemoveShapeAction::create(shape.get()));
}

}  // namespace

int64_t GetTime() {
    return engine::clockMilliseconds();
}

void AddDelayRemoveShape(engine::Node* node, const XString& file, Point point, int zOffset, float scale,
                         bool mirror) {
    AddDelayRemoveShapeEx(node, file, point, zOffset, scale, mirror, nullptr);
}

void AddDelayRemoveShapeEx(engine::Node* node, const XString& file, Point point, int zOffset, float scale,
                           bool mirror, engine::Action* callback) {
    if (!node) return;
    const auto show = hasExtension(file, "prt") ? showParticles : showPicture;
    node->runAction(engine::Sequence::create(show(*node, file, point, zOffset, scale, mirror), callback));
}

int HitTestByTexture(Point point, Point location, const engine::Sprite* sprite, const engine::Rect& box) {
    const Point local = point - location;
    if (!sprite || !box.contains(local)) return Shape::kMiss;
    if (!sprite->getTexture()) return Shape::kInBoundBox;
    if (sprite->getScaleX() == 0 || sprite->getScaleY() == 0) return Shape::kMiss;

    const Point inSprite =
        Point{local.x / sprite->getScaleX(), local.y / sprite->getScaleY()} + sprite->getAnchorInPoints();
    const engine::Rect& area = sprite->getTextureRect();
    const bool solid = sprite->getTexture()->isSolidAt(
        int(area.x + inSprite.x), int(area.y + sprite->getContentSize().height - inSprite.y));
    return solid ? Shape::kHit : Shape::kInBoundBox;
}

void UpdateBoundBox(const engine::Sprite* sprite, engine::Rect& box) {
    if (!sprite) return;
    const Point scale{sprite->getScaleX(), sprite->getScaleY()}, anchor = sprite->getAnchorPoint();
    box.width = std::abs(scale.x * sprite->getContentSize().width);
    box.height = std::abs(scale.y * sprite->getContentSize().height);
    box.x = -box.width * (scale.x > 0 ? anchor.x : 1 - anchor.x);
    box.y = -box.height * (scale.y > 0 ? anchor.y : 1 - anchor.y);
}

int MoveShapeAndSpriteToAnotherLayer(engine::Sprite* sprite, Shape* shape, Layer* from, Layer* to) {
    if (!to) return 0;
    if (sprite) {
        if (from) sprite->removeFromParent();
        if (engine::Node* parent = to->get_Node()) parent->addChild(sprite, shape->get_Depth());
        to->AddShape(shape);
        if (from) from->TakeShape(shape);
    }
    shape->UpdateScale(to->get_Scale());
    return 1;
}

engine::Sprite* makeSprite(const Shape& shape) {
    engine::Sprite* sprite = engine::Sprite::create();
    SetAssistSprite(sprite);
    sprite->setPosition(shape.Location);
    sprite->setVisible(shape.get_Visible());
    if (engine::Node* parent = shape.get_OwnerNode()) parent->addChild(sprite, shape.get_Depth());
    return sprite;
}

void place(const Shape& shape, engine::Node* node) {
    if (!node) return;
    node->setPosition(shape.Location);
    setDepth(shape, node);
}

void setDepth(const Shape& shape, engine::Node* node) {
    if (engine::Node* parent = shape.get_OwnerNode()) parent->reorder(node, shape.get_Depth());
}

void takeAway(engine::Node* node) {
    if (!node) return;
    node->stopAllActions();
    node->removeFromParent();
}

REF<Shape> joinOwner(Shape* copy) {
    if (Layer* layer = copy->owner) {
        copy->UpdateScale(layer->get_Scale());
        layer->AddShape(copy);
    }
    return REF<Shape>(copy);
}

engine::Point onAnyMap(engine::Point point) {
    constexpr float kFarthest = 1e6f;
    return {std::clamp(point.x, -kFarthest, kFarthest), std::clamp(point.y, -kFarthest, kFarthest)};
}

bool hasExtension(const XString& file, const char* extension) {
    return strcasecmp(_tovicFileGetExtA(file), extension) == 0;
}

bool isTooLarge(const engine::Texture& texture) {
    return std::max(texture.getWidth(), texture.getHeight()) > 2048;
}

}  // namespace Tarnhold::ShapeFunction
