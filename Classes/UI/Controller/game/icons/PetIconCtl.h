// The icon of a pet: head, quality, stars and level.
#pragma once

#include "Classes/UI/Controller/game/icons/UnitIconCtl.h"

namespace Tarnhold {

class PetDescCtl;
class QXPetUnit;

// What a tap opens: nothing, or a description with that button. Other numbers open it without one.
enum PetIconClassify : int { PetIcon_Plain = 0, PetIcon_Devour = 1, PetIcon_CancelDevour = 2 };

// "pet_icon"; ready-made as the common control "common_pet_icon".
class PetIconCtl : public UnitIconCtl {
public:
    enum Tag { kQualityFrameTag = 10, kStarsTag = 11 };

    PetIconCtl() : UnitIconCtl(kClickWord) {}
    PetIconClassify getIconClassify() const { return kind_; }
    void setIconClassify(PetIconClassify kind) { kind_ = kind; }

    bool setBindUnit(const stl::shared_ptr<QXPetUnit>& pet);  // empty clears it
    const stl::shared_ptr<QXPetUnit>& getBindUnit() const { return pet_; }
    void updateIconShow();  // with a pet it is unlocked and enabled, too

    void setChoose(bool chosen) { showChooseFrame(chosen, "choose_frame1", kChooseTag, {-1, 1.5f}); }
    void setLocked(bool locked);

    void setDescLayerParent(engine::Node* parent) { descParent_ = parent; }
    static PetDescCtl* getDescLayer(PetIconCtl* icon);
    void showPetDesc();
    void CallBackDescLayer(const char* name);

private:
    void onTouch(uint32_t event) override;
    void watchLevel();

    stl::shared_ptr<QXPetUnit> pet_;
    PetIconClassify kind_ = PetIcon_Plain;
    engine::Weak<engine::Node> descParent_;
};

}  // namespace Tarnhold
