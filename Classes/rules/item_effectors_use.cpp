// When an item may be used, and what the client does about it before the server is asked.
#include "Classes/att/role_attribute.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/subject/hero/qx_subject_fashion.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/most_stamina.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

using Verdict = ItemEffector::Verdict;

stl::shared_ptr<QXHeroUnit> heroOf(const QXEquipableUnit* unit) {
    return unit ? unit->get_Master() : nullptr;
}

Verdict usableIf(bool allowed) {
    return allowed ? ItemEffector::Usable : ItemEffector::Refused;
}

Verdict allow(const ItemEffector& effector) {
    return effector.IsAutoUse() ? ItemEffector::UsedOnReceipt : ItemEffector::Usable;
}

Verdict refusal(const char* literal) {
    toast(literal);
    return ItemEffector::Refused;
}

// Of these very goods: no two eggs are alike.
int backpackSlotOf(const QXEquipableUnit& unit, const GoodsPtr& goods) {
    const QXWallet* backpack = unit.get_Wallet(WalletClassify::Backpack);
    if (!backpack || !goods) return -1;
    const auto place = std::ranges::find(backpack->get_Slots(), goods);
    return place == backpack->get_Slots().end() ? -1 : int(place - backpack->get_Slots().begin());
}

}  // namespace

Verdict Item_Combo_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const {
    if (!unit || !goods) return Refused;
    Verdict whole = UsedOnReceipt;
    for (const REF<ItemEffector>& part : parts) {
        const Verdict verdict = part ? part->TestDoEffector(unit, goods) : UsedOnReceipt;
        if (verdict == Refused) return Refused;
        if (verdict == Usable) whole = Usable;
    }
    return whole;
}

bool Item_Combo_Effector::DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const {
    for (const REF<ItemEffector>& part : parts) {
        if (part) part->DoEffector(unit, goods);
    }
    return true;
}

Verdict Item_AddValue_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const {
    const auto hero = heroOf(unit);
    if (!goods || !hero || !hero->homeSubject) return Refused;
    const uint32_t stamina = hero->GetSingleValue(SingleValue_Stamina) + uint32_t(value.x);
    if (classify == SingleValue_Stamina && stamina > mostStamina(*hero)) return refusal("体力将超过最大值");
    return allow(*this);
}

Verdict Item_Drop_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const {
    const auto hero = heroOf(unit);
    const QXWallet* wallet = hero && goods ? hero->get_Wallet(goods->record->wallet) : nullptr;
    if (!wallet) return Refused;
    return freeSlots > wallet->get_NumFreeSlot() ? refusal("你的背包空间不足") : allow(*this);
}

bool Item_Drop_Effector::DoEffector(QXEquipableUnit*, const GoodsPtr&) const {
    playConfiguredSound("Sound/OpenBox");
    return true;
}

Verdict Item_Pet_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const {
    return usableIf(unit && goods);
}

// Hatching and feeding have requests of their own. Another one could use up more.
bool Item_Pet_Effector::DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const {
    if (!unit) return false;
    const int slot = backpackSlotOf(*unit, goods);
    if (eggClassify == Hatches) {
        if (const auto hero = heroOf(unit)) hero->pets->Pet_Hatch(unsigned(slot));
    } else if (eggClassify == Food && game().getHudNode()) {
        screens<HudScreens>().openPetDialog(0);
        screens<GoodsScreens>().petFoodChosen(slot);
    }
    return eggClassify != Hatches && eggClassify != Food;
}

Verdict Item_UseSkill_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const {
    return usableIf(unit && goods);
}

Verdict Item_LearnSkill_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr&) const {
    const auto hero = heroOf(unit);
    return usableIf(hero && hero->skillSubject && hero->skillSubject->TestLearnSkill(skill));
}

Verdict Item_GetFashion_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr&) const {
    const auto hero = heroOf(unit);
    return usableIf(hero && hero->fashionSubject);
}

// Another one would be gone for nothing. In a gift pack it doesn't stop the rest.
bool Item_GetFashion_Effector::DoEffector(QXEquipableUnit* unit, const GoodsPtr&) const {
    const auto hero = heroOf(unit);
    if (!hero || !hero->fashionSubject) return false;
    return hero->fashionSubject->fashionTypeByItem != fashionType || refuse("你已经有这件时装了");
}

Verdict Item_AddState_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr&) const {
    const auto hero = heroOf(unit);
    return usableIf(hero && hero->heroStateSubject);
}

Verdict Item_InternalDan_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr&) const {
    return usableIf(unit);
}

Verdict Item_Fragment_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const {
    if (!unit || !unit->role || !goods) return Refused;
    if (int64_t(unit->role->level) < goods->record->requiredLevel) return refusal("级别不够，不能使用");
    if (int64_t(unit->Wallet_NumOfItem(goods->record)) < count) return refusal("碎片个数不足");
    const ItemAttribute* whole = ItemRef(wholeItem).record;
    if (!whole) return Refused;
    return unit->Wallet_TestMergeItem(whole, 1) == 0 ? Usable : refusal("背包空间不足");
}

// Has a request of its own, which names the fragment.
bool Item_Fragment_Effector::DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const {
    if (TestDoEffector(unit, goods)) sendRequest(kComposeFragments(goods->record->Guid));
    return false;
}

Verdict Item_Famous_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const {
    const auto hero = heroOf(unit);
    if (!goods || !hero || !hero->famousSubject) return Refused;
    if (unit->Wallet_NumOfItem(goods->record) <= 0) return refusal("物品个数不足");
    return ItemRef(goods->record->ID).record ? Usable : refusal("找不到此物品");
}

bool Item_Famous_Effector::DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const {
    return TestDoEffector(unit, goods);
}

Verdict Item_ChangeNameCard_Effector::TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr&) const {
    return usableIf(unit);
}

// The card goes with the new name.
bool Item_ChangeNameCard_Effector::DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const {
    if (!unit || !game().getHudNode()) return false;
    screens<HudScreens>().openChangeNameLayer();
    screens<GoodsScreens>().renameCardChosen(backpackSlotOf(*unit, goods));
    return false;
}

}  // namespace Tarnhold
