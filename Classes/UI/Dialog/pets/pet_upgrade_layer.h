// A pop-up of the first page: a pet eats others, eggs and elixirs, and grows with them.
#pragma once

#include "Classes/UI/Dialog/pets/pet_food.h"
#include "Classes/UI/Dialog/pets/pet_layer.h"

namespace Tarnhold {

class PetUpgradeLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(PetUpgradeLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_upgrade.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void setDatas(const PetPtr& pet);     // the pet that eats
    void choosePetEgg(unsigned bagSlot);  // also an elixir

private:
    void btnAutoChooseCallback(engine::Object*);
    void btnGobbleUpCallback(engine::Object*);
    void feed();

    void updateGoods();
    PetGobbleUpCtl* cellAt(size_t position) const;
    void OnPetGobbleUpCtlClicked(engine::Node* cell);
    void choose(const PetGobbleUpUnit& food, PetGobbleUpCtl* cell);
    const char* doubtAboutMeal() const;

    PetMeal mealOf(const std::vector<const PetGobbleUpUnit*>& food) const;
    PetPtr petAfterMeal() const;
    void setChangeDatas();
    void showLevel(const QXPetUnit& pet, bool preview);

    CommonPageScroll* list_ = nullptr;
    PetPtr pet_;
    std::vector<PetGobbleUpUnit> food_;
    std::vector<const PetGobbleUpUnit*> choice_;  // out of it, in the order of the taps
    Tovic::Subscription answers_;
};

}  // namespace Tarnhold
