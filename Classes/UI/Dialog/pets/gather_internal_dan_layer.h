// A pop-up of the elixirs' page: a pet makes an elixir out of herbs. Until then one after another of those
// that may come out is shown.
#pragma once

#include "Classes/UI/Dialog/pets/pet_elixir_popups.h"

namespace Tarnhold {

class GatherInternalDanLayer : public PetElixirPopup {
public:
    LAYOUT_CALLBACKS(GatherInternalDanLayer, PetElixirPopup);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_gather_dan.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void updateDatas() override;

private:
    void btnSureCallback(engine::Object*);
    void btnLookAtCallback(engine::Object*);
    void RandomShowUnit(float);
    void setUnitData(int itemId);

    InternalDanListLayer* elixirs_ = nullptr;  // built when it is first opened
    Tovic::Subscription answers_;
};

}  // namespace Tarnhold
