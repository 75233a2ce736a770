// A layer's nodes and shapes, its spaces, and its element in a map file.
#include "Classes/map/layer.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/map/monster_shape.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/walktile.h"
#include "Classes/unit/qx_unit.h"
#include "engine/scene.h"
#include "engine/sprite.h"
#include "foundation/log.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr int kWalkTileZ = 0x7ffffff;

}  // namespace

Layer::Layer() = default;

Layer::~Layer() {
    RemoveAllShapes();
    if (node_) node_->removeFromParent();
}

void Layer::Attach(engine::Node* parent) {
    if (!node_) {
        node_ = engine::Layer::create();
        node_->setVisible(get_Visible());
        parent->addChild(node_, zBase);
    }
    if (walkTile_ && !walkTile_->getParent()) node_->addChild(walkTile_, kWalkTileZ);
}

void Layer::Detach() {
    if (node_) node_->removeAllChildren();
    backgroundSprite_ = nullptr;
    RemoveAllShapes();
    navigate_ = nullptr;
}

// ---- shapes; what they do in these calls may add and remove others

void Layer::onEnter() {
    for (const auto& shape : std::vector(shapes_))
        shape->onEnter();
}

void Layer::onExit() {
    for (const auto& shape : std::vector(shapes_.rbegin(), shapes_.rend()))
        shape->onExit();
}

void Layer::UpdateShapeScale() {
    for (const auto& shape : std::vector(shapes_))
        shape->UpdateScale(scale_);
}

void Layer::UpdateShapeColor() {
    for (const auto& shape : shapes_)
        shape->UpdateShapeColor();
}

void Layer::AddShape(Shape* shape) {
    shape->owner = this;
    shapes_.push_back(REF<Shape>::share(shape));
}

void Layer::RemoveShape(Shape* shape) {
    if (const REF<Shape> held = TakeShape(shape)) held->Detach();
}

REF<Shape> Layer::TakeShape(Shape* shape) {
    const auto found = std::find(shapes_.begin(), shapes_.end(), shape);
    if (found == shapes_.end()) return nullptr;
    REF<Shape> held = std::move(*found);
    shapes_.erase(found);
    std::erase_if(npcs, [shape](const NpcData& npc) { return npc.shape == shape; });
    std::erase_if(monsters, [shape](const MonsterData& monster) { return monster.shape == shape; });
    return held;
}

void Layer::RemoveAllShapes() {
    npcs.clear();
    monsters.clear();
    for (const auto& shape : std::exchange(shapes_, {}))
        shape->Detach();
}

// A resident goes before a player, and of two alike the nearer. Other units rank like the one hit before
// them.
ShapeHit Layer::HitTest(Point point, int& index, TakesTap takesTap) const {
    ShapeHit hit{nullptr, (flags_ & kPassThrough) != 0};
    std::pair best{0, -1};
    int priority = 0;
    for (size_t i = size_t(index); i < shapes_.size(); ++i) {
        Shape& shape = *shapes_[i];
        if (shape.get_Visible() && shape.HitTest(point) == Shape::kHit) {
            const auto* figure = dynamic_cast<ActionShape*>(&shape);
            const auto unit = figure ? figure->unit.lock() : nullptr;
            if (!unit || (takesTap && !takesTap(*figure))) continue;
            if (unit->unitType == UnitType::Populace) priority = 1;
            if (unit->unitType == UnitType::Player) priority = 0;
            if (const std::pair rank{priority, shape.get_Depth()}; rank > best) {
                best = rank;
                hit.shape = shapes_[i];
            }
        }
        ++index;
    }
    return hit;
}

// ---- spaces

Point Layer::LayerToWorld(Point point) const {
    return node_ ? point + node_->getPosition() : point;
}

Point Layer::WorldToLayer(Point point) const {
    return node_ ? point - node_->getPosition() : point;
}

void Layer::LayerToTile(Point point, float& x, float& y) const {
    const float tile = walkTile_ ? scale_ * kTileSize : 0;
    x = tile != 0 ? point.x / tile : 0;
    y = tile != 0 ? point.y / tile : 0;
}

void Layer::LayerToTile(Point point, int& x, int& y) const {
    Point tile;
    LayerToTile(point, tile.x, tile.y);
    x = int(tile.x);
    y = int(tile.y);
}

// ---- properties

WalkTile* Layer::get_WalkTile() const {
    return walkTile_;
}

void Layer::set_WalkTile(WalkTile* tile) {
    if (tile == walkTile_) return;
    if (walkTile_) walkTile_->removeFromParent();
    walkTile_ = tile;
    if (!tile) return;
    if (tile->getParent()) showMessageBox("Classes/map/layer function:set_WalkTile line:264", "Assert error");
    tile->setPosition({});
    tile->setAnchorPoint({});
    tile->setVisible(false);
    UpdateBackgroundScale();
    if (node_) node_->addChild(tile, kWalkTileZ);
}

void Layer::ResetTiles(unsigned width, unsigned height) {
    if (walkTile_) walkTile_->setTiles(width, height, true);
}

void Layer::set_Visible(int visible) {
    flags_ = (flags_ & ~kVisible) | (visible & kVisible);
    if (node_) node_->setVisible(get_Visible());
}

void Layer::set_Background(const XString& file) {
    background_ = file;
    if (!node_) return;
    if (backgroundSprite_) backgroundSprite_->removeFromParent();
    backgroundSprite_ = file.IsEmpty() ? nullptr : engine::Sprite::create(file);
    if (!backgroundSprite_) return;
    backgroundSprite_->setAnchorPoint({});
    node_->addChild(backgroundSprite_.get(), 0);
    UpdateBackgroundScale();
}

void Layer::UpdateBackgroundScale() {
    if (backgroundSprite_) backgroundSprite_->setScale(scale_);
    if (walkTile_) walkTile_->setTileSize(engine::Size{kTileSize, kTileSize} * scale_);
}

void Layer::set_Scale(float scale) {
    scale_ = scale;
    UpdateBackgroundScale();
    UpdateShapeScale();
}

// The parallax divides by it, so 0 leaves the layer where it is.
void Layer::set_Distance(float distance) {
    if (distance != 0) distance_ = distance;
}

// ---- the file

int Layer::SerializeXml(XmlNode& node, int read) {
    float distance = distance_;
    XmlFields(node, read)("Flags", flags_)("Scale", scale_)("Distance", distance)("Background", background_);
    if (!read) return walkTile_ ? walkTile_->SerializeXml(*node.AddNode("walktile"), 0) : 1;

    if (!node.FindAttrib("Scale")) scale_ = 1;
    set_Distance(distance);
    if (walkTile_) readWalkTile(node.FindFirstNode("walktile"));
    npcs.clear();
    monsters.clear();
    set_Background(background_);
    set_Visible(get_Visible());
    return 1;
}

void Layer::readWalkTile(XmlNode* element) {
    if (element) {
        walkTile_->SerializeXml(*element, 1);
    } else {
        walkTile_->setTiles(0, 0, false);
    }
    UpdateBackgroundScale();
    navigate_ = stl::shared_ptr<NavigateMeth>::make();
    navigate_->Build(*walkTile_);
}

int Layer::SerializeXmlWithShape(XmlNode& node, int read) {
    if (read) {
        XmlFields(node, true).readEach("Shape", [this](XmlFields& x) { readShape(x.node); });
        return 1;
    }
    for (const auto& shape : shapes_) {
        XmlNode* element = node.AddNode("Shape");
        uint64_t classId = shape->get_ClassID();
        XmlFields(*element, false)("ClassID", classId);
        if (!shape->SerializeXml(*element, 0)) node.DelNode(element);
    }
    return 1;
}

void Layer::readShape(XmlNode& element) {
    uint64_t classId;
    XmlFields(element, true)("ClassID", classId);
    const REF<Shape> shape = Shape::makeShapeFromClassID(this, classId);
    if (!shape) return;
    if (!shape->SerializeXml(element, 1)) return shape->Detach();

    if (auto* npc = dynamic_cast<PopulaceShape*>(shape.get())) {
        if (auto* record = theAtt.table<PopulaceAttribute>().find(npc->get_idPopulace())) {
            XmlNode* function = element.FindFirstNode("Effector");
            npcs.push_back({npc, record, function ? PopulaceFunctionEffector::read(*function) : nullptr});
        }
    } else if (auto* monster = dynamic_cast<MonsterShape*>(shape.get())) {
        if (auto* record = theAtt.table<BattleNpcAttribute>().find(monster->get_idMonster()))
            monsters.push_back({monster, record});
    }
    AddShape(shape.get());
}

}  // namespace Tarnhold
