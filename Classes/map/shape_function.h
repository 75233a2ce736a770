// What the kinds of shapes share, and effects that show once and remove themselves.
#pragma once

#include <cstdint>

#include "engine/values.h"
#include "foundation/refobject.h"
#include "foundation/xstring.h"

namespace engine {
class Action;
class Node;
class Sprite;
class Texture;
}  // namespace engine

namespace Tarnhold {
class Layer;
class Shape;
}  // namespace Tarnhold

namespace Tarnhold::ShapeFunction {

// The time of day in milliseconds.
int64_t GetTime();

// Plays a .prt or .tpxml file once, or shows a picture for a frame. The callback runs when it has gone.
void AddDelayRemoveShape(engine::Node* node, const XString& file, engine::Point point, int zOffset,
                         float scale, bool mirror);
void AddDelayRemoveShapeEx(engine::Node* node, const XString& file, engine::Point point, int zOffset,
                           float scale, bool mirror, engine::Action* callback);

// A Shape::Hit. The box is relative to the location.
int HitTestByTexture(engine::Point point, engine::Point location, const engine::Sprite* sprite,
                     const engine::Rect& box);
void UpdateBoundBox(const engine::Sprite* sprite, engine::Rect& box);
inline void SetAssistSprite(engine::Sprite*) {}
// 0 without a layer to go to.
int MoveShapeAndSpriteToAnotherLayer(engine::Sprite* sprite, Shape* shape, Layer* from, Layer* to);

// An empty sprite at the shape's place, under its owner's node if there is one.
engine::Sprite* makeSprite(const Shape& shape);
// For a shape's node, which may be null: moves it to the shape's location and depth, or only to the depth.
// Away from a layer a node keeps the z that it was given.
void place(const Shape& shape, engine::Node* node);
void setDepth(const Shape& shape, engine::Node* node);
// Ends the node's actions and takes it out of the tree.
void takeAway(engine::Node* node);
// Puts a new copy of a shape on the layer of its original.
REF<Shape> joinOwner(Shape* copy);

// A place that a false message names may lie beyond every map, and beyond what whole numbers can tell.
engine::Point onAnyMap(engine::Point point);

bool hasExtension(const XString& file, const char* extension);  // in any case
bool isTooLarge(const engine::Texture& texture);                // for the phones that the game runs on

}  // namespace Tarnhold::ShapeFunction
