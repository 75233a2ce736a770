// The icon of a pet.
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"

#include "Classes/UI/Controller/game/descriptions/PetDescCtl.h"
#include "Classes/UI/Controller/game/descriptions/desc_popup.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

bool PetIconCtl::setBindUnit(const stl::shared_ptr<QXPetUnit>& pet) {
    if (!pet) {
        pet_ = nullptr;
        levelWatch_ = nullptr;
        hideNameAndLevel();
    } else if (pet != pet_) {
        pet_ = pet;
        if (show_name) showPart(this, kNameTag, true);
        if (show_lev) watchLevel();
    }
    updateIconShow();
    return true;
}

// The hero tells of a pet's growth on his pet event: the numbers in his level event are those of buddies.
void PetIconCtl::watchLevel() {
    showLevel(int(pet_->level));
    levelWatch_ = nullptr;
    const auto hero = leadHero();
    if (!hero) return;
    levelWatch_ =
        hero->pets->petEvent.subscribe([this](const stl::shared_ptr<QXPetUnit>& pet, PetEvent, int, int) {
            if (pet == pet_) showLevel(int(pet->level));
        });
}

void PetIconCtl::updateIconShow() {
    const int quality = pet_ ? int(pet_->quality) : 0, stars = pet_ ? int(pet_->stars) : 0;
    showBackground(kQualityFrameTag, quality ? formatPath(PathFormat::QualityFrame, quality) : XString());
    showBackground(kStarsTag, stars > 0 ? formatPath(PathFormat::QualityBadge, stars - 1) : XString());
    if (!pet_) return removePicture();

    const XString head =
        pathOrDefault(pet_->record ? pet_->record->headIcon : XString(), DefaultPicture::Pet);
    if (!showPictureNow(head)) {
        logLine("PetIconCtl::updateIconShow failed: cannot find icon path [%s]", head.c_str());
    }
    setLocked(false);
    setEnable(true);
}

void PetIconCtl::setLocked(bool locked) {
    if (!showLock(locked)) logLine("PetIconCtl::setLocked : cannot create pLockedImg");
}

void PetIconCtl::onTouch(uint32_t event) {
    if (event != engine::touch::kClick) return;
    showPetDesc();
    clickEvent(getTag(), event);
}

PetDescCtl* PetIconCtl::getDescLayer(PetIconCtl* icon) {
    engine::Node* parent = descParentOrScene(icon ? icon->descParent_.get() : nullptr);
    return sharedDescPopup<PetDescCtl>(parent, PetDescCtl::kLayout, "PetIconCtl");
}

void PetIconCtl::showPetDesc() {
    if (!pet_ || kind_ == PetIcon_Plain) return;
    std::vector<PetDescFuncClassify> buttons;
    if (kind_ == PetIcon_Devour) buttons = {PetDescFuncClassify::Devour};
    if (kind_ == PetIcon_CancelDevour) buttons = {PetDescFuncClassify::Cancel};
    if (PetDescCtl* popup = getDescLayer(this)) popup->setItem(pet_->record, pet_, this, buttons);
}

void PetIconCtl::CallBackDescLayer(const char* name) {
    callBackAncestor(*this, name);
}

}  // namespace Tarnhold
