// How the hero makes a pet stronger: food, stars, internal dans and new aptitudes.
#include "Classes/att/attribute_content.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/pet_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/requests/pets.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Treatment { kNewAptitudes = 0, kGathering = 1 };

// All that went into it since it hatched.
unsigned expOf(const QXPetUnit& pet) {
    const auto& levels = petTables().petLevels;
    if (levels.empty()) return pet.experience;
    const unsigned listed = std::min(pet.level, unsigned(levels.size()));
    unsigned exp = pet.experience + (pet.level - listed) * unsigned(levels.back().exp);
    for (unsigned level = 0; level < listed; ++level)
        exp += unsigned(levels[level].exp);
    return exp;
}

// Of the whole stack: a pet leaves nothing of it.
unsigned expOf(const QXGoods& goods) {
    const ItemAttribute& item = *goods.record;
    auto egg = effectorOf<Item_Pet_Effector>(&item);
    auto dan = effectorOf<Item_InternalDan_Effector>(&item);
    const auto count = unsigned(goods.get_Stack());
    if (egg && item.classify == ItemClassify_PetEgg) return count * unsigned(egg->exp);
    if (dan && item.classify == ItemClassify_InternalDan) return count * unsigned(dan->exp);
    return 0;
}

bool testMaterial(const QXHeroUnit& hero, const _GUID& material, int count) {
    auto bag = hero.get_Wallet(WalletClassify::Backpack);
    return (bag ? bag->NumOfItem(material) : 0) >= count || refuse("材料不足！");
}

bool testMaterial(const QXHeroUnit& hero, Treatment treatment) {
    auto cost = rowOrLast(petTables().petMaterials, treatment);
    return cost && testMaterial(hero, cost->material, cost->count);
}

bool testRoomInBag(const QXHeroUnit& hero) {
    auto bag = hero.get_Wallet(WalletClassify::Backpack);
    return (bag && bag->get_NumFreeSlot() > 0) || refuse("背包已满！");
}

}  // namespace

// ---- Feeding

unsigned HeroPets::get_GobbleUp_Exp(const Indexes& eaten, const Indexes& bagSlots) const {
    unsigned exp = 0;
    for (unsigned index : eaten) {
        if (auto pet = get_PetUnit(index)) exp += expOf(*pet);
    }
    for (unsigned slot : bagSlots) {
        if (auto goods = hero_.get_Goods(WalletClassify::Backpack, slot)) exp += expOf(*goods);
    }
    return exp;
}

bool HeroPets::Pet_TestGobbleUp(unsigned index, const Indexes& eaten, const Indexes& bagSlots) const {
    if (std::ranges::any_of(eaten, [this](unsigned food) { return IsFollower(get_PetUnit(food)); }))
        return refuse("宠物随从不可吞噬");
    if (std::ranges::any_of(eaten, [this](unsigned food) { return isCalled(get_PetUnit(food)); }))
        return refuse("请稍候");
    if (eaten.empty() && bagSlots.empty()) return refuse("请选择要吞噬的宠物或宠物蛋");
    auto pet = get_PetUnit(index);
    if (!pet) return refuse("宠物初始化错误");
    if (pet->level >= unsigned(hero_.get_Level())) return refuse("宠物等级不能超过玩家等级！");
    return true;
}

bool HeroPets::Pet_GobbleUp(unsigned index, const Indexes& eaten, const Indexes& bagSlots, bool send) {
    if (send) {
        NetPacket_GobbleUpArray meal;
        meal.pet = index;
        meal.eatenPets = eaten;
        meal.bagSlots = bagSlots;
        if (!Pet_TestGobbleUp(index, eaten, bagSlots) || !sendRequest(meal)) return false;
        mealExp_ = get_GobbleUp_Exp(eaten, bagSlots);
        givenAway.clear();
        for (unsigned foodIndex : eaten)
            givenAway.push_back(get_PetUnit(foodIndex));
        return true;
    }
    const PetPtr pet = get_PetUnit(index);
    if (!pet) return false;
    // Some servers empty the slots first.
    const bool isGone = std::ranges::any_of(
        bagSlots, [this](unsigned slot) { return !hero_.get_Goods(WalletClassify::Backpack, slot); });
    const unsigned asked = std::exchange(mealExp_, 0), levelBefore = pet->level;
    const unsigned exp = isGone && asked ? asked : get_GobbleUp_Exp(eaten, bagSlots);
    pet->AddExp(exp);
    for (unsigned slot : bagSlots) {
        if (!hero_.get_Goods(WalletClassify::Backpack, slot))
            logLine("%s", translateFormat("宠物蛋错误 : %d", int(slot)).c_str());
        hero_.get_Wallet(WalletClassify::Backpack)->DelSlot(slot);
    }
    std::vector<PetPtr> food;  // all are found first, since each that goes moves the others up
    for (unsigned foodIndex : eaten)
        food.push_back(get_PetUnit(foodIndex));
    for (const PetPtr& one : food)
        Del_Pet(one);
    petCountEvent(PetEvent::Removed, int(all.size()));
    petEvent(pet, PetEvent::Fed, int(exp), int(levelBefore));
    return true;
}

// ---- Stars

bool HeroPets::Pet_TestUpStar(unsigned mainIndex, unsigned subIndex) const {
    const PetPtr pet = get_PetUnit(mainIndex), partner = get_PetUnit(subIndex);
    if (!pet || !partner) return refuse("未选中宠物");
    if (pet->stars >= QXPetUnit::kMostStars) return refuse("主宠星级已满，请选择其他宠物");
    if (partner->stars != pet->stars || partner->quality != pet->quality ||
        (pet->stars >= QXPetUnit::kStarsOfOneKind && partner->GetPetIdentify() != pet->GetPetIdentify()))
        return refuse("副宠不符合条件，请重新选择");
    if (partner == carriedPet.lock()) return refuse("出战状态的宠物不能成为副宠，请取消出战");
    if (partner->GetInternalDanCount() > 1) return refuse("当前宠物身上镶嵌有内丹，不能成为副宠，请摘除内丹");
    if (IsFollower(partner)) return refuse("当前宠物被设为随从，不能成为副宠");
    if (isCalled(partner)) return refuse("请稍候");
    return true;
}

bool HeroPets::Pet_UpStar(unsigned mainIndex, unsigned subIndex, bool send) {
    if (!Pet_TestUpStar(mainIndex, subIndex)) return false;
    if (!send) return true;
    if (!sendRequest(kRaisePetStar(int(mainIndex), int(subIndex)))) return false;
    givenAway = {get_PetUnit(subIndex)};
    return true;
}

bool HeroPets::OnPetUpStar(unsigned mainIndex, unsigned subIndex) {
    const PetPtr pet = get_PetUnit(mainIndex), partner = get_PetUnit(subIndex);
    if (!pet || !partner || pet == partner) return false;
    pet->RaiseStar(*partner, theAtt.table<PetEggAttribute>().find(pet->eggId));
    Del_Pet(partner);
    petCountEvent(PetEvent::Removed, int(all.size()));
    petEvent(pet, PetEvent::StarRaised, 0, 0);
    return true;
}

// ---- Internal dans and the acupoints that hold them

bool HeroPets::askToUse(ItemRef item, const NetPacket& request) {
    if (!sendRequest(request)) return false;
    used_ = item.record;
    heldBefore_ = hero_.Wallet_NumOfItem(item);
    return true;
}

// Some servers have told by now what he has left.
void HeroPets::use(ItemRef item, int count) {
    const bool isAsked = std::exchange(used_, nullptr) == item.record;
    const int taken = isAsked ? std::max(heldBefore_ - hero_.Wallet_NumOfItem(item), 0) : 0;
    if (taken < count) hero_.Wallet_DelItem(item, unsigned(count - taken));
}

bool HeroPets::Pet_TestGatherInternalDan(unsigned index) const {
    return get_PetUnit(index) && testMaterial(hero_, kGathering) && testRoomInBag(hero_);
}

bool HeroPets::Pet_GatherInternalDan(unsigned index, bool send) {
    if (!Pet_TestGatherInternalDan(index)) return false;
    return !send || sendRequest(kGatherDan(int(index)));
}

bool HeroPets::Pet_TestPickInternalDan(unsigned index, unsigned slot) const {
    auto pet = get_PetUnit(index);
    if (!pet) return false;
    if (slot == 0) return refuse("宠物初始内丹不可摘取哦！");
    return pet->HasInternalDan(slot) && testRoomInBag(hero_);
}

// The dan comes into the bag by a message of its own.
bool HeroPets::Pet_PickInternalDan(unsigned index, unsigned slot, bool send) {
    if (send) return Pet_TestPickInternalDan(index, slot) && sendRequest(kPickDan(int(index), int(slot)));
    const PetPtr pet = get_PetUnit(index);
    if (!pet) return false;
    pet->InlayInternalDan(slot, QXPetUnit::kNoDan);
    petEvent(pet, PetEvent::DanPicked, int(slot), 0);
    return true;
}

bool HeroPets::Pet_TestInlayInternalDan(unsigned index, unsigned, unsigned itemId) const {
    const ItemAttribute* item = ItemRef(itemId).record;
    return get_PetUnit(index) && item && item->classify == ItemClassify_InternalDan;
}

bool HeroPets::Pet_InlayInternalDan(unsigned index, unsigned slot, unsigned itemId, bool send) {
    if (send)
        return Pet_TestInlayInternalDan(index, slot, itemId) &&
               askToUse(itemId, kInlayDan(int(index), int(slot), int(itemId)));
    const PetPtr pet = get_PetUnit(index);
    if (!pet) return false;
    pet->InlayInternalDan(slot, itemId);
    use(itemId, 1);
    petEvent(pet, PetEvent::DanInlaid, int(slot), int(itemId));
    return true;
}

bool HeroPets::Pet_TestOpenAcupoint(unsigned index, unsigned acupoint) const {
    auto pet = get_PetUnit(index);
    auto needs = rowOrLast(petTables().petAcupoints, acupoint);
    if (!pet || !needs) return false;
    if (int64_t(pet->level) < needs->petLevel)
        return refuseWith(translateFormat("宠物 %d 级才能开启", needs->petLevel));
    return !needs->material || testMaterial(hero_, needs->material, needs->count);
}

bool HeroPets::Pet_OpenAcupoint(unsigned index, unsigned acupoint, bool send) {
    const auto needs = rowOrLast(petTables().petAcupoints, acupoint);
    if (send)
        return Pet_TestOpenAcupoint(index, acupoint) &&
               askToUse(needs->material, kOpenAcupoint(int(index), int(acupoint)));
    const PetPtr pet = get_PetUnit(index);
    if (!pet) return false;
    pet->openAcupoint(acupoint);
    if (needs && needs->material) use(needs->material, needs->count);
    petEvent(pet, PetEvent::AcupointOpened, int(acupoint), 0);
    return true;
}

// ---- New aptitudes: the server offers them, the player takes them or leaves them

bool HeroPets::Pet_TestResetAtt(unsigned index) const {
    return get_PetUnit(index) && testMaterial(hero_, kNewAptitudes);
}

bool HeroPets::Pet_ResetAtt(unsigned index, bool send) {
    if (!Pet_TestResetAtt(index)) return false;
    return !send || sendRequest(kRollAptitudes(int(index)));
}

bool HeroPets::Pet_TestSureReset(unsigned index, unsigned strength, unsigned intelligence,
                                 unsigned physique) const {
    return get_PetUnit(index) && strength && intelligence && physique;
}

bool HeroPets::Pet_SureReset(unsigned index, unsigned strength, unsigned intelligence, unsigned physique,
                             bool send) {
    if (!Pet_TestSureReset(index, strength, intelligence, physique)) return false;
    NetPacket_PetSureReset choice;
    static_cast<PetAptitudes&>(choice) = {index, strength, intelligence, physique};
    return !send || sendRequest(choice);
}

void HeroPets::OnPetResetAtt(unsigned index, unsigned strength, unsigned intelligence, unsigned physique) {
    const PetPtr pet = get_PetUnit(index);
    if (!pet) return;
    pet->strength = strength;
    pet->intelligence = intelligence;
    pet->physique = physique;
    petEvent(pet, PetEvent::AptitudesReset, 0, 0);
}

}  // namespace Tarnhold
