#include "Classes/UI/Dialog/pets/pet_food.h"

#include <algorithm>
#include <tuple>

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

std::vector<PetGobbleUpUnit> petFoodOf(const HeroParts& hero, const PetPtr& eater) {
    std::vector<PetGobbleUpUnit> food;
    for (const PetPtr& pet : hero.pets->all) {
        if (pet != eater && !pet->carried && !hero.pets->IsFollower(pet))
            food.push_back({.kind = PetGobbleUpUnit::Pet, .pet = pet, .grade = pet->quality});
    }
    const QXWallet* bag = hero.get_Wallet(WalletClassify::Backpack);
    for (unsigned slot = 0; bag && slot < bag->get_NumSlot(); ++slot) {
        const GoodsPtr goods = (*bag)[slot];
        if (!goods) continue;
        const ItemAttribute* item = goods->record;
        if (item->classify != ItemClassify_PetEgg && item->classify != ItemClassify_InternalDan) continue;
        food.push_back(
            {.kind = item->classify == ItemClassify_PetEgg ? PetGobbleUpUnit::Egg : PetGobbleUpUnit::Elixir,
             .item = item,
             .slot = slot,
             .count = goods->get_Stack(),
             .grade = unsigned(item->quality)});
    }
    std::ranges::stable_sort(food, {},
                             [](const PetGobbleUpUnit& one) { return std::tuple(one.grade, one.kind); });
    return food;
}

void PetMeal::add(const HeroParts& hero, const PetGobbleUpUnit& food) {
    if (food.kind == PetGobbleUpUnit::Pet) {
        const int index = hero.pets->FindFirstPetSlot(food.pet);
        const bool staysWithHim = food.pet->carried || hero.pets->IsFollower(food.pet);  // by now
        if (index > 0 && !staysWithHim) pets.push_back(unsigned(index));
    } else {
        const GoodsPtr goods = hero.unit().get_Goods(WalletClassify::Backpack, food.slot);
        if (goods && goods->record == food.item) bagSlots.push_back(food.slot);
    }
}

// ---- PetGobbleUpCtl

void PetGobbleUpCtl::setBindUnit(const PetGobbleUpUnit* food) {
    enum Tag { kIconTag = 1, kQualityTag = 2, kCountTag = 3, kStarsTag = 11 };
    food_ = food;
    for (const int tag : {kIconTag, kQualityTag, kCountTag, kStarsTag})
        showPart(this, tag, false);
    setLocked(false);
    setEnable(food != nullptr);
    if (!food) return;
    if (food->grade)
        showPartPicture(this, kQualityTag, formatPath(PathFormat::QualityFrame, int(food->grade)));
    if (food->item) showPartPicture(this, kIconTag, food->item->icon);
    if (food->count > 1) showPartText(this, kCountTag, numberText(food->count));
    if (!food->pet) return;
    if (food->pet->record) showPartPicture(this, kIconTag, food->pet->record->headIcon);
    showPetStars(*this, kStarsTag, food->pet->stars);
}

void PetGobbleUpCtl::setLocked(bool chosen) {
    constexpr int kMarkTag = 4, kMarkZ = 10;
    constexpr float kMargin = 5;
    engine::Node* mark = getChildByTag(kMarkTag);
    if (!mark && chosen && (mark = UIXMLMgr::createCommonCtrlByName("icon_locked2"))) {
        const engine::Size size = getContentSize();
        addChild(mark, kMarkZ, kMarkTag);
        NodeUtil::setScaleWithRefNode(mark, this, NodeUtil::kBothSides, -2 * kMargin, -2 * kMargin, 1, 1);
        mark->setAnchorPoint({0.5f, 0.5f});
        mark->setPosition({size.width / 2, size.height / 2});
    }
    if (mark) mark->setVisible(chosen);
}

}  // namespace Tarnhold
