// The first page of the pet dialog: the chosen pet, what it is worth, and whether it goes into fights.
#pragma once

#include "Classes/UI/Dialog/contests/stand_figure.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"

namespace Tarnhold {

class PetResetLayer;
class PetUpgradeLayer;

class PetAttributeLayer : public PetPage {
public:
    LAYOUT_CALLBACKS(PetAttributeLayer, PetPage);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_attribute.xml";
    static constexpr unsigned kCarryStep = 155;  // of the guide

    bool initAfterCreate() override;
    void renew() override;
    void DisableBtns() override;
    bool isCovered() const;  // by the meal or the training

private:
    void btnPetUpgradeCallback(engine::Object*);
    void btnPetBattleCallback(engine::Object*);
    void btnPetCancelBattleCallback(engine::Object*);
    void btnPetResetCallback(engine::Object*);

    void setBattleBtnState(bool canCarry);
    void updateExp(const QXPetUnit& pet);

    StandFigure figure_;
    PetUpgradeLayer* feeding_ = nullptr;  // built when it is first opened
    PetResetLayer* reset_ = nullptr;      // the same
    Tovic::Subscription foodChosen_;      // in the bag
};

}  // namespace Tarnhold
