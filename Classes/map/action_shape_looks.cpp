// A figure's size, facing, colours and shadow. What its unit shows hangs on the sprite, and is scaled back so
// that it keeps its size and reads the right way round.
#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/scene.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/qx_unit.h"
#include "engine/actions.h"
#include "engine/scene.h"

namespace Tarnhold {

namespace {

constexpr char kShadowFile[] = "fx/shadow/shade.png";
constexpr int kFlushTag = 200;
constexpr engine::Rgb kGreyWeights{76, 150, 29}, kHighlight{66, 255, 255};
constexpr float kFadeSeconds = 0.05f;

float inverse(float scale) {
    return scale != 0 ? 1 / scale : 1;
}

}  // namespace

// ---- size and facing

void ActionShape::set_Scale(float scale) {
    scale_ = scale;
    UpdateScale(get_LayerScale());
}

void ActionShape::UpdateScale(float layerScale) {
    if (!sprite_) return;
    const float size = textureScale * scale_ * layerScale;
    sprite_->setScale(std::copysign(size, sprite_->getScaleX()), size);
    if (shadow_) shadow_->setScale(scale_ * layerScale * (bodyWidth_ > 0 ? bodyWidth_ : 1));
    ShapeFunction::UpdateBoundBox(sprite_, boundBox);
    keepNameUpright();
    if (const auto self = unit.lock()) self->SetEffectScale(inverse(textureScale));
}

void ActionShape::SetAnchor(float x, float y) {
    if (sprite_) sprite_->setAnchorPoint({x, y});
}

void ActionShape::SetFlip(bool flipped) {
    if (flipped == flipped_) return;
    flipped_ = flipped;
    showFlip();
}

void ActionShape::SetFaceLeftOrRight(bool left) {
    if (left == faceLeft_) return;
    faceLeft_ = left;
    SetFlip(!flipped_);
}

void ActionShape::showFlip() {
    if (!sprite_) return;
    const auto turn = [this](engine::Node& node) {
        node.setScaleX(std::copysign(node.getScaleX(), flipped_ ? -1.0f : 1.0f));
    };
    turn(*sprite_);
    keepNameUpright();
    if (const auto master = petOwner.lock(); master && master->get_PetNameRoot())
        turn(*master->get_PetNameRoot());
}

void ActionShape::keepNameUpright() {
    if (const auto self = unit.lock(); self && self->get_NameRoot())
        self->get_NameRoot()->setScale(inverse(sprite_->getScaleX()), inverse(sprite_->getScaleY()));
}

// ---- the shadow

void ActionShape::SetShadow(int z) {
    addShadow(sprite_ ? dynamic_cast<engine::Layer*>(sprite_->getParent()) : nullptr, z);
}

void ActionShape::SetShadow(Scene* scene) {
    if (scene) addShadow(scene->get_Layer(Layer_Ground)->get_Node(), shadowDepth());
}

void ActionShape::addShadow(engine::Node* parent, int z) {
    if (!parent || (Flags & kNoShadow)) return;
    dropShadow();
    shadow_ = engine::Sprite::create(kShadowFile);
    if (!shadow_) return;
    shadow_->setPosition(Location);
    shadow_->setVisible(get_Visible());
    parent->addChild(shadow_, z);
    UpdateScale(get_LayerScale());
}

void ActionShape::dropShadow() {
    ShapeFunction::takeAway(shadow_);
    shadow_ = nullptr;
}

// Above all that stands on the shadow's layer.
int ActionShape::shadowDepth() const {
    return int(get_Depth() + 0x100000LL);
}

// The shadow keeps the sprite; the shape is needed only until its picture is there.
void ActionShape::SetHalo(const char* file) {
    if (!file || !shadow_) return;
    const REF<ImageShape> halo(new ImageShape);
    halo->set_SpriteFile(file);
    halo->set_ConstantScale(get_LayerScale());
    if (!halo->get_Sprite()) return;
    shadow_->addChild(halo->get_Sprite(), shadowDepth());
    const engine::Size middle = shadow_->getContentSize() * 0.5f;
    halo->set_Location({middle.width, middle.height});
}

void ActionShape::RunShapeAction(engine::Action* action) {
    if (!sprite_ || !action) return;
    sprite_->runAction(action);
    if (engine::Action* copy = shadow_ ? action->copy() : nullptr) shadow_->runAction(copy);
}

// ---- colours

// The grey is weighed by the sprite's colour, which a flush would change.
void ActionShape::SetGray(bool gray) {
    gray_ = gray;
    if (!sprite_) return;
    while (sprite_->getActionByTag(kFlushTag))
        sprite_->stopActionByTag(kFlushTag);
    sprite_->setColor(gray ? kGreyWeights : highlighted_ ? kHighlight : colour);
    sprite_->setShader(gray ? "ShaderGrey" : "ShaderColour");
    sprite_->SetUseShader(gray);
}

void ActionShape::Flush(float delay) {
    if (gray_ || !sprite_) return;
    engine::Action* flush = engine::Sequence::create(
        engine::Delay::create(delay), engine::TintTo::create(0.2f, engine::Rgb{200, 20, 20}),
        engine::Delay::create(0.01f), engine::TintTo::create(0, colour));
    flush->setTag(kFlushTag);
    sprite_->runAction(flush);
}

void ActionShape::SetBlendLighten() {
    highlighted_ = true;
    if (gray_ || !sprite_) return;
    sprite_->setBlend(engine::Blend::normal);
    sprite_->setColor(kHighlight);
}

void ActionShape::SetBlendDefault() {
    highlighted_ = false;
    if (gray_ || !sprite_) return;
    sprite_->setBlend(engine::Blend::normal);
    sprite_->setColor(colour);
    sprite_->setShader("ShaderColour");
}

void ActionShape::FadeOut() {
    if (sprite_ && sprite_->isVisible()) {
        sprite_->runAction(engine::FadeOut::create(kFadeSeconds));
        if (shadow_) shadow_->setVisible(false);
    }
    const auto self = unit.lock();
    if (!self) return;
    self->ClearAllEffect();
    if (engine::Node* name = self->get_NameRoot()) name->setVisible(false);
}

}  // namespace Tarnhold
