#include "Classes/UI/Dialog/pets/pet_choose_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"
#include "engine/progress_timer.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kIconTag = 30000,
    kNameTag,
    kLevelTag,
    kExpTag,
    kExpTextTag,
    kQualityTag,
    kFirstFigureTag = 30010,
    kCombatValueTag = 30013,
    kNobodyTag = 30020,  // what is shown without a pet
    kListTag = 31001,
};
constexpr int kPlaces = 45;

}  // namespace

const CallbackTable<PetChooseLayer> PetChooseLayer::callbacks = {
    {"btnSure", &PetChooseLayer::btnSureCallback},
};

void PetChooseLayer::open(PetChooseLayer*& chooser, engine::Node& page, PetChooseHost& host, unsigned slot) {
    if (!chooser) chooser = UIXMLMgr::createLayerWithXmlByPath<PetChooseLayer>(kLayout, &page);
    if (!chooser) return;
    chooser->host_ = &host;
    chooser->slot_ = slot;
    chooser->updatePets();
    chooser->setVisible(true);
}

bool PetChooseLayer::initAfterCreate() {
    CommonPageScroll* list = nullptr;
    if (!need(list, kListTag)) return false;
    list_.build(list, kPlaces, [this](int position) { updateChooseFrame(position); });
    setVisible(false);
    return true;
}

void PetChooseLayer::updatePets() {
    const auto hero = leadHero();
    auto pets = hero ? hero->pets->all : std::vector<PetPtr>();
    std::erase_if(pets, [this](const PetPtr& pet) { return !host_->offersPet(pet); });
    list_.show(sortedPets(std::move(pets), false));
    selected_ = nullptr;
    updateDatas();
    updateChooseFrame(0);
}

void PetChooseLayer::updateChooseFrame(int position) {
    const PetPtr pet = list_.choose(position);
    if (!pet) return;
    selected_ = pet;
    updateDatas();
}

void PetChooseLayer::updateDatas() {
    const bool chosen = bool(selected_);
    for (const int tag : {kNameTag, kLevelTag, kExpTag, kQualityTag, kCombatValueTag})
        showPart(this, tag, chosen);
    for (const int figure : {0, 1, 2})
        showPart(this, kFirstFigureTag + figure, chosen);
    showPart(this, kNobodyTag, !chosen);
    if (auto* icon = find<PetIconCtl>(kIconTag)) icon->setBindUnit(selected_);
    if (!chosen) return;

    const QXPetUnit& pet = *selected_;
    showPetName(*this, kNameTag, pet);
    showPetQuality(*this, kQualityTag, pet);
    setPartText(this, kLevelTag, translateFormat("LV:%d", int(pet.level)));
    const float percent = petExpPercent(pet);
    if (auto* bar = find<engine::ProgressTimer>(kExpTag)) bar->setPercentage(percent);
    setPartText(this, kExpTextTag, percentText(percent));
    int tag = kFirstFigureTag;
    for (const unsigned figure : {pet.get_Strenth(), pet.get_Intelligence(), pet.get_Muscle()})
        setPartText(this, tag++, numberText(figure));
    setPartText(this, kCombatValueTag, numberText(petCombatValue(selected_)));
}

void PetChooseLayer::btnSureCallback(engine::Object*) {
    if (host_->takePet(slot_, selected_)) btnCloseCallback(nullptr);
}

}  // namespace Tarnhold
