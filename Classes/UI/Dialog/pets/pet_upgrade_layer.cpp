#include "Classes/UI/Dialog/pets/pet_upgrade_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/pet_tables.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/qx_petunit.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "engine/menu.h"
#include "engine/progress_timer.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kIconTag = 1001,
    kNameTag = 1003,
    kLevelTag,
    kExpTag,
    kExpTextTag,
    kListTag,
    kQualityTag,
    kFeedTag = 3001,
};

// Each row of the table: now, an arrow, and after the meal.
constexpr int kFirstRowTag = 2001, kTagsPerRow = 3;
enum Column { kNow, kArrow, kThen };

constexpr size_t kCells = 60;
constexpr size_t kAutomaticCells = 15;  // those that the page looks at when it chooses by itself
constexpr unsigned kGoodQuality = 3;    // from here on it asks before one goes

// Strength, physique, intelligence, and what the hero's battle power gains.
std::array<unsigned, 4> figuresOf(const PetPtr& pet) {
    return {pet->get_Strenth(), pet->get_Muscle(), pet->get_Intelligence(), petCombatValue(pet)};
}

unsigned expToLeave(unsigned level) {
    const auto* row = rowOrLast(petTables().petLevels, level);
    return row ? unsigned(row->exp) : 0;
}

// All that a pet can take in until its bar is full at the hero's level.
uint64_t mostExp(const HeroParts& hero) {
    uint64_t exp = 0;
    for (int level = 0; level <= hero.get_Level(); ++level)
        exp += expToLeave(unsigned(level));
    return exp;
}

void showSteady(engine::Node* part) {
    if (!part) return;
    part->stopAllActions();
    if (auto* tintable = dynamic_cast<engine::Tintable*>(part)) tintable->setOpacity(255);
}

// What would be, but isn't yet.
void showPulsing(engine::Node* part) {
    using namespace engine;
    if (!part) return;
    part->stopAllActions();
    part->runAction(RepeatForever::create(Sequence::create(FadeIn::create(1), FadeOut::create(1))));
}

void allowFeeding(const engine::Node& page) {
    if (auto* button = findControl<engine::MenuItem>(&page, kFeedTag)) resumeButton(*button);
}

}  // namespace

const CallbackTable<PetUpgradeLayer> PetUpgradeLayer::callbacks = {
    {"btnAutoChoose", &PetUpgradeLayer::btnAutoChooseCallback},
    {"btnGobbleUp", &PetUpgradeLayer::btnGobbleUpCallback},
};

bool PetUpgradeLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return false;
    findOrMake(list_, kListTag);
    for (size_t i = 0; i < kCells; ++i) {
        auto* cell = UIXMLMgr::createNodeFromCommonCtlName<PetGobbleUpCtl>("pet_gobble_up_unit");
        if (!cell) return false;
        cell->setListener(this, &PetUpgradeLayer::OnPetGobbleUpCtlClicked);
        list_->addUnit(cell, int(i), true, false);
    }
    list_->placePages(true, true, 0);
    answers_ = hero->pets->petEvent.subscribe([this](const PetPtr& pet, PetEvent event, int, int) {
        // After a lost line they all come again, as if one had been withdrawn.
        if (event != PetEvent::Fed && event != PetEvent::Withdrawn) return;
        // On a slow line another one may have eaten only now, and perhaps this one.
        const auto hero = leadHero();
        setDatas(hero && hero->pets->FindFirstPetSlot(pet_) > 0 ? pet_ : pet);
        updateGoods();
        allowFeeding(*this);
    });
    setVisible(false);
    return true;
}

void PetUpgradeLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    choice_.clear();
    if (!visible) return;
    updateGoods();
    allowFeeding(*this);
}

// ---- The pet that eats

void PetUpgradeLayer::setDatas(const PetPtr& pet) {
    if (!pet) return;
    pet_ = pet;
    if (auto* icon = find<PetIconCtl>(kIconTag)) icon->setBindUnit(pet);
    showPetName(*this, kNameTag, *pet);
    showPetQuality(*this, kQualityTag, *pet);
    showLevel(*pet, false);
    int tag = kFirstRowTag;
    for (const unsigned figure : figuresOf(pet)) {
        setPartText(this, tag + kNow, numberText(figure));
        showPart(this, tag + kArrow, false);
        showPart(this, tag + kThen, false);
        tag += kTagsPerRow;
    }
}

void PetUpgradeLayer::showLevel(const QXPetUnit& pet, bool preview) {
    setPartText(this, kLevelTag, translateFormat("LV:%d", int(pet.level)));
    const float percent = petExpPercent(pet);
    setPartText(this, kExpTextTag, percentText(percent));
    auto* bar = find<engine::ProgressTimer>(kExpTag);
    if (!bar) return;
    preview ? showPulsing(bar) : showSteady(bar);
    bar->setPercentage(percent);
}

PetPtr PetUpgradeLayer::petAfterMeal() const {
    const PetMeal meal = mealOf(choice_);
    PetPtr fed(new QXPetUnit(*pet_));
    fed->AddExp(leadHero()->pets->get_GobbleUp_Exp(meal.pets, meal.bagSlots));
    return fed;
}

void PetUpgradeLayer::setChangeDatas() {
    if (!leadHero() || !pet_) return;
    const PetPtr fed = petAfterMeal();
    showLevel(*fed, true);
    const bool grows = fed->level > pet_->level;
    int tag = kFirstRowTag;
    for (const unsigned figure : figuresOf(fed)) {
        showPart(this, tag + kArrow, grows);
        showPart(this, tag + kThen, grows);
        setPartText(this, tag + kThen, numberText(figure));
        showPulsing(find(tag + kThen));
        tag += kTagsPerRow;
    }
}

// ---- The food

PetGobbleUpCtl* PetUpgradeLayer::cellAt(size_t position) const {
    return static_cast<PetGobbleUpCtl*>(list_->getUnit(int(position)));
}

void PetUpgradeLayer::updateGoods() {
    const auto hero = leadHero();
    if (!hero) return;
    std::vector<PetGobbleUpUnit> chosen;
    for (const PetGobbleUpUnit* food : choice_)
        chosen.push_back(*food);
    choice_.clear();
    food_ = petFoodOf(*hero, pet_);
    for (size_t i = 0; i < kCells; ++i)
        cellAt(i)->setBindUnit(i < food_.size() ? &food_[i] : nullptr);
    for (size_t i = 0; i < std::min(food_.size(), kCells); ++i) {
        if (std::ranges::count(chosen, food_[i])) choose(food_[i], cellAt(i));
    }
}

PetMeal PetUpgradeLayer::mealOf(const std::vector<const PetGobbleUpUnit*>& food) const {
    PetMeal meal;
    for (const PetGobbleUpUnit* one : food)
        meal.add(*leadHero(), *one);
    return meal;
}

void PetUpgradeLayer::OnPetGobbleUpCtlClicked(engine::Node* node) {
    auto* cell = static_cast<PetGobbleUpCtl*>(node);
    const PetGobbleUpUnit* food = cell->getBindUnit();
    if (!leadHero() || !pet_ || !food) return;
    if (std::erase(choice_, food)) {
        cell->setLocked(false);
        setChangeDatas();
    } else {
        choose(*food, cell);
    }
}

// The last bite may be more than the pet can take.
void PetUpgradeLayer::choose(const PetGobbleUpUnit& food, PetGobbleUpCtl* cell) {
    const PetPtr fed = petAfterMeal();
    if (fed->experience < expToLeave(fed->level)) {
        choice_.push_back(&food);
        if (cell) cell->setLocked(true);
    } else {
        toast("经验已满！");
    }
    setChangeDatas();
}

void PetUpgradeLayer::choosePetEgg(unsigned bagSlot) {
    if (!leadHero() || !pet_) return;
    const auto food = std::ranges::find_if(food_, [bagSlot](const PetGobbleUpUnit& one) {
        return one.kind != PetGobbleUpUnit::Pet && one.slot == bagSlot;
    });
    if (food == food_.end()) return;
    const auto position = size_t(food - food_.begin());
    choose(*food, position < kCells ? cellAt(position) : nullptr);
}

// From the cheapest on, until one would be too much.
void PetUpgradeLayer::btnAutoChooseCallback(engine::Object*) {
    const auto hero = leadHero();
    if (!hero || !pet_) return;
    choice_.clear();
    for (size_t i = 0; i < kCells; ++i)
        cellAt(i)->setLocked(false);
    const uint64_t most = mostExp(*hero);
    uint64_t exp = hero->pets->get_GobbleUp_Exp({unsigned(hero->pets->FindFirstPetSlot(pet_))}, {});
    for (size_t i = 0; i < std::min(food_.size(), kAutomaticCells); ++i) {
        const PetMeal bite = mealOf({&food_[i]});
        exp += hero->pets->get_GobbleUp_Exp(bite.pets, bite.bagSlots);
        if (exp > most) break;
        choice_.push_back(&food_[i]);
        cellAt(i)->setLocked(true);
    }
    setChangeDatas();
}

// ---- The meal

// Null when nothing in it is dear. Of elixirs the first doesn't count: every pet is born with it.
const char* PetUpgradeLayer::doubtAboutMeal() const {
    for (const PetGobbleUpUnit* food : choice_) {
        if (!food->pet) continue;
        if (food->pet->GetInternalDanCount() > 1) return "要吞噬的宠物有内丹，是否确认吞噬？";
        if (food->grade >= kGoodQuality) return "要吞噬的宠物中有品质较高的，是否确认吞噬？";
    }
    const bool goodEgg = std::ranges::any_of(choice_, [](const PetGobbleUpUnit* food) {
        return food->kind == PetGobbleUpUnit::Egg && food->grade >= kGoodQuality;
    });
    return goodEgg ? "要吞噬的宠物蛋中有品质较高的，是否确认吞噬？" : nullptr;
}

void PetUpgradeLayer::btnGobbleUpCallback(engine::Object*) {
    const char* doubt = doubtAboutMeal();
    if (!doubt) return feed();
    ask(doubt, [page = engine::Weak(this)] {
        if (page) page->feed();
    });
}

// The button waits for the answer, so that nothing is eaten by a number that another pet has by then. A meal
// that the server refuses has none.
void PetUpgradeLayer::feed() {
    const auto hero = leadHero();
    if (!hero) return;
    const PetMeal meal = mealOf(choice_);
    const bool sent = hero->pets->Pet_GobbleUp(unsigned(hero->pets->FindFirstPetSlot(pet_)), meal.pets,
                                               meal.bagSlots, true);
    auto* button = find<engine::MenuItem>(kFeedTag);
    if (sent && button) pauseButton(*button);
    constexpr unsigned kFeeding = 1;
    gameApp().WriteOperateLog(Log_Pets, kFeeding, 0);
}

}  // namespace Tarnhold
