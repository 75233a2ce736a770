#include "Classes/UI/Dialog/pets/pet_internal_dan_layer.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/rows/pet_rows.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/pets/gather_internal_dan_layer.h"
#include "Classes/att/pet_tables.h"
#include "Classes/att/wallet_classify.h"
#include "Classes/common/toast.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

enum Tag {
    kPetNameTag = 1001,
    kFirstSlotTag = 2001,
    kGatherTag = 22000,
    kPickTag = 23000,
    kGoldTag = 31003,
    kCopperTag,
};

}  // namespace

const CallbackTable<PetInternalDanLayer> PetInternalDanLayer::callbacks = {
    {"btnGetInternalDan", &PetInternalDanLayer::btnGetDanCallback},
    {"btnPickInternalDan", &PetInternalDanLayer::btnPickDanCallback},
};

bool PetInternalDanLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return false;
    for (int slot = 0; slot < int(slots_.size()); ++slot) {
        PetInternalDanUnitCtl*& cell = slots_[size_t(slot)];
        findOrMake(cell, kFirstSlotTag + slot);
        cell->setListener(this, &PetInternalDanLayer::OnUnitCtlClicked);
    }
    showPurses(*this, {{Money_Copper, kCopperTag}, {Money_Gold, kGoldTag}}, events_);
    events_.listenAbout([this] { return selectedPet(); }, hero->pets->petEvent,
                        [this](const PetPtr& pet, PetEvent event, int slot, int) {
                            OnPetChanged(pet, event, unsigned(slot));
                        });
    if (QXWallet* bag = hero->get_Wallet(WalletClassify::Backpack))
        events_.listen(bag->event, [this](QXWallet*, WalletEvent, int) { OnWalletChanged(); });
    return true;
}

void PetInternalDanLayer::setVisible(bool visible) {
    PetPage::setVisible(visible);
    if (visible) setChooseUnit(0);
}

// Of another player's pets the elixirs can be read.
void PetInternalDanLayer::DisableBtns() {
    buttonsEnabled_ = false;
    for (const int tag : {kGatherTag, kPickTag})
        enablePart(this, tag, false);
    for (const int tag : {kGoldTag, kCopperTag})
        showPart(this, tag, false);
    checkCanOpen();
}

// ---- The slots

void PetInternalDanLayer::renew() {
    const PetPtr pet = selectedPet();
    if (pet) showPetName(*this, kPetNameTag, *pet);
    showPart(this, kPetNameTag, bool(pet));
    updateUnits();
    setChooseUnit(chosen_);
}

void PetInternalDanLayer::updateUnits() {
    setPickBtn(false);
    const PetPtr pet = selectedPet();
    for (size_t slot = 0; slot < slots_.size(); ++slot)
        slots_[slot]->SetUnit(pet ? pet->internalDans[slot] : QXPetUnit::kLocked);
    checkCanOpen();
}

// Marks the slots that the hero could open now.
void PetInternalDanLayer::checkCanOpen() {
    const auto hero = leadHero();
    const PetPtr pet = selectedPet();
    for (size_t slot = 0; slot < slots_.size(); ++slot) {
        const auto* needs = rowOrLast(petTables().petAcupoints, slot);
        slots_[slot]->setOpenState(
            hero && pet && needs && buttonsEnabled_ && pet->internalDans[slot] < QXPetUnit::kNoDan &&
            int64_t(pet->level) >= needs->petLevel &&
            (!needs->material || hero->unit().Wallet_NumOfItem(needs->material) >= needs->count));
    }
}

void PetInternalDanLayer::setChooseUnit(unsigned chosen) {
    chosen_ = chosen;
    for (unsigned slot = 0; slot < slots_.size(); ++slot)
        slots_[slot]->setChoose(slot == chosen);
    showElixirTexts(*this, slots_[chosen]->getItem());
}

void PetInternalDanLayer::setPickBtn(bool shown) {
    engine::Node* button = find(kPickTag);
    if (!button || !buttonsEnabled_) return;
    if (shown && chosen_ == 0) {
        toast("初始内丹不能摘取！");
        shown = false;
    }
    button->setVisible(shown);
    if (!shown) return;
    const engine::Node& cell = *slots_[chosen_];
    const engine::Size size = cell.getContentSize();
    button->setPosition(button->getParent()->toNode(cell.toWorld({size.width / 2, size.height / 2})));
}

void PetInternalDanLayer::OnUnitCtlClicked(engine::Node* node) {
    const auto* cell = static_cast<PetInternalDanUnitCtl*>(node);
    const auto slot = unsigned(std::ranges::find(slots_, cell) - slots_.begin());
    setChooseUnit(slot);
    if (!buttonsEnabled_ || !selectedPet()) return;
    setPickBtn(cell->getValue() > QXPetUnit::kNoDan);
    if (cell->getValue() < QXPetUnit::kNoDan) openPetAcupointLayer(slot);
    if (cell->getValue() == QXPetUnit::kNoDan)
        PetElixirPopup::open(inlay_, *this, *this, selectedPet(), slot);
}

// The first one costs so little that nobody is asked.
void PetInternalDanLayer::openPetAcupointLayer(unsigned slot) {
    const auto hero = leadHero();
    if (slot > 1) PetElixirPopup::open(opening_, *this, *this, selectedPet(), slot);
    if (slot == 1 && hero &&
        hero->pets->Pet_OpenAcupoint(unsigned(hero->pets->FindFirstPetSlot(selectedPet())), 1, true))
        toast("成功开启灵穴！");
}

void PetInternalDanLayer::openGatherInternalDanLayer() {
    if (!selectedPet()) return toast("未选中宠物");
    PetElixirPopup::open(gathering_, *this, *this, selectedPet());
}

void PetInternalDanLayer::btnPickDanCallback(engine::Object*) {
    setPickBtn(false);
    const auto hero = leadHero();
    const PetPtr pet = selectedPet();
    if (hero && pet &&
        hero->pets->Pet_PickInternalDan(unsigned(hero->pets->FindFirstPetSlot(pet)), chosen_, true))
        toast("摘取内丹成功！");
}

// ---- What changes while it is open

void PetInternalDanLayer::OnPetChanged(const PetPtr& pet, PetEvent event, unsigned slot) {
    constexpr unsigned kOpenedEffect = 23, kInlaidEffect = 25;
    const bool opened = event == PetEvent::AcupointOpened, inlaid = event == PetEvent::DanInlaid;
    if (!opened && !inlaid && event != PetEvent::DanPicked) return;
    if (!pet || slot >= slots_.size()) return;
    if (opened || inlaid) playPetEffect(slots_[slot], opened ? kOpenedEffect : kInlaidEffect);
    slots_[slot]->SetUnit(pet->internalDans[slot]);
    checkCanOpen();
    setChooseUnit(chosen_);
}

void PetInternalDanLayer::OnWalletChanged() {
    checkCanOpen();
    for (PetElixirPopup* popup : std::initializer_list<PetElixirPopup*>{inlay_, opening_, gathering_}) {
        if (popup && popup->isVisible() && !popup->isHiding()) popup->updateDatas();
    }
}

}  // namespace Tarnhold
