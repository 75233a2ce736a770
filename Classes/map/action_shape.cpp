// A figure's life on its layer: its sprite, its place, and its element in a map file.
#include "Classes/map/action_shape.h"

#include "Classes/att/role_attribute.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/qx_unit.h"
#include "engine/action.h"
#include "foundation/content.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr float kLeastScale = 0.00001f;  // less in a file means that none was chosen

}  // namespace

ActionShape::ActionShape() = default;

ActionShape::ActionShape(const ActionShape& other)
    : Shape(other),
      colourShift(other.colourShift),
      flipped_(other.flipped_),
      faceLeft_(other.faceLeft_),
      scale_(other.scale_) {
    set_SpriteFile(other.m_strFile, true);
}

// The actions that run on the sprite point at this shape.
ActionShape::~ActionShape() {
    dropSprite();
    dropShadow();
}

REF<Shape> ActionShape::Clone() const {
    return ShapeFunction::joinOwner(new ActionShape(*this));
}

// ---- the sprite

void ActionShape::set_SpriteFile(const XString& file, bool async) {
    if (file == m_strFile) return;
    m_strFile = file;
    bodyWidth_ = -1;
    XmlParse list;
    if (!LoadXmlFromFile(list, file, true, true)) return;
    acts_.clear();
    for (const auto& element : list.children()) {
        if (element->isComment()) continue;
        ActionAttribute entry;
        entry.SerializeXml(*element, 1);
        acts_[entry.Name].path = entry.file;
    }
    buildSprite(async);
}

void ActionShape::reload() {
    set_SpriteFile(std::exchange(m_strFile, {}), true);
}

// A figure that changes its looks keeps its sprite, with all that hangs on it, and the former looks until the
// new ones are there. The colours come before the act, which may want to glow.
void ActionShape::buildSprite(bool async) {
    if (!sprite_) sprite_ = ShapeFunction::makeSprite(*this);
    highlighted_ ? SetBlendLighten() : SetBlendDefault();
    SetGray(gray_);

    const XString act = endsInIdle_ ? Act::Idle : actName_;  // what was to be played once is over
    actName_.Empty();
    if (!set_ActName(act, true, async, 0)) set_ActName(Act::Idle, true, async, 0);
    if (const auto self = unit.lock()) self->ShowNameLabel();
    showFlip();
    set_Visible(get_Visible());
}

void ActionShape::dropSprite() {
    ShapeFunction::takeAway(sprite_);
    sprite_ = nullptr;
    action_ = nullptr;
}

void ActionShape::onEnter() {
    if (!sprite_) reload();
    if (const auto self = unit.lock()) self->ReloadIndicatorEffect();
}

void ActionShape::onExit() {
    dropSprite();
    if (const auto self = unit.lock()) self->ClearOtherShow();
}

void ActionShape::Detach() {
    dropSprite();
    dropShadow();
    Shape::Detach();
}

void ActionShape::SetOwner(Layer* layer) {
    if (!ShapeFunction::MoveShapeAndSpriteToAnotherLayer(sprite_, this, owner, layer)) return;
    owner = layer;
    reload();
}

// ---- its place

void ActionShape::set_Visible(int visible) {
    Shape::set_Visible(visible);
    const bool shown = get_Visible();
    if (sprite_) sprite_->setVisible(shown);
    if (shadow_) shadow_->setVisible(shown);
    const auto self = unit.lock();
    if (!self) return;
    if (engine::Node* name = self->get_NameRoot()) name->setVisible(shown);
    // A pet's figure may count as its owner's, too.
    if (ActionShape* pet = self->GetPetActionShape(); pet && pet != this) pet->set_Visible(shown);
}

void ActionShape::set_Location(Point point, int heightOffset) {
    Location = point = ShapeFunction::onAnyMap(point);
    ShapeFunction::place(*this, sprite_);
    if (!shadow_) return;
    shadow_->setPosition({point.x, point.y + float(heightOffset)});
    shadow_->setZ(shadowDepth());
}

void ActionShape::set_ZBias(int bias) {
    ZBias = bias;
    ShapeFunction::setDepth(*this, sprite_);
}

engine::Rect ActionShape::get_BoundBox() const {
    engine::Rect box = boundBox;
    if (action_) ShapeFunction::UpdateBoundBox(sprite_, box);
    return box;
}

int ActionShape::HitTest(Point point) {
    if (Flags & kNoHitTest) return kMiss;
    return ShapeFunction::HitTestByTexture(point, Location, sprite_, get_BoundBox());
}

// ---- map files

int ActionShape::SerializeXml(XmlNode& node, int read) {
    XmlFields x(node, read);
    x("Flags", Flags)("Location", Location)("ZBias", ZBias);
    x("m_strFile", m_strFile)("ActName", actName_)("Scale", scale_);
    if (!read) return 1;
    if (scale_ < kLeastScale) scale_ = 1;
    reload();
    UpdateScale(get_LayerScale());
    return 1;
}

bool ActionShape::placementFields(XmlFields& x) {
    x("Flags", Flags);
    if (Flags & kLeftOut) return false;
    x("Location", Location)("ZBias", ZBias)("Scale", scale_);
    return true;
}

void ActionShape::afterReading() {
    set_Scale(scale_ > kLeastScale ? scale_ : 1);
    showFlip();
}

void ActionShape::showRole(const RoleAttribute& record, const XString& act) {
    colourShift = ColourShift::of(record);
    set_SpriteFile(record.action, true);
    if (!set_ActName(act, true, true, 0)) set_ActName(Act::Idle, true, true, 0);
}

}  // namespace Tarnhold
