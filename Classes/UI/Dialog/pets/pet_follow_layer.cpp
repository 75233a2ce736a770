#include "Classes/UI/Dialog/pets/pet_follow_layer.h"

#include "Classes/UI/Controller/game/rows/pet_rows.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

namespace {

constexpr int kFirstSlotTag = 30001, kFirstClassTag = 32002;
constexpr engine::Rgb kReached = {0, 255, 0}, kOutOfReach = {114, 114, 114};

}  // namespace

bool PetFollowLayer::initAfterCreate() {
    for (int i = 0; i < int(slots_.size()); ++i) {
        PetFollowCtl*& slot = slots_[size_t(i)];
        if (!need(slot, kFirstSlotTag + i)) continue;
        slot->setTag(i);
        auto* cell = slot->find<PetChooseCtl>(PetFollowCtl::kPetTag);
        if (!cell) continue;
        cell->setUITag(i);
        cell->setListener(this, &PetFollowLayer::OnUnitCtlClicked);
    }
    answers_ = screens<PetScreens>().followerSet.subscribe([this](int slot) {
        renew();
        PlayUpStarEffect(slot);
    });
    return true;
}

void PetFollowLayer::renew() {
    const HeroPtr master = dialog_ ? dialog_->getMaster() : nullptr;
    const int reached = master ? int(master->pets->GetPetStarFormationClassify()) : 0;
    for (int i = 0; i < int(QXPetUnit::kMostStars); ++i)
        tintPart(this, kFirstClassTag + i, i < reached ? kReached : kOutOfReach);
    for (size_t i = 0; master && i < slots_.size(); ++i) {
        if (slots_[i]) slots_[i]->setBindUnit(master->pets->followers[i].lock());
    }
}

void PetFollowLayer::PlayUpStarEffect(int slot) {
    if (unsigned(slot) < slots_.size() && slots_[size_t(slot)])
        playPetEffect(slots_[size_t(slot)]->find(PetFollowCtl::kPetTag));
}

void PetFollowLayer::OnUnitCtlClicked(engine::Node* cell) {
    if (buttonsEnabled_)
        PetChooseLayer::open(chooser_, *this, *this, unsigned(static_cast<PetChooseCtl*>(cell)->getUITag()));
}

bool PetFollowLayer::offersPet(const PetPtr& pet) const {
    return !leadHero()->pets->IsFollower(pet);
}

bool PetFollowLayer::takePet(unsigned slot, const PetPtr& pet) {
    const auto hero = leadHero();
    return hero && hero->pets->Pet_Follow(slot, unsigned(hero->pets->FindFirstPetSlot(pet)), true);
}

}  // namespace Tarnhold
