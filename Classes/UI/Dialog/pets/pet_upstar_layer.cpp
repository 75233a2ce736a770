#include "Classes/UI/Dialog/pets/pet_upstar_layer.h"

#include "Classes/UI/Controller/game/rows/pet_rows.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

// Each row of the table: now, an arrow, and with one star more.
constexpr int kFirstRowTag = 32001, kTagsPerRow = 3, kStarsTag = 32013;
enum Column { kNow, kArrow, kThen };

// Of the main pet and the one that goes: a name, a level and the cell itself.
constexpr int kSlotTags[] = {30001, 31001};
enum SlotPart { kName, kLevel, kCell };

void showColumn(const engine::Node& page, Column column, const QXPetUnit* pet) {
    const auto ranges = pet ? aptitudeRangesOf(*pet) : std::nullopt;
    const auto aptitudes = ranges ? aptitudesOf(*pet) : AptitudeRows<unsigned>();
    for (size_t row = 0; row < aptitudes.size(); ++row) {
        const int tag = kFirstRowTag + int(row) * kTagsPerRow + column;
        if (ranges) setPartText(&page, tag, numberText(aptitudes[row]) + rangeText((*ranges)[row]));
        showPart(&page, tag, ranges.has_value());
        if (column == kThen) showPart(&page, tag - kThen + kArrow, ranges.has_value());
    }
    showPetStars(page, kStarsTag + column, ranges ? pet->stars : 0);
    if (column == kThen) showPart(&page, kStarsTag + kArrow, ranges.has_value());
}

}  // namespace

const CallbackTable<PetUpStarLayer> PetUpStarLayer::callbacks = {
    {"btnPetUpStar", &PetUpStarLayer::btnPetUpStarCallback},
};

bool PetUpStarLayer::initAfterCreate() {
    for (const Slot slot : {kMain, kSecond}) {
        PetChooseCtl*& cell = slots_[slot];
        if (!need(cell, kSlotTags[slot] + kCell)) continue;
        cell->setUITag(slot);
        cell->setListener(this, &PetUpStarLayer::OnUnitCtlClicked);
    }
    const auto hero = leadHero();
    if (!hero) return true;
    answers_.listenAbout([this] { return petIn(kMain); }, hero->pets->petEvent,
                         [this](const PetPtr& pet, PetEvent event, int, int) {
                             if (event != PetEvent::StarRaised) return;
                             SetAttDatas(pet);
                             playPetEffect(slots_[kMain]);
                         });
    return true;
}

void PetUpStarLayer::setVisible(bool visible) {
    PetPage::setVisible(visible);
    if (visible) SetAttDatas(nullptr);
}

// The pets that he has chosen stay, as they are now, but for one that is gone.
void PetUpStarLayer::renew() {
    const auto hero = leadHero();
    const auto still = [&](const PetPtr& pet) {
        return hero && hero->pets->FindFirstPetSlot(pet) > 0 ? pet : nullptr;
    };
    const PetPtr partner = still(petIn(kSecond));
    SetAttDatas(still(petIn(kMain)));
    showPet(kSecond, petIn(kMain) ? partner : nullptr);
    showPreview();
}

// ---- The two pets

PetPtr PetUpStarLayer::petIn(Slot slot) const {
    return slots_[slot] ? slots_[slot]->getBindUnit() : nullptr;
}

void PetUpStarLayer::showPet(Slot slot, const PetPtr& pet) {
    if (slots_[slot]) slots_[slot]->setBindUnit(pet);
    for (const SlotPart part : {kName, kLevel})
        showPart(this, kSlotTags[slot] + part, bool(pet));
    if (!pet) return;
    showPetName(*this, kSlotTags[slot] + kName, *pet);
    setPartText(this, kSlotTags[slot] + kLevel, translateFormat("LV:%d", int(pet->level)));
}

void PetUpStarLayer::SetAttDatas(const PetPtr& pet) {
    showPet(kMain, pet);
    showPet(kSecond, nullptr);
    showColumn(*this, kNow, pet.get());
    showColumn(*this, kThen, nullptr);
}

// The server does the same with both.
void PetUpStarLayer::showPreview() {
    const PetPtr pet = petIn(kMain), partner = petIn(kSecond);
    if (!pet || !partner) return;
    QXPetUnit raised = *pet;
    raised.RaiseStar(*partner, theAtt.table<PetEggAttribute>().find(pet->eggId));
    showColumn(*this, kThen, &raised);
}

// ---- Choosing them

void PetUpStarLayer::OnUnitCtlClicked(engine::Node* cell) {
    PetChooseLayer::open(chooser_, *this, *this, unsigned(static_cast<PetChooseCtl*>(cell)->getUITag()));
}

bool PetUpStarLayer::offersPet(const PetPtr& pet) const {
    return pet != petIn(kMain) && pet != petIn(kSecond);
}

bool PetUpStarLayer::takePet(unsigned slot, const PetPtr& pet) {
    return pet && (slot == kMain ? SetFirstUnit(pet) : SetSecondUnit(pet));
}

bool PetUpStarLayer::SetFirstUnit(const PetPtr& pet) {
    if (pet->stars >= QXPetUnit::kMostStars) return refuse("主宠星级已满，请选择其他宠物");
    SetAttDatas(pet);
    return true;
}

bool PetUpStarLayer::SetSecondUnit(const PetPtr& pet) {
    const auto hero = leadHero();
    const PetPtr main = petIn(kMain);
    if (!main) {
        toast("请先选择主宠");
        return true;
    }
    if (main->stars >= QXPetUnit::kStarsOfOneKind && pet->stars == main->stars &&
        pet->quality == main->quality && pet->GetPetIdentify() != main->GetPetIdentify())
        return refuse("4-5星需要同品质同星级同名副宠，请重新选择");
    if (!hero || !hero->pets->Pet_TestUpStar(unsigned(hero->pets->FindFirstPetSlot(main)),
                                             unsigned(hero->pets->FindFirstPetSlot(pet))))
        return false;
    showPet(kSecond, pet);
    showPreview();
    return true;
}

void PetUpStarLayer::btnPetUpStarCallback(engine::Object*) {
    const auto hero = leadHero();
    const PetPtr pet = petIn(kMain), partner = petIn(kSecond);
    if (!pet || !partner) return toast("未选择宠物");
    if (hero)
        hero->pets->Pet_UpStar(unsigned(hero->pets->FindFirstPetSlot(pet)),
                               unsigned(hero->pets->FindFirstPetSlot(partner)), true);
}

}  // namespace Tarnhold
