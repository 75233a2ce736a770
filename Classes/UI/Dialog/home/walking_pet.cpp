#include "Classes/UI/Dialog/home/walking_pet.h"

#include "Classes/att/pet_attribute.h"
#include "Classes/map/figure_actions.h"
#include "Classes/unit/qx_petunit.h"
#include "engine/actions.h"

namespace Tarnhold {

namespace {

constexpr float kDeep = 50;  // a picture that reaches farther below the feet stands so much lower

}  // namespace

WalkingPet::WalkingPet() = default;

WalkingPet::~WalkingPet() {
    if (figure_) figure_->Detach();
}

void WalkingPet::show(engine::Node* stage, const QXPetUnit* pet) {
    using namespace engine;
    if (figure_ && pet && pet->record && figure_->get_SpriteFile() == pet->record->action) return;
    if (figure_) figure_->Detach();
    figure_ = nullptr;
    if (!stage || !pet || !pet->record) return;

    figure_ = REF(new ActionShape);
    figure_->set_SpriteFile(pet->record->action, false);
    if (std::abs(figure_->get_FootHeight()) > kDeep)
        figure_->set_Location({stage->getContentSize().width / 2, -kDeep});
    Sprite* sprite = figure_->get_Sprite();
    if (!sprite) return;
    stage->addChild(sprite);

    const auto act = [this](const char* name, bool leftwards) {
        return SetActionShapeActAction::create(figure_.get(), name, leftwards, false);
    };
    sprite->runAction(RepeatForever::create(Sequence::create(
        Delay::create(2), act(Act::Run, false), MoveBy::create(2, {50, 0}), act(Act::Idle, false),
        Delay::create(3), act(Act::Run, true), MoveBy::create(4, {-100, 0}), act(Act::Idle, true),
        Delay::create(2), act(Act::Run, false), MoveBy::create(3, {50, 0}), act(Act::Idle, false))));
}

}  // namespace Tarnhold
