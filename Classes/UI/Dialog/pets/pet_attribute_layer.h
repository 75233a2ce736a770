// The first page of the pet dialog: the chosen pet, what it is worth, and whether it goes into fights.
#pragma once

#include "Classes/UI/Dialog/contests/stand_figure.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"

namespace Tarnhold {

class PetResetLayer;

class PetAttributeLayer : public PetPage {
public:
    LAYOUT_CALLBACKS(PetAttributeLayer, PetPage);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_attribute.xml";
    static constexpr unsigned kCarryStep = 155;  // of the guide

    void setVisible(bool visible) override;
    void updatePetAtt() override;
    void DisableBtns() override;

private:
    void btnPetUpgradeCallback(engine::Object*);
    void btnPetBattleCallback(engine::Object*);
    void btnPetCancelBattleCallback(engine::Object*);
    void btnPetResetCallback(engine::Object*);

    void setBattleBtnState(bool canCarry);
    void updateExp(const QXPetUnit& pet);

    StandFigure figure_;
    PetResetLayer* reset_ = nullptr;  // built when it is first opened
};

}  // namespace Tarnhold
