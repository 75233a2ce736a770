#include "Classes/UI/Dialog/pets/pet_info_layer.h"

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kNameTag = 1001, kStandTag = 1002, kShareTag = 1003, kFirstFigureTag = 2001, kQualityTag = 2005,
              kFirstStatTag = 2006;
constexpr unsigned kGuideStep = 154;

}  // namespace

const CallbackTable<CPetInfoLayer> CPetInfoLayer::callbacks = {
    {"btnOpen", &CPetInfoLayer::btnOpenCallback},
};

void CPetInfoLayer::InitDatas(const PetPtr& pet) {
    if (!pet) return;
    pet_ = pet;
    showPetName(*this, kNameTag, *pet);
    constexpr float kFeet = 120;
    engine::Node* stand = find(kStandTag);
    if (!stand) return;
    if (pet->record) figure_.show(stand, pet->record->action, float(pet->record->shownScale()) / 100, kFeet);
    showInQuality(*this, kShareTag, *pet, translateFormat("(角色获得加成%d%%)", petSharePercent(*pet)));
    showPetQuality(*this, kQualityTag, *pet);
    // Unlike in the pet dialog, the total is that of the exact aptitudes.
    int tag = kFirstFigureTag;
    for (const unsigned aptitude :
         {pet->strength + pet->intelligence + pet->physique, pet->strength, pet->intelligence, pet->physique})
        setPartText(this, tag++, numberText(aptitude / 100));
    tag = kFirstStatTag;
    for (const unsigned figure : {pet->get_Strenth(), pet->get_Intelligence(), pet->get_Muscle()})
        setPartText(this, tag++, numberText(figure));
}

void CPetInfoLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible && wasDrawn()) CLeadInfoLayer::Close(nullptr);
}

void CPetInfoLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    CLeadInfoLayer::ShowLead(kGuideStep, this, nullptr);
}

void CPetInfoLayer::btnOpenCallback(engine::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    const int slot = hero->pets->FindFirstPetSlot(pet_);
    btnCloseCallback(nullptr);
    openPetDialog(slot);
    CLeadInfoLayer::SaveLeadInfo(kGuideStep);
}

}  // namespace Tarnhold
