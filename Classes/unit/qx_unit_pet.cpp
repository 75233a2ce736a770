// The pet that runs after a unit.
#include <cmath>

#include "Classes/att/attribute_content.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_petunit.h"
#include "Classes/unit/qx_unit.h"
#include "Classes/world/game.h"
#include "engine/actions.h"
#include "engine/sprite.h"

namespace Tarnhold {

namespace {

constexpr float kFollowInterval = 0.5f;
constexpr int kRunTag = 100, kShadowRunTag = 200;
constexpr int kShadowDepth = 0x100000;
constexpr float kSmallPet = 0.5f;  // below this scale its stars would be too small to see

float petSpeed(const QXHeroUnit& hero) {
    const size_t profession = hero.role ? size_t(hero.role->profession) : 0;
    return profession < UnitMove::sn_Speed.size() ? float(UnitMove::sn_Speed[profession]) : 450;
}

void runInstead(engine::Node& node, int tag, engine::Action* run, int z) {
    node.stopActionByTag(tag);
    run->setTag(tag);
    node.runAction(run);
    if (node.getParent()) node.getParent()->reorder(&node, z);
}

}  // namespace

void QXUnit::SetPetActionShape(const stl::shared_ptr<QXPetUnit>& pet) {
    ClearPetActionShape();
    const auto& hero = game().leadHero;
    if (pet && pet->record) buildPet(*pet->record, pet->stars, hero ? hero->scene : nullptr);
}

void QXUnit::SetPetActionShape(unsigned petId, unsigned stars, SceneWithRole* shadowScene) {
    ClearPetActionShape();
    const PetAttribute* record = petId ? theAtt.table<PetAttribute>().find(petId) : nullptr;
    if (record) buildPet(*record, stars, shadowScene);
}

void QXUnit::ClearPetActionShape() {
    petNameRoot_ = nullptr;
    takeOffMap(petShape_);
}

void QXUnit::buildPet(const PetAttribute& record, unsigned stars, Scene* shadowScene) {
    if (!shape_ || !shape_->owner || record.action.IsEmpty()) return;
    petShape_ = REF(new ActionShape);
    petShape_->petOwner = self<QXUnit>();
    shape_->owner->AddShape(petShape_.get());
    petShape_->set_SpriteFile(record.action, false);  // at once: its width says where it stands
    if (!petShape_->get_Sprite()) return;

    petScale_ = float(record.shownScale()) / 100;
    petShape_->SetShadow(shadowScene);
    petShape_->set_Location(placeForPet());
    petShape_->set_Scale(petScale_);
    petShape_->SetFlip(shape_->IsFlipped());
    petShape_->set_Visible(shape_->get_Visible());
    ShowPetNameLabel(stars);
}

// Just behind the unit's back.
engine::Point QXUnit::placeForPet() const {
    const float gap = (petShape_->get_IdleSize().width * petScale_ + shape_->get_IdleSize().width) / 2;
    return shape_->get_Location() + engine::Point{shape_->IsFlipped() ? gap : -gap, 0};
}

void QXUnit::ShowPetNameLabel(unsigned stars) {
    engine::Node* petNode = petShape_ ? petShape_->get_Sprite() : nullptr;
    if (!petNode) return;
    if (petNameRoot_) petNameRoot_->removeFromParent();
    petNameRoot_ = engine::Node::create();
    petNameRoot_->setScaleX(petShape_->IsFlipped() ? -1 : 1);
    petNode->addChild(petNameRoot_);

    if (stars == 0) return;
    XString file;
    file.Format("fx/role/common/%uxing.tpxml", stars);
    engine::Sprite* badge = CreateFromTpxml(file);
    if (!badge) return;
    badge->setAnchorPoint({0.5f, 0});
    const float scale = petNode->getScaleY();
    if (scale > 0 && scale < kSmallPet) badge->setScale(kSmallPet / scale * 1.5f);
    petNameRoot_->addChild(badge);
}

void QXUnit::updatePet(float dt) {
    petFollowTime_ += dt;
    if (petFollowTime_ < kFollowInterval) return;
    petFollowTime_ = 0;
    if (shape_ && petShape_ && petShape_->get_Sprite()) letPetFollow();
}

// Everybody's pet keeps the pace of the hero's.
void QXUnit::letPetFollow() {
    const auto& hero = game().leadHero;
    if (!hero || petSpeed(*hero) <= 0) return;

    engine::Node& node = *petShape_->get_Sprite();
    const engine::Point target = placeForPet(), way = target - node.getPosition();
    if (way.x == 0) return;
    const float seconds = std::hypot(way.x, way.y) / petSpeed(*hero);

    auto* arrive = engine::make<engine::Call>([weak = stl::weak_ptr<QXUnit>(self<QXUnit>())](engine::Node*) {
        if (auto unit = weak.lock()) unit->actionCallback();
    });
    petShape_->Location = target;  // where a new sprite of it would stand
    petShape_->SetFlip(way.x < 0);
    petShape_->set_ActName(Act::Run, true, true, 0);
    runInstead(node, kRunTag, engine::Sequence::create(engine::MoveTo::create(seconds, target), arrive),
               GetShapeZOrder());
    if (engine::Node* shadow = petShape_->get_Shadow()) {
        runInstead(*shadow, kShadowRunTag, engine::MoveTo::create(seconds, target),
                   GetShapeZOrder() + kShadowDepth);
    }
}

void QXUnit::actionCallback() {
    if (!shape_ || !petShape_) return;
    petShape_->SetFlip(shape_->IsFlipped());
    petShape_->set_ActName(Act::Idle, true, true, 0);
}

}  // namespace Tarnhold
