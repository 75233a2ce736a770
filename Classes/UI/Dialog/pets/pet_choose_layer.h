// A pop-up of the pages for stars and followers: one of the hero's pets is chosen for a slot.
#pragma once

#include "Classes/UI/Dialog/pets/pet_layer.h"

namespace Tarnhold {

// The page that the choice is for.
class PetChooseHost {
public:
    virtual ~PetChooseHost() = default;
    virtual bool offersPet(const PetPtr& pet) const = 0;
    virtual bool takePet(unsigned slot, const PetPtr& pet) = 0;  // true: the choice is over
};

class PetChooseLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(PetChooseLayer, CommonFullScreenFuncLayer);
    static constexpr char kLayout[] = "ui/config/pet/ui_config_pet_choose_layer.xml";

    // Opens the page's chooser, which is built when it is first needed.
    static void open(PetChooseLayer*& chooser, engine::Node& page, PetChooseHost& host, unsigned slot);

    bool initAfterCreate() override;
    void setVisible(bool visible) override { CommonLayer::setVisible(visible); }  // without a sound

private:
    void btnSureCallback(engine::Object*);
    void updatePets();
    void updateChooseFrame(int position);
    void updateDatas();

    PetChooseHost* host_ = nullptr;  // the page, which holds this
    unsigned slot_ = 0;
    PetPtr selected_;
    PetList list_;
};

}  // namespace Tarnhold
