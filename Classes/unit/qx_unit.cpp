// A unit's record and its figure.
#include "Classes/unit/qx_unit.h"

#include "Classes/att/role_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/layer.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/composites.h"
#include "engine/label.h"
#include "engine/progress_timer.h"

namespace Tarnhold {

namespace {

const XString kNoName;
constexpr int kAnimationTag = -2;

}  // namespace

QXUnit::QXUnit() = default;

QXUnit::~QXUnit() {
    ClearShow();
}

void QXUnit::update(float dt) {
    QXNode::update(dt);
    if (get_LifeState() == LifeState::dead) return;
    unitMove.update(dt);
    updatePet(dt);
}

const XString& QXUnit::get_Name() const {
    return role ? role->Name : kNoName;
}

const XString& QXUnit::get_ShowName() const {
    return role && !role->showName.IsEmpty() ? role->showName : get_Name();
}

unsigned QXUnit::GetVipLevel() const {
    return role ? unsigned(role->vipLevel) : 0;
}

engine::Node* QXUnit::figureNode() const {
    return shape_ ? shape_->get_Sprite() : nullptr;
}

int QXUnit::GetShapeZOrder() const {
    return figureNode() ? figureNode()->getZ() : 0;
}

void QXUnit::SetActionShape(ActionShape* shape) {
    ClearNameLabel();
    clearBattleEffects();
    headPoint_ = {};
    if (shape_) shape_->unit.reset();
    shape_ = REF<ActionShape>::share(shape);
    if (shape_) shape_->unit = self<QXUnit>();
}

void QXUnit::takeOffMap(REF<ActionShape>& figure) {
    const REF<ActionShape> held = std::move(figure);
    if (!held) return;
    if (held->owner) held->owner->RemoveShape(held.get());
    held->Detach();
    held->unit.reset();
    held->petOwner.reset();
}

void QXUnit::ClearShow() {
    takeOffMap(shape_);
    ClearPetActionShape();
    ClearOtherShow();
}

void QXUnit::ClearOtherShow() {
    ClearAllEffect();
    ClearNameLabel();
    battleEffects_.clear();
}

void QXUnit::FollowFrame(engine::Point foot, engine::Point hit, engine::Point head) {
    headPoint_ = head;
    if (nameRoot_) nameRoot_->setPosition(head);
    for (const auto& [name, effect] : effects_) {
        effect.shape->set_Location(effect.place == EffectPlace::Foot  ? foot
                                   : effect.place == EffectPlace::Hit ? hit
                                                                      : head);
    }
    forgetEndedBattleEffects();
    for (const auto& node : battleEffects_) {
        node->setPosition(foot);
    }
}

engine::Sprite* QXUnit::CreateFromTpxml(const XString& path) {
    TpxmlAnimate* animation = TpxmlAnimate::CreateWithFile(path);
    if (!animation) return nullptr;
    animation->setTag(kAnimationTag);
    engine::Sprite* sprite = engine::Sprite::create();
    sprite->runAction(engine::RepeatForever::create(animation));
    animation->update(0);
    return sprite;
}

}  // namespace Tarnhold
