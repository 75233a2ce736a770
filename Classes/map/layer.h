// One of a map's eight planes: a background, the shapes that live on it and, on the ground, where units walk.
#pragma once

#include <vector>

#include "Classes/map/shape.h"
#include "engine/node.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class ActionShape;
class BattleNpcAttribute;
class MonsterShape;
class NavigateMeth;
class PopulaceAttribute;
class PopulaceFunctionEffector;
class PopulaceShape;
class WalkTile;

struct ShapeHit {
    REF<Shape> shape;
    bool passThrough = false;  // the flag of the layer that was asked
};

class Layer : public AuxIUnknown<Layer> {
public:
    enum Flag : int32_t { kVisible = 1, kPassThrough = 2 };
    static constexpr float kTileSize = 32;  // points at scale 1

    // The residents and monsters that the map's file places here.
    struct NpcData {
        PopulaceShape* shape = nullptr;
        const PopulaceAttribute* record = nullptr;
        REF<PopulaceFunctionEffector> effector;
    };
    struct MonsterData {
        MonsterShape* shape = nullptr;
        const BattleNpcAttribute* record = nullptr;
    };

    Layer();
    Layer(const Layer&) = delete;
    ~Layer() override;

    void Attach(engine::Node* parent);
    void Detach();  // empties it; its node stays where it is
    engine::Node* get_Node() const { return node_; }
    void onEnter();
    void onExit();

    void AddShape(Shape* shape);  // becomes its owner and holds it
    void RemoveShape(Shape* shape);
    REF<Shape> TakeShape(Shape* shape);  // out of the list, but not detached: it goes to another layer
    void RemoveAllShapes();
    const std::vector<REF<Shape>>& get_Shapes() const { return shapes_; }
    // The foremost unit's figure under a point of the layer, among the shapes from that index on. A tap goes
    // through those that don't take it.
    using TakesTap = bool (*)(const ActionShape& figure);
    ShapeHit HitTest(engine::Point point, int& index, TakesTap takesTap = nullptr) const;

    // World is the space of the map's host. Tiles are (0, 0) without a walk tile.
    engine::Point LayerToWorld(engine::Point point) const;
    engine::Point WorldToLayer(engine::Point point) const;
    void LayerToTile(engine::Point point, float& x, float& y) const;
    void LayerToTile(engine::Point point, int& x, int& y) const;
    template <class Number>
    void WorldToTile(engine::Point point, Number& x, Number& y) const {
        LayerToTile(WorldToLayer(point), x, y);
    }

    WalkTile* get_WalkTile() const;
    void set_WalkTile(WalkTile* tile);
    void ResetTiles(unsigned width, unsigned height);
    NavigateMeth* get_Navigate() const { return navigate_.get(); }  // null until a walk tile was read

    bool get_Visible() const { return flags_ & kVisible; }
    void set_Visible(int visible);
    const XString& get_Background() const { return background_; }
    void set_Background(const XString& file);
    float get_Scale() const { return scale_; }
    void set_Scale(float scale);
    float get_Distance() const { return distance_; }
    void set_Distance(float distance);
    void UpdateBackgroundScale();
    void UpdateShapeScale();
    void UpdateShapeColor();

    int SerializeXml(XmlNode& node, int read);
    int SerializeXmlWithShape(XmlNode& node, int read);

    XString Name;
    int zBase = 0;  // of its node under the host
    std::vector<NpcData> npcs;
    std::vector<MonsterData> monsters;

private:
    void readWalkTile(XmlNode* element);
    void readShape(XmlNode& element);

    std::vector<REF<Shape>> shapes_;
    int32_t flags_ = 0;
    XString background_;
    float scale_ = 1, distance_ = 100;
    stl::shared_ptr<NavigateMeth> navigate_;
    engine::Held<engine::Node> node_;
    engine::Weak<engine::Node> backgroundSprite_;
    engine::Held<WalkTile> walkTile_;
};

}  // namespace Tarnhold
