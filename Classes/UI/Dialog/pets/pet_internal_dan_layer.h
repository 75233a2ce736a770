// The page of the chosen pet's elixirs: it is born with the first, and has three more slots that open one by
// one.
#pragma once

#include "Classes/UI/Dialog/pets/pet_layer.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

class GatherInternalDanLayer;
class InternalDanInlayLayer;
class OpenPetAcupointLayer;
class PetInternalDanUnitCtl;

class PetInternalDanLayer : public PetPage {
public:
    LAYOUT_CALLBACKS(PetInternalDanLayer, PetPage);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_internal_dan.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void DisableBtns() override;

    PetPtr selectedPet() const { return dialog_ ? dialog_->getSelectedPet() : nullptr; }
    void openGatherInternalDanLayer();

private:
    void btnGetDanCallback(engine::Object*) { openGatherInternalDanLayer(); }
    void btnPickDanCallback(engine::Object*);
    void OnUnitCtlClicked(engine::Node* cell);

    void updateUnits();
    void checkCanOpen();
    void setChooseUnit(unsigned slot);
    void setPickBtn(bool shown);
    void openPetAcupointLayer(unsigned slot);

    void OnPetChanged(const PetPtr& pet, PetEvent event, unsigned slot);
    void OnWalletChanged();

    std::array<PetInternalDanUnitCtl*, QXPetUnit::kDanSlots> slots_{};
    unsigned chosen_ = 0;
    bool buttonsEnabled_ = true;
    // Built when they are first opened.
    InternalDanInlayLayer* inlay_ = nullptr;
    OpenPetAcupointLayer* opening_ = nullptr;
    GatherInternalDanLayer* gathering_ = nullptr;
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
