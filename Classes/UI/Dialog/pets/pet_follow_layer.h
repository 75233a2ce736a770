// The page of the three pets that follow the hero: each lends him one of its figures.
#pragma once

#include "Classes/UI/Dialog/pets/pet_choose_layer.h"

namespace Tarnhold {

class PetFollowCtl;

class PetFollowLayer : public PetPage, private PetChooseHost {
public:
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_follow_layer.xml";

    bool initAfterCreate() override;
    void renew() override;
    void DisableBtns() override { buttonsEnabled_ = false; }

private:
    void OnUnitCtlClicked(engine::Node* cell);
    void PlayUpStarEffect(int slot);
    bool offersPet(const PetPtr& pet) const override;
    bool takePet(unsigned slot, const PetPtr& pet) override;

    std::array<PetFollowCtl*, 3> slots_{};  // a layout may leave one out
    PetChooseLayer* chooser_ = nullptr;
    bool buttonsEnabled_ = true;
    Tovic::Subscription answers_;
};

}  // namespace Tarnhold
