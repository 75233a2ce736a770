// Effects and sounds as steps of engine actions.
#include "Classes/map/effect_actions.h"

#include "Classes/map/particle_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"
#include "engine/label.h"

using engine::Point;

namespace Tarnhold {

PlaySoundAction* PlaySoundAction::create(float seconds, const XString& sound) {
    PlaySoundAction* action = blank(seconds);
    action->sound_ = sound;
    return action;
}

void PlaySoundAction::startWithTarget(engine::Node* target) {
    TimedAction::startWithTarget(target);
    if (!sound_.IsEmpty()) playing_ = game().PlaySound(sound_, true);
}

void PlaySoundAction::update(float t) {
    if (t >= 1) silence();
}

void PlaySoundAction::stop() {
    silence();
    TimedAction::stop();
}

void PlaySoundAction::silence() {
    if (playing_) game().StopSound(std::exchange(playing_, 0));
}

RemoveShapeAction* RemoveShapeAction::create(Shape* shape) {
    RemoveShapeAction* action = blank();
    action->shape_ = REF<Shape>::share(shape);
    return action;
}

void RemoveShapeAction::update(float) {
    if (const REF<Shape> shape = std::move(shape_)) shape->onExit();
}

RemoveSkillEffectAction* RemoveSkillEffectAction::create(engine::Node* effect,
                                                         const stl::shared_ptr<QXUnit>& unit) {
    RemoveSkillEffectAction* action = blank();
    action->effect_ = effect;
    action->unit_ = unit;
    return action;
}

void RemoveSkillEffectAction::update(float) {
    if (const auto unit = unit_.lock(); unit && effect_) unit->RemoveBattleEffect(effect_.get());
}

ActionShapeFadeOutAction* ActionShapeFadeOutAction::create(ActionShape* shape) {
    ActionShapeFadeOutAction* action = blank();
    action->shape_ = REF<ActionShape>::share(shape);
    return action;
}

void ActionShapeFadeOutAction::update(float) {
    if (!shape_) return;
    shape_->FadeOut();
    ShapeFunction::AddDelayRemoveShape(shape_->get_Sprite(), "fx/role/mingyan/yunshihungzha2.tpxml", {}, 0,
                                       0.5f, false);
}

CreateEffectAction* CreateEffectAction::create(ActionShape* shape, const XString& file, Layer* layer,
                                               Point point, bool mirror) {
    if (!shape || !layer) return nullptr;
    CreateEffectAction* action = blank();
    action->shape_ = REF<ActionShape>::share(shape);
    action->file_ = file;
    action->parent_ = layer->get_Node();
    action->point_ = point;
    action->mirror_ = mirror;
    const XString picture = ShapeFunction::hasExtension(file, "prt")
                                ? ParticleShape::ParseParticleTextureFile(file)
                                : TpxmlFile::read(file).texture;
    if (!picture.IsEmpty())
        engine::textures().loadLater(picture, nullptr, {action, &CreateEffectAction::OnLoadFinished});
    return action;
}

void CreateEffectAction::OnLoadFinished(engine::Texture* texture) {
    loaded_ = texture != nullptr;
    showWhenReady();
}

void CreateEffectAction::update(float) {
    ran_ = true;
    showWhenReady();
}

void CreateEffectAction::showWhenReady() {
    if (loaded_ && ran_ && shape_->get_Sprite())
        ShapeFunction::AddDelayRemoveShape(parent_.get(), file_, point_, 0, shape_->get_Scale(), mirror_);
}

BlockAction* BlockAction::create(stl::weak_ptr<QXBattleUnit> unit, bool mirror, const XString& key) {
    BlockAction* action = blank();
    action->unit_ = std::move(unit);
    action->mirror_ = mirror;
    action->key_ = key;
    return action;
}

void BlockAction::update(float) {
    const auto unit = unit_.lock();
    const ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    const engine::Sprite* sprite = figure ? figure->get_Sprite() : nullptr;
    if (!sprite || !unit->scene) return;
    const Point fromFeet = figure->get_HitPoint() - sprite->getAnchorInPoints();
    const Point point =
        figure->get_Location() + Point{fromFeet.x * sprite->getScaleX(), fromFeet.y * sprite->getScaleY()};
    ShapeFunction::AddDelayRemoveShape(unit->scene->get_Layer(Layer_Plants)->get_Node(),
                                       game().configDoc.FindAttribValueEx(key_), point, 0,
                                       figure->get_Scale(), !mirror_);
}

void DamageAction::SetColor(engine::TextLabel* label, unsigned rgb, float fontSize) {
    if (!label) return;
    label->setColor({uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)});
    engine::TextStyle style = label->getStyle();
    style.size = fontSize;
    label->setStyle(style);
}

}  // namespace Tarnhold
