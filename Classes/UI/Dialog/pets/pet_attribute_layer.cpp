#include "Classes/UI/Dialog/pets/pet_attribute_layer.h"

#include "Classes/UI/Controller/controls/level_bar.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/pets/pet_reset_layer.h"
#include "Classes/UI/Dialog/pets/pet_upgrade_layer.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kNobodyTag = 20000,  // what is shown without a pet, and
    kPetTag,             // all that tells of one
    kLevelTag,
    kNameTag,
    kQualityTag,
    kStandTag = 20006,
    kCarriedTag,
    kShareTag,
    kFiguresTag,  // strength, intelligence and physique, and from their second tag on what the hero gets
    kCombatValueTag = 20012,
    kSharesTag,
    kAptitudesTag = 20017,
    kFeedTag = 22000,
    kCarryTag,
    kWithdrawTag,
    kResetTag,
    kExpTag = 23000,
    kExpTextTag,
};

}  // namespace

const CallbackTable<PetAttributeLayer> PetAttributeLayer::callbacks = {
    {"btnPetGobbleUp", &PetAttributeLayer::btnPetUpgradeCallback},
    {"btnPetBattle", &PetAttributeLayer::btnPetBattleCallback},
    {"btnCancelBattle", &PetAttributeLayer::btnPetCancelBattleCallback},
    {"btnPetReset", &PetAttributeLayer::btnPetResetCallback},
};

bool PetAttributeLayer::initAfterCreate() {
    foodChosen_ = screens<GoodsScreens>().petFoodChosen.subscribe([this](int bagSlot) {
        btnPetUpgradeCallback(nullptr);
        if (feeding_) feeding_->choosePetEgg(unsigned(bagSlot));
    });
    return true;
}

void PetAttributeLayer::DisableBtns() {
    for (const int tag : {kFeedTag, kCarryTag, kWithdrawTag, kResetTag})
        enablePart(this, tag, false);
}

// ---- The pet

void PetAttributeLayer::renew() {
    const PetPtr pet = dialog_ ? dialog_->getSelectedPet() : nullptr;
    showPart(this, kNobodyTag, !pet);
    showPart(this, kPetTag, bool(pet));
    setBattleBtnState(!pet || !pet->carried);
    figure_.leave();
    if (!pet) return;

    constexpr float kFeet = 120;
    if (pet->record)
        figure_.show(find(kStandTag), pet->record->action, float(pet->record->shownScale()) / 100, kFeet);
    showPetName(*this, kNameTag, *pet);
    showPetQuality(*this, kQualityTag, *pet);
    showInQuality(*this, kShareTag, *pet, translateFormat("(角色获得加成 %d%%)", petSharePercent(*pet)));
    setPartText(this, kLevelTag, translateFormat("LV: %d", int(pet->level)));
    setPartText(this, kCombatValueTag, numberText(petCombatValue(pet)));
    int row = 0;
    for (const unsigned figure : {pet->get_Strenth(), pet->get_Intelligence(), pet->get_Muscle()}) {
        setPartText(this, kFiguresTag + row, numberText(figure));
        setPartText(this, kSharesTag + row++, numberText(petShare(*pet, figure)));
    }
    row = 0;
    for (const unsigned aptitude : aptitudesOf(*pet))
        setPartText(this, kAptitudesTag + row++, numberText(aptitude));
    showPart(this, kCarriedTag, pet->carried);
    updateExp(*pet);
}

void PetAttributeLayer::updateExp(const QXPetUnit& pet) {
    auto* bar = find<engine::ProgressTimer>(kExpTag);
    if (!bar) return;
    const float percent = petExpPercent(pet);
    runLevelBar(*bar, percent);
    if (percent == 0) {
        bar->stopAllActions();
        bar->setPercentage(0);
    }
    setPartText(this, kExpTextTag, percentText(percent));
}

// ---- The buttons

void PetAttributeLayer::setBattleBtnState(bool canCarry) {
    showPart(this, kCarryTag, canCarry);
    showPart(this, kWithdrawTag, !canCarry);
}

void PetAttributeLayer::btnPetBattleCallback(engine::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    const PetPtr& pet = dialog_->getSelectedPet();
    if (!pet) return toast("请选择要出战的宠物");
    // The server may have refused the last change, of which the button already tells.
    if (!hero->pets->Pet_Carry(unsigned(hero->pets->FindFirstPetSlot(pet)), true))
        return setBattleBtnState(!pet->carried);
    setBattleBtnState(false);
    constexpr unsigned kCloseStep = kCarryStep + 1;
    CLeadInfoLayer::SaveLeadInfo(kCarryStep);
    CLeadInfoLayer::ShowLead(kCloseStep, dialog_, nullptr);
    CLeadInfoLayer::SaveLeadInfo(kCloseStep);
}

void PetAttributeLayer::btnPetCancelBattleCallback(engine::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    const PetPtr& pet = dialog_->getSelectedPet();
    if (!pet) return toast("未选中宠物");
    const bool sent = hero->pets->Pet_CancelCarry(unsigned(hero->pets->FindFirstPetSlot(pet)), true);
    setBattleBtnState(sent || !pet->carried);
}

void PetAttributeLayer::btnPetUpgradeCallback(engine::Object*) {
    CLeadInfoLayer::Close(nullptr);
    if (!dialog_->getSelectedPet()) return toast("未选中宠物");
    if (!feeding_)
        feeding_ = UIXMLMgr::createLayerWithXmlByPath<PetUpgradeLayer>(PetUpgradeLayer::kLayout, this);
    if (!feeding_) return;
    feeding_->setDatas(dialog_->getSelectedPet());
    feeding_->setVisible(true);
}

bool PetAttributeLayer::isCovered() const {
    return (feeding_ && feeding_->isVisible()) || (reset_ && reset_->isVisible());
}

void PetAttributeLayer::btnPetResetCallback(engine::Object*) {
    CLeadInfoLayer::Close(nullptr);
    if (!dialog_->getSelectedPet()) return toast("未选中宠物");
    if (!reset_) reset_ = UIXMLMgr::createLayerWithXmlByPath<PetResetLayer>(PetResetLayer::kLayout, this);
    if (!reset_) return;
    reset_->setDatas(dialog_->getSelectedPet());
    reset_->setVisible(true);
}

}  // namespace Tarnhold
