// The page where a pet gains a star, for which another one goes.
#pragma once

#include "Classes/UI/Dialog/pets/pet_choose_layer.h"

namespace Tarnhold {

class PetChooseCtl;

class PetUpStarLayer : public PetPage, private PetChooseHost {
public:
    LAYOUT_CALLBACKS(PetUpStarLayer, PetPage);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_upstar_layer.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

private:
    enum Slot { kMain, kSecond, kSlots };

    void btnPetUpStarCallback(engine::Object*);
    void OnUnitCtlClicked(engine::Node* cell);
    bool offersPet(const PetPtr& pet) const override;
    bool takePet(unsigned slot, const PetPtr& pet) override;
    bool SetFirstUnit(const PetPtr& pet);
    bool SetSecondUnit(const PetPtr& pet);

    PetPtr petIn(Slot slot) const;
    void showPet(Slot slot, const PetPtr& pet);  // empty clears it
    void SetAttDatas(const PetPtr& pet);
    void showPreview();

    std::array<PetChooseCtl*, kSlots> slots_{};  // a layout may leave one out
    PetChooseLayer* chooser_ = nullptr;
    Tovic::Subscriptions answers_;
};

}  // namespace Tarnhold
