// One visible thing on a layer of a map: a picture, a figure, particles.
#pragma once

#include "engine/values.h"
#include "foundation/refobject.h"
#include "foundation/xstring.h"

struct _GUID;

namespace engine {
class Node;
class Texture;
}  // namespace engine

namespace tovic_singlebyte {
class XmlNode;
}
using tovic_singlebyte::XmlNode;

namespace Tarnhold {

class Layer;

// What a map file calls the classes.
namespace ShapeClassID {
constexpr uint64_t Image = 0xcf00a0da50b59577, Action = 0x860c39ad50bd7dfd, Particle = 0x6dba452850bf246e,
                   Populace = 0x344be80050f68849, Monster = 0x71fcd4935257a114;
}

class Shape : public AuxIUnknown<Shape> {
public:
    enum Flag : int32_t { kVisible = 1, kNoHitTest = 8, kLeftOut = 256, kNoShadow = 512 };
    enum Hit : int { kMiss = 0, kInBoundBox = 1, kHit = 2 };

    // Owned by the layer, but not yet in its list. Null for an unknown id and for a layer without a node.
    static REF<Shape> makeShapeFromClassID(Layer* layer, uint64_t classId);
    // These three are in the layer's list. Null when there is nothing to show.
    static REF<Shape> makeShapeFromFile(Layer* layer, const char* path);
    static REF<Shape> makeShapeFromPopulace(Layer* layer, const _GUID& guid);
    static REF<Shape> makeShapeFromMonster(Layer* layer, const _GUID& guid);

    virtual uint64_t get_ClassID() const = 0;
    virtual void set_Visible(int visible) { Flags = (Flags & ~kVisible) | (visible & kVisible); }
    virtual void set_Location(engine::Point point, int /*heightOffset*/ = 0) { Location = point; }
    virtual void set_ZBias(int bias) = 0;
    virtual engine::Rect get_BoundBox() const { return boundBox; }
    virtual int HitTest(engine::Point point);  // in the layer's space; a Hit
    virtual REF<Shape> Clone() const = 0;
    virtual void Detach() { owner = nullptr; }
    virtual void UpdateScale(float /*layerScale*/) {}
    virtual void UpdateShapeColor() {}
    virtual int SerializeXml(XmlNode& node, int read) = 0;
    virtual void onEnter() {}
    virtual void onExit() {}
    virtual void OnAsynchLoadFinished(engine::Texture*, const XString& /*path*/, int /*value*/, XmlNode*) {}
    virtual void SetOwner(Layer*) {}

    engine::Point get_Location() const { return Location; }
    int get_Visible() const { return Flags & kVisible; }
    float get_LayerScale() const;
    XString get_OwnerName() const;
    engine::Node* get_OwnerNode() const;  // the parent of its sprite; null without an attached owner
    int get_Depth() const;                // the z of its sprite: lower on the screen is nearer

    // Calls OnAsynchLoadFinished with these arguments: at once when the texture is cached, else in a later
    // frame, with a null texture when it can't be loaded. The shape and the node live until then.
    void AsynchLoadTexture(const XString& path, int value, XmlNode* node);

    int32_t Flags = kVisible;
    XString Name;
    int32_t ZBias = 0;
    Layer* owner = nullptr;
    engine::Point Location;
    engine::Rect boundBox{0, 0, 100, 100};  // relative to the location
    float textureScale = 1;                 // of the picture as designed to its texture
};

}  // namespace Tarnhold
