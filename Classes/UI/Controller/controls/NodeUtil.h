// Whether a node is shown, and where. Sizes, scales and places it by another one, and gives it a background.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "foundation/xstring.h"

namespace Tarnhold {

// Where a control keeps its background, unless its type says otherwise.
constexpr int kBackgroundZ = -2, kBackgroundTag = -3;

namespace NodeUtil {

bool isShown(const engine::Node* node);  // on stage, and neither it nor what holds it is hidden
engine::Rect boxOf(const engine::Node& node);  // in the world

// ---- By a reference node: so many points, plus such a share of the reference's size

// refSize serves without a node. A ratio above 0 makes the height that share of the width, one below 0 the
// width that share of the height.
engine::Size getSizeWithRefNode(const engine::Node* refNode, engine::Size refSize, float addW, float addH,
                                float mulW, float mulH, float ratio = 0);
bool setSizeWithRefNode(engine::Node* node, const engine::Node* refNode, engine::Size refSize, float addW,
                        float addH, float mulW, float mulH, float ratio = 0);
// Type 1 fits both sides, 2 the width and 3 the height with one scale. False for a side of no length.
constexpr int kBothSides = 1;
bool setScaleWithRefNode(engine::Node* node, const engine::Node* refNode, int type, float addW, float addH,
                         float mulW, float mulH);
// Lays a point of the node onto a point of the reference. The codes are a keypad's: 1 bottom left, 5 centre,
// 9 top right. The shares are of sizeNode.
bool setPosWithRefNode(engine::Node* node, const engine::Node* refNode, const engine::Node* sizeNode,
                       int refCode, int selfCode, float x = 0, float y = 0, float mulX = 0, float mulY = 0);

// ---- Backgrounds: a child that covers the node's box and the insets {left, bottom, right, top} around it
// A picture that loads later replaces the child with that tag when it comes, unless another one was asked for
// meanwhile. An empty path removes the child.

bool createBgImageNoDelay(engine::Node* node, const XString& path, const engine::Rect& insets = {},
                          int z = kBackgroundZ, int tag = kBackgroundTag, bool grey = false);
bool createBgImage(engine::Node* node, const XString& path, const engine::Rect& insets = {},
                   int z = kBackgroundZ, int tag = kBackgroundTag, bool grey = false, bool now = false);
// A nine-patch.
bool createBgImage(engine::Node* node, const XString& path, const engine::Rect& textureRect,
                   const engine::Rect& capInsets, const engine::Rect& insets, int z, int tag);
// A part of a picture, at once, beside any child with that tag.
bool createBgImage(engine::Node* node, const XString& path, const engine::Rect& textureRect,
                   const engine::Rect& insets, int z, int tag);
// Lets a nine-patch grow as its node has grown from oldSize.
bool updateBgImageSize(engine::Node* node, engine::Size oldSize, int tag = kBackgroundTag);
void resizeWithBackground(engine::Node* node, engine::Size size);
engine::Node* getBgImg(const engine::Node* node, int tag = kBackgroundTag);

}  // namespace NodeUtil
}  // namespace Tarnhold
