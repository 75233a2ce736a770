// Builds a shape's particle system once its picture is there.
#include "Classes/map/particle_shape.h"

#include "Classes/att/xml_fields.h"
#include "Classes/map/shape_function.h"
#include "foundation/content.h"
#include "foundation/path.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr float kSmallestBox = 32;

}  // namespace

XString ParticleShape::ParseParticleTextureFile(const XString& file) {
    XmlParse document;
    const XmlNode* list =
        LoadXmlFromFile(document, file, false, true) ? document.FindFirstNode("dict") : nullptr;
    if (!list) return {};
    bool isNext = false;
    for (const auto& entry : list->children()) {
        if (entry->isComment()) continue;
        if (isNext)
            return entry->name == "string" ? _tovicFileFixupPathExA(file + "/../" + entry->text, false)
                                           : XString();
        isNext = entry->name == "key" && entry->text == "textureFileName";
    }
    return {};
}

ParticleShape::ParticleShape(const ParticleShape& other)
    : Shape(other), anchor_(other.anchor_), scale_(other.scale_) {
    set_ParticleSysFile(other.m_strFile, true);
}

REF<Shape> ParticleShape::Clone() const {
    return ShapeFunction::joinOwner(new ParticleShape(*this));
}

const XString& ParticleShape::set_ParticleSysFile(const XString& file, bool async) {
    if (file == m_strFile) return m_strFile;
    m_strFile = file;
    if (async) {
        AsynchLoadTexture(ParseParticleTextureFile(file), 0, nullptr);
    } else {
        OnAsynchLoadFinished(nullptr, {}, 0, nullptr);
    }
    return m_strFile;
}

void ParticleShape::reload() {
    set_ParticleSysFile(std::exchange(m_strFile, {}), true);
}

// The system finds its texture in the cache.
void ParticleShape::OnAsynchLoadFinished(engine::Texture*, const XString& path, int, XmlNode*) {
    dropSystem();
    engine::ParticleSystem* system =
        m_strFile.IsEmpty() ? nullptr : engine::ParticleSystem::create(m_strFile);
    if (!system) return;
    if (system->getTexture() && ShapeFunction::isTooLarge(*system->getTexture()))
        return engine::textures().remove(path);

    system_ = system;
    system->setAnchorPoint(anchor_);
    system->setPosition(Location);
    system->setVisible(get_Visible());
    UpdateScale(get_LayerScale());
    if (engine::Node* parent = get_OwnerNode()) parent->addChild(system, get_Depth());
}

void ParticleShape::dropSystem() {
    ShapeFunction::takeAway(system_);
    system_ = nullptr;
}

void ParticleShape::onEnter() {
    if (!system_) reload();
}

void ParticleShape::onExit() {
    dropSystem();
}

void ParticleShape::Detach() {
    dropSystem();
    Shape::Detach();
}

float ParticleShape::get_Duration() const {
    return system_ ? system_->getDuration() : -1;
}

void ParticleShape::set_Visible(int visible) {
    Shape::set_Visible(visible);
    if (system_) system_->setVisible(get_Visible());
}

void ParticleShape::set_Location(Point point, int) {
    Location = point;
    ShapeFunction::place(*this, system_);
}

void ParticleShape::set_ZBias(int bias) {
    ZBias = bias;
    ShapeFunction::setDepth(*this, system_);
}

void ParticleShape::set_AnchorPoint(Point fraction) {
    anchor_ = fraction;
    if (!system_) return;
    system_->setAnchorPoint(fraction);
    updateBoundBox(scale_);
}

void ParticleShape::set_Scale(float scale) {
    scale_ = scale;
    UpdateScale(get_LayerScale());
}

void ParticleShape::UpdateScale(float layerScale) {
    if (!system_) return;
    system_->setScale(scale_ * layerScale);
    updateBoundBox(scale_ * layerScale);
}

void ParticleShape::updateBoundBox(float scale) {
    const float side = std::max(system_->getStartSize(), kSmallestBox) * scale;
    boundBox = {anchor_ * -side, {side, side}};
}

int ParticleShape::HitTest(Point point) {
    return Shape::HitTest(point) ? kHit : kMiss;
}

int ParticleShape::SerializeXml(XmlNode& node, int read) {
    XmlFields x(node, read);
    x("Flags", Flags)("Name", Name)("Location", Location)("ZBias", ZBias);
    x("AnchorPoint", anchor_)("Scale", scale_)("m_strFile", m_strFile);
    if (read) reload();
    return 1;
}

// ---- the outline

ParticleBox* ParticleBox::create(ParticleShape* shape) {
    if (!shape) return nullptr;
    auto* box = engine::make<ParticleBox>();
    box->shape_ = shape;
    return box;
}

void ParticleBox::draw() {
    const engine::Rect box = shape_->get_BoundBox();
    const Point outline[] = {
        box.origin(), {box.right(), box.y}, {box.right(), box.top()}, {box.x, box.top()}, box.origin()};
    const Point cross[] = {{0, -6}, {0, 6}, {-6, 0}, {6, 0}};
    engine::Renderer& pen = engine::renderer();
    pen.setLineColour(0xFFFF00FF);
    pen.setLineWidth(4);
    pen.strip(outline, 4);
    pen.setLineWidth(1);
    pen.segments(cross, 2);
}

}  // namespace Tarnhold
