#include "Classes/UI/Dialog/pets/pet_elixir_popups.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/rows/pet_rows.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/pets/pet_internal_dan_layer.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/pet_tables.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/toast.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

void showElixirTexts(const engine::Node& dialog, const ItemAttribute* elixir) {
    constexpr int kNameTag = 1002, kEffectTag = 1003;
    const auto* effector = effectorOf<Item_InternalDan_Effector>(elixir);
    setPartText(&dialog, kNameTag, elixir ? elixir->Name : XString());
    setPartText(&dialog, kEffectTag, effector ? effector->GetDescription() : XString());
    showPart(&dialog, kNameTag, elixir != nullptr);
    showPart(&dialog, kEffectTag, effector != nullptr);
}

// ---- PetElixirPopup

bool PetElixirPopup::initAfterCreate() {
    setVisible(false);
    return true;
}

void PetElixirPopup::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) updateDatas();
}

unsigned PetElixirPopup::petIndex() const {
    return unsigned(leadHero()->pets->FindFirstPetSlot(pet_));
}

void PetElixirPopup::btnBuyCallback(engine::Object*) {
    openStorePage(kPetPage);
}

// ---- OpenPetAcupointLayer

const CallbackTable<OpenPetAcupointLayer> OpenPetAcupointLayer::callbacks = {
    {"btnSure", &OpenPetAcupointLayer::btnSureCallback},
    {"btnCancel", &OpenPetAcupointLayer::btnCancelCallback},
    {"btnBuy", &OpenPetAcupointLayer::btnBuyCallback},
};

void OpenPetAcupointLayer::updateDatas() {
    const auto* needs = rowOrLast(petTables().petAcupoints, slot_);
    if (needs) showPetMaterial(*this, needs->material, needs->count);
}

void OpenPetAcupointLayer::btnSureCallback(engine::Object*) {
    if (pet_ && pet_->internalDans[slot_] >= QXPetUnit::kNoDan) return setVisible(false);
    if (!leadHero() || !pet_ || !leadHero()->pets->Pet_OpenAcupoint(petIndex(), slot_, true)) return;
    setVisible(false);
    toast("成功开启灵穴！");
}

// ---- The lists

void PetElixirList::addCell(int position, const ItemAttribute* elixir, unsigned count) {
    auto* cell = UIXMLMgr::createNodeFromCommonCtlName<PetInternalDanUnitCtl>("common_pet_internaldan_ctl");
    if (!cell) return;
    cell->SetUnit(int(elixir->ID));
    cell->SetUnit(elixir, count);
    cell->setOpenState(false);
    cell->setChoose(false);
    cell->setListener(this, &PetElixirList::OnUnitCtlClicked);
    list_->addUnit(cell, position, true, false);
}

void PetElixirList::OnUnitCtlClicked(engine::Node* cell) {
    showElixirTexts(*this, static_cast<PetInternalDanUnitCtl*>(cell)->getItem());
}

const CallbackTable<InternalDanInlayLayer> InternalDanInlayLayer::callbacks = {
    {"btnInlay", &InternalDanInlayLayer::btnInlayCallback},
    {"btnCancel", &InternalDanInlayLayer::btnCancelCallback},
    {"btnGatherDan", &InternalDanInlayLayer::btnGatherDanCallback},
};

bool InternalDanInlayLayer::initAfterCreate() {
    constexpr int kListTag = 2001;
    findOrMake(list_, kListTag);
    return PetElixirList::initAfterCreate();
}

void InternalDanInlayLayer::updateDatas() {
    constexpr int kSomeTag = 3001, kNoneTag = 3002;
    showElixirTexts(*this, nullptr);
    list_->clear();
    chosen_ = nullptr;
    const auto hero = leadHero();
    const QXWallet* bag = hero ? hero->get_Wallet(WalletClassify::Backpack) : nullptr;
    int elixirs = 0;
    for (unsigned slot = 0; bag && slot < bag->get_NumSlot(); ++slot) {
        const GoodsPtr goods = (*bag)[slot];
        if (goods && goods->record->classify == ItemClassify_InternalDan)
            addCell(elixirs++, goods->record, unsigned(goods->get_Stack()));
    }
    list_->placePages(true, true, 0);
    showPart(this, kSomeTag, elixirs > 0);
    showPart(this, kNoneTag, elixirs == 0);
}

void InternalDanInlayLayer::OnUnitCtlClicked(engine::Node* cell) {
    if (chosen_) chosen_->setChoose(false);
    chosen_ = static_cast<PetInternalDanUnitCtl*>(cell);
    chosen_->setChoose(true);
    PetElixirList::OnUnitCtlClicked(cell);
}

void InternalDanInlayLayer::btnInlayCallback(engine::Object*) {
    if (!leadHero() || !pet_) return;
    if (pet_->internalDans[slot_] != QXPetUnit::kNoDan) return setVisible(false);
    if (!chosen_) return toast("请选择内丹！");
    if (!leadHero()->pets->Pet_InlayInternalDan(petIndex(), slot_, unsigned(chosen_->getValue()), true))
        return;
    setVisible(false);
    toast("镶嵌内丹成功！");
}

void InternalDanInlayLayer::btnGatherDanCallback(engine::Object*) {
    page_->openGatherInternalDanLayer();
}

const CallbackTable<InternalDanListLayer> InternalDanListLayer::callbacks = {};

bool InternalDanListLayer::initAfterCreate() {
    constexpr int kListTag = 1001;
    findOrMake(list_, kListTag);
    return PetElixirList::initAfterCreate();
}

void InternalDanListLayer::updateDatas() {
    showElixirTexts(*this, nullptr);
    list_->clear();
    if (const ItemSetAttribute* elixirs = elixirsOf(pet_)) {
        for (int position = 0; const auto& entry : elixirs->items) {
            if (const ItemAttribute* elixir = ItemRef(entry.item).record) addCell(position, elixir, 0);
            ++position;
        }
    }
    list_->placePages(true, true, 0);
}

}  // namespace Tarnhold
