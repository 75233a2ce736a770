// A pop-up of the first page: the server offers a pet new aptitudes, and the player takes them or leaves
// them.
#pragma once

#include "Classes/UI/Dialog/pets/pet_layer.h"

namespace Tarnhold {

class PetResetLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(PetResetLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_reset.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void setDatas(const PetPtr& pet);

private:
    void btnResetCallback(engine::Object*);
    void btnSureCallback(engine::Object*);
    void btnCancelCallback(engine::Object*);
    void btnBuyCallback(engine::Object*);

    void SetResetEnable(bool canRoll);  // else he may take the offer or leave it
    void updateData();
    void setChangeDatas(unsigned strength, unsigned intelligence, unsigned physique);

    PetPtr pet_;
    std::array<unsigned, 3> offer_{};  // strength, intelligence, physique; 0 when there is none
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
