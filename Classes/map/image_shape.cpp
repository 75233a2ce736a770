// Loads a shape's picture in the background, and sizes it.
#include "Classes/map/image_shape.h"

#include "Classes/att/xml_fields.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/composites.h"
#include "foundation/content.h"

using engine::Point;
using engine::Size;

namespace Tarnhold {

namespace {

constexpr int kWholeTexture = 0, kPartOfTexture = 256;

}  // namespace

ImageShape::ImageShape() = default;
ImageShape::~ImageShape() = default;

ImageShape::ImageShape(const ImageShape& other)
    : Shape(other), m_strFile(other.m_strFile), look_(other.look_) {
    load();
}

REF<Shape> ImageShape::Clone() const {
    return ShapeFunction::joinOwner(new ImageShape(*this));
}

// ---- the picture

const XString& ImageShape::set_SpriteFile(const XString& file) {
    if (file != m_strFile) {
        m_strFile = file;
        Reload();
    }
    return m_strFile;
}

void ImageShape::Reload() {
    look_.showSize = {};
    load();
}

void ImageShape::load() {
    dropSprite();
    duration_ = 0;
    sprite_ = ShapeFunction::makeSprite(*this);
    if (ShapeFunction::hasExtension(m_strFile, "pic")) {
        loadPart();
    } else if (ShapeFunction::hasExtension(m_strFile, "tpxml")) {
        loadAnimation();
    } else {
        loadTexture(m_strFile, kWholeTexture, nullptr);
    }
}

void ImageShape::loadPart() {
    XmlParse document;
    if (!LoadXmlFromFile(document, m_strFile, false, true)) return;
    const auto element =
        std::ranges::find_if(document.children(), [](auto& child) { return !child->isComment(); });
    if (element == document.children().end()) return;
    XmlFields x(**element, true);
    x("StartX", part_.x)("StartY", part_.y)("Width", part_.width)("Height", part_.height);
    loadTexture(x.node.FindAttribValue("File"), kPartOfTexture, nullptr);
}

void ImageShape::loadAnimation() {
    const TpxmlFile file = TpxmlFile::read(m_strFile);
    duration_ = file.duration();
    if (file.document) loadTexture(file.texture, kWholeTexture, file.document.get());
}

void ImageShape::loadTexture(const XString& path, int kind, XmlNode* animation) {
    texturePath_ = path;
    AsynchLoadTexture(path, kind, animation);
}

// The picture of a former file may arrive after that of the present one.
void ImageShape::OnAsynchLoadFinished(engine::Texture* texture, const XString& path, int value,
                                      XmlNode* node) {
    if (!sprite_ || !texture || path != texturePath_) return;
    textureScale = 1;
    if (node) {
        play(*node, texture);
    } else if (value & kPartOfTexture) {
        const float width = float(texture->getWidth()), height = float(texture->getHeight());
        sprite_->init(texture,
                      {part_.x * width, part_.y * height, part_.width * width, part_.height * height});
    } else {
        sprite_->init(texture);
    }
    pictureSize_ = sprite_->getContentSize();
    if (look_.showSize.width == 0 || look_.showSize.height == 0) look_.showSize = pictureSize_ * textureScale;
    if (!animation_) sprite_->setAnchorPoint(look_.anchor);
    sprite_->setPosition(Location);
    sprite_->setVisible(get_Visible());
    UpdateScale(get_LayerScale());
}

void ImageShape::play(XmlNode& description, engine::Texture* texture) {
    auto* animation = engine::make<TpxmlAnimate>();
    if (!animation->InitFromXml(description, texture, -1)) return;
    textureScale = animation->get_Scale();
    sprite_->stopAction(animation_);
    animation_ = engine::RepeatForever::create(animation);
    animation->playOn(*sprite_, animation_);
}

void ImageShape::dropSprite() {
    ShapeFunction::takeAway(sprite_);
    sprite_ = nullptr;
    animation_ = nullptr;
    texturePath_ = {};
    pictureSize_ = {};
}

void ImageShape::onEnter() {
    if (!sprite_) load();
}

void ImageShape::onExit() {
    dropSprite();
}

void ImageShape::Detach() {
    dropSprite();
    Shape::Detach();
}

void ImageShape::SetOwner(Layer* layer) {
    if (!ShapeFunction::MoveShapeAndSpriteToAnotherLayer(sprite_, this, owner, layer)) return;
    owner = layer;
    Reload();
}

// ---- place and size

void ImageShape::set_Visible(int visible) {
    Shape::set_Visible(visible);
    if (sprite_) sprite_->setVisible(get_Visible());
}

void ImageShape::set_Location(Point point, int) {
    Location = point;
    ShapeFunction::place(*this, sprite_);
}

void ImageShape::set_ZBias(int bias) {
    ZBias = bias;
    ShapeFunction::setDepth(*this, sprite_);
}

void ImageShape::set_AnchorPoint(Point fraction) {
    look_.anchor = fraction;
    if (sprite_ && !animation_) sprite_->setAnchorPoint(fraction);
    if (owner) ShapeFunction::UpdateBoundBox(sprite_, boundBox);
}

engine::Rect ImageShape::get_BoundBox() const {
    engine::Rect box = boundBox;
    if (animation_) ShapeFunction::UpdateBoundBox(sprite_, box);
    return box;
}

int ImageShape::HitTest(Point point) {
    return ShapeFunction::HitTestByTexture(point, Location, sprite_, get_BoundBox());
}

void ImageShape::UpdateScale(float layerScale) {
    if (!sprite_) return;
    const auto along = [&](bool mirrored, float shown, float picture) {
        const float fit = look_.ignoreShow || picture == 0 ? textureScale : shown / picture;
        return (mirrored ? -fit : fit) * layerScale * look_.constantScale;
    };
    sprite_->setScale(along(look_.mirrorX, look_.showSize.width, pictureSize_.width),
                      along(look_.mirrorY, look_.showSize.height, pictureSize_.height));
    ShapeFunction::UpdateBoundBox(sprite_, boundBox);
}

float ImageShape::get_Scale() const {
    const float natural = pictureSize_.width * textureScale;
    return natural != 0 ? look_.showSize.width / natural : 1;
}

void ImageShape::set_Scale(float scale) {
    if (sprite_) set_ShowSize(pictureSize_ * textureScale * scale);
}

int ImageShape::SerializeXml(XmlNode& node, int read) {
    Point size{look_.showSize.width, look_.showSize.height};
    XmlFields x(node, read);
    x("Flags", Flags)("Name", Name)("Location", Location)("ZBias", ZBias)("AnchorPoint", look_.anchor);
    x("m_strFile", m_strFile)("ConstantScale", look_.constantScale);
    x("MirrorX", look_.mirrorX)("MirrorY", look_.mirrorY)("IgnoreShow", look_.ignoreShow)("Size", size);
    if (!read) return 1;
    if (std::abs(look_.constantScale) < 0.000001f) look_.constantScale = 1;
    look_.showSize = {size.x, size.y};
    load();
    return 1;
}

}  // namespace Tarnhold
