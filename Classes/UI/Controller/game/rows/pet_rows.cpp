#include "Classes/UI/Controller/game/rows/pet_rows.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/unit/qx_petunit.h"
#include "engine/actions.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "engine/menu.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

XString bonusOf(const QXPetUnit& pet, int position) {
    switch (position) {
        case 0:
            return translateFormat("力量：%d", int(pet.get_Strenth()));
        case 1:
            return translateFormat("智慧：%d", int(pet.get_Intelligence()));
        case 2:
            return translateFormat("体质：%d", int(pet.get_Muscle()));
        default:
            return translate("无");
    }
}

}  // namespace

void PetChooseCtl::setBindUnit(const stl::shared_ptr<QXPetUnit>& pet) {
    pet_ = pet;
    for (int tag : {kHeadTag, kQualityTag, kStarsTag})
        showPart(this, tag, false);
    if (!pet) return;
    if (pet->record) showPartPicture(this, kHeadTag, pet->record->headIcon);
    if (pet->quality)
        showPartPicture(this, kQualityTag, formatPath(PathFormat::QualityFrame, int(pet->quality)));
    if (pet->stars)
        showPartPicture(this, kStarsTag, formatPath(PathFormat::QualityBadge, int(pet->stars - 1)));
}

void PetFollowCtl::setBindUnit(const stl::shared_ptr<QXPetUnit>& pet) {
    if (!pet) return;
    pet_ = pet;
    if (auto* cell = find<PetChooseCtl>(kPetTag)) cell->setBindUnit(pet);
    setPartText(this, kBonusTag, bonusOf(*pet, getTag()));
}

// ---- PetInternalDanUnitCtl

void PetInternalDanUnitCtl::SetUnit(int value) {
    value_ = value;
    item_ = value > 0 ? theAtt.table<ItemAttribute>().find(uint32_t(value)) : nullptr;
    SetLocked(value < 0);
    showElixir();
}

void PetInternalDanUnitCtl::SetUnit(const ItemAttribute* item, unsigned count) {
    if (!item) return;
    value_ = int(item->ID);
    item_ = item;
    showElixir();
    setPartText(this, kCountTag, numberText(count));
    showPart(this, kCountTag, count >= 2);
}

void PetInternalDanUnitCtl::showElixir() {
    showPart(this, kLevelTag, value_ > 0);
    if (item_ && !item_->icon.IsEmpty()) {
        showPartPicture(this, kIconTag, item_->icon);
        showPartPicture(this, kQualityTag, formatPath(PathFormat::ElixirQuality, item_->quality));
    } else {
        showPart(this, kIconTag, false);
        showPart(this, kQualityTag, false);
    }
}

void PetInternalDanUnitCtl::SetLocked(bool locked) {
    using namespace engine;
    if (auto* icon = find<MenuItem>(kIconTag)) icon->setEnabled(!locked);
    Node* lock = find(kLockTag);
    if (!lock) return;
    lock->setVisible(locked);
    lock->stopAllActions();
    lock->setRotation(0);  // it may have been stopped in mid-swing
    if (!locked) return;
    lock->runAction(
        RepeatForever::create(Sequence::create(Delay::create(1.5f), RotateBy::create(0.1f, 20),
                                               RotateBy::create(0.1f, -40), RotateBy::create(0.1f, 20))));
}

void PetInternalDanUnitCtl::setChoose(bool chosen) {
    showPart(this, kChosenTag, chosen && value_ > 0);
}

void PetInternalDanUnitCtl::setOpenState(bool canOpen) {
    showPart(this, kOpenTag, canOpen);
}

}  // namespace Tarnhold
