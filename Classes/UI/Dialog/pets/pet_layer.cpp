// The pet dialog's list, and its tabs.
#include "Classes/UI/Dialog/pets/pet_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/pets/pet_attribute_layer.h"
#include "Classes/UI/Dialog/pets/pet_follow_layer.h"
#include "Classes/UI/Dialog/pets/pet_internal_dan_layer.h"
#include "Classes/UI/Dialog/pets/pet_upstar_layer.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

namespace {

enum Tag { kListAreaTag = 101, kTabsTag = 31001, kListTag = 31002 };

template <class Page>
PetPage* buildPage(engine::Node* parent) {
    return UIXMLMgr::createLayerWithXmlByPath<Page>(Page::kLayout, parent);
}

struct TabKind {
    OpenMainBtnClassify function;
    bool showsList;  // else its pets are chosen on the page
    PetPage* (*build)(engine::Node* parent);
};
constexpr TabKind kTabKinds[CPetLayer::kTabs] = {
    {OpenMainBtn_Pet, true, &buildPage<PetAttributeLayer>},
    {OpenMainBtn_InternalDan, true, &buildPage<PetInternalDanLayer>},
    {OpenMainBtnClassify(42), false, &buildPage<PetUpStarLayer>},
    {OpenMainBtnClassify(44), false, &buildPage<PetFollowLayer>},
};

}  // namespace

const CallbackTable<CPetLayer> CPetLayer::callbacks = {
    {"tabPetAttribute", &CPetLayer::tabPetAttributeCallback},
    {"tabPetInternalDan", &CPetLayer::tabPetInternalDanCallback},
    {"tabPetStarLvUp", &CPetLayer::tabPetUpStarCallback},
    {"tabPetFollow", &CPetLayer::tabPetFollowCallback},
};

void CPetLayer::open(const HeroPtr& master, int pet) {
    if (!master) return;
    closeUI(findDialog("CPetLayer"));  // with another player's pets its buttons are dead
    auto* dialog = getDialog<CPetLayer>();
    if (dialog) dialog->SetMaster(master);
    openFullscreen("CPetLayer");
    if (!dialog) return;
    dialog->setSelectUnit(pet);
    dialog->setChoosedLayer(kAttributeTab);
}

bool CPetLayer::initAfterCreate() {
    if (!need(tabs_, kTabsTag)) return false;
    tabs_->setDelegate(this);
    list_.build(find<CommonPageScroll>(kListTag), HeroPets::kMostPets,
                [this](int position) { updateChooseFrame(position); });
    return true;
}

void CPetLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) {
        if (wasDrawn()) CLeadInfoLayer::Close(nullptr);
        return;
    }
    screens<MainButtonScreens>().glow(kTabKinds[kAttributeTab].function, false);
    updatePets(PetPtr(selected_));
}

void CPetLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    showGuide();
}

void CPetLayer::btnCloseCallback(engine::Object* sender) {
    CLeadInfoLayer::Close(nullptr);
    CommonFullScreenFuncLayer::btnCloseCallback(sender);
}

bool CPetLayer::showsLeadHero() const {
    return master_ && master_ == leadHero();
}

void CPetLayer::SetMaster(const HeroPtr& hero) {
    if (hero == master_) return;
    master_ = hero;
    petEvents_.clear();
    if (!hero) return;
    petEvents_.listen(hero->pets->petEvent,
                      [this](const PetPtr& pet, PetEvent event, int, int) { OnPetChanged(pet, event); });
}

// ---- Tabs

bool CPetLayer::BeforeUnitBtnActive(unsigned index) {
    const auto hero = leadHero();
    if (!hero || index >= kTabs) return false;
    if (!showsLeadHero() && index == kStarTab) return refuse("其他人的升星不能开放,无法查看");
    const OpenMainBtnClassify function = kTabKinds[index].function;
    if (showsLeadHero() && !hero->functions->IsFuncOpened(function))
        return refuseWith(HeroFunctions::GetFuncOpenRuleDescription(function));
    return true;
}

void CPetLayer::setChoosedLayer(int tab) {
    if (!BeforeUnitBtnActive(unsigned(tab))) return;
    showPart(this, kListAreaTag, kTabKinds[tab].showsList);
    if (CLeadInfoLayer::HideStepOf(this)) CLeadInfoLayer::Close(nullptr);
    for (PetPage* page : pages_) {
        if (page) page->setVisible(false);
    }
    PetPage*& page = pages_[size_t(tab)];
    if (!page) page = kTabKinds[tab].build(getPageGround());
    if (page) {
        page->setDialog(this);
        page->setVisible(true);
        if (!showsLeadHero()) page->DisableBtns();
    }
    if (tabs_->getChoosedIndex() != tab) tabs_->setChoosedIndex(tab);
    if (getPanel()->getScaleX() >= 1) showGuide();  // else once it has popped in
}

// To the button that takes the first pet into a fight, or back to the bag, where a mission's egg waits.
void CPetLayer::showGuide() {
    constexpr unsigned kHatchStep = 157;
    auto* page = dynamic_cast<PetAttributeLayer*>(pages_[kAttributeTab]);
    if (!page || !page->isVisible() || page->isCovered() || !showsLeadHero()) return;
    const bool canCarry = selected_ && !selected_->carried;
    if (!canCarry || !CLeadInfoLayer::ShowLead(PetAttributeLayer::kCarryStep, page, nullptr))
        CLeadInfoLayer::ShowLead(kHatchStep, this, nullptr);
}

// ---- The list

// Chooses the best one when that pet is not there.
void CPetLayer::updatePets(const PetPtr& chosen) {
    list_.show(master_ ? sortedPets(master_->pets->all, true) : std::vector<PetPtr>());
    if (updateChooseFrame(list_.positionOf(chosen)) || updateChooseFrame(0)) return;
    selected_ = nullptr;
    showSelectedPet();
}

void CPetLayer::setSelectUnit(int slot) {
    if (master_) updateChooseFrame(list_.positionOf(master_->pets->get_PetUnit(unsigned(slot))));
}

// False for the place of no pet, which is not chosen.
bool CPetLayer::updateChooseFrame(int position) {
    const PetPtr pet = list_.choose(position);
    if (!pet) return false;
    selected_ = pet;
    showSelectedPet();
    return true;
}

void CPetLayer::showSelectedPet() {
    for (PetPage* page : pages_) {
        if (page) page->renew();
    }
}

void CPetLayer::OnPetChanged(const PetPtr& pet, PetEvent event) {
    if (!pet) return;
    switch (event) {
        case PetEvent::Carried:
            playConfiguredSound("Sound/OpenFight");
            [[fallthrough]];
        case PetEvent::Added:
        case PetEvent::Fed:
        case PetEvent::Withdrawn:
        case PetEvent::StarRaised:
            updatePets(PetPtr(selected_));
            break;
        case PetEvent::AptitudesReset:
            showSelectedPet();
            break;
        default:
            break;
    }
}

}  // namespace Tarnhold
