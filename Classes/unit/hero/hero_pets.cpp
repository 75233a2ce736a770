// The hero's pets: the list, the one that he carries, the three that follow, and what they add to him.
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/pet_tables.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/requests/pets.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_petunit.h"
#include "engine/scheduler.h"

namespace Tarnhold {

namespace {

constexpr unsigned kHatched = 0;  // in the log

struct Shares {
    unsigned strength = 0, dexterity = 0, intelligence = 0;
};

int percentAt(const std::vector<int>& percents, unsigned index) {
    const int* percent = rowOrLast(percents, index);
    return percent ? *percent : 0;
}

// What a pet passes on of its figures; its physique becomes the hero's dexterity.
Shares sharesOf(const QXPetUnit& pet) {
    const int64_t percent = percentAt(petTables().PetChangePercent, pet.quality);
    auto share = [percent](unsigned figure) { return unsigned(figure * percent / 100); };
    return {share(pet.get_Strenth()), share(pet.get_Muscle()), share(pet.get_Intelligence())};
}

// Each follower passes on one figure only, raised by the stars of all three.
void addFollowers(Shares& total, const HeroPets& pets) {
    constexpr std::array lent = {&Shares::strength, &Shares::intelligence, &Shares::dexterity};
    const int bonus = percentAt(petTables().PetStarFormationPercent, pets.GetPetStarFormationClassify());
    const float factor = 1 + float(bonus) / 100;
    for (unsigned position = 0; position < lent.size(); ++position) {
        if (auto pet = pets.followers[position].lock())
            total.*lent[position] += unsigned(int64_t(float(sharesOf(*pet).*lent[position]) * factor));
    }
}

// The worth of the combat figures that the shares turn into.
unsigned valueOf(const Shares& shares) {
    const float x = float(shares.strength), y = float(shares.dexterity), z = float(shares.intelligence);
    const float life = std::trunc(2 * x + 2 * z + 8 * y);
    const float physicDamage = std::trunc(1.5f * x), physicDefence = std::trunc(0.4f * x + 0.6f * y);
    const float magicDamage = std::trunc(1.5f * z), magicDefence = std::trunc(0.6f * y + 0.4f * z);
    return unsigned(int64_t(physicDamage + life * 0.115f + physicDefence + magicDamage + magicDefence));
}

}  // namespace

HeroPets::HeroPets(QXHeroUnit& hero) : hero_(hero) {
    petEvent += {this, &HeroPets::OnPetChanged};
}

// ---- The list

HeroPets::PetPtr HeroPets::get_PetUnit(unsigned index) const {
    return index - 1 < all.size() ? all[index - 1] : nullptr;
}

int HeroPets::FindFirstPetSlot(const PetPtr& pet) const {
    auto found = std::ranges::find(all, pet);
    return found == all.end() ? -1 : int(found - all.begin()) + 1;
}

bool HeroPets::IsFollower(const PetPtr& pet) const {
    return pet && std::ranges::any_of(followers, [&](auto& follower) { return follower.lock() == pet; });
}

void HeroPets::stopFollowing(const PetPtr& pet) {
    for (auto& follower : followers) {
        if (follower.lock() == pet) follower.reset();
    }
}

unsigned HeroPets::GetCarryPetQuality() const {
    auto pet = carriedPet.lock();
    return pet ? pet->quality : 0;
}

XString HeroPets::GetCarryPetName() const {
    auto pet = carriedPet.lock();
    return pet ? pet->record->Name : XString();
}

// Only the newcomer takes his place: the follow slots of the others may be out of date. Nobody hears of one
// who comes again.
bool HeroPets::Pet_Add(const PetPtr& pet, bool comesAgain) {
    if (!pet || !pet->record) return false;
    all.push_back(pet);
    if (pet->carried) carriedPet = pet;
    if (const unsigned position = unsigned(pet->followSlot) - 1; position < kFollowers)
        followers[position] = pet;
    FlushPetAtt();
    if (!comesAgain) petEvent(pet, PetEvent::Added, int(all.size()) - 1, 0);
    return true;
}

bool HeroPets::Del_Pet(const PetPtr& pet) {
    if (!pet) return false;
    auto found = std::ranges::find(all, pet);
    if (found == all.end()) return true;
    if (pet->carried) {
        carriedPet.reset();
        hero_.SetPetActionShape(nullptr);
    }
    stopFollowing(pet);  // a dialog may still hold it
    all.erase(found);
    return true;
}

XString HeroPets::GetCarryActFile() const {
    for (const PetPtr& pet : all) {
        if (pet->carried) return pet->record ? pet->record->action : XString();
    }
    return {};
}

void HeroPets::OnPetChanged(const PetPtr& pet, PetEvent change, int, int) {
    FlushPetAtt();
    hero_.figures->FlushBD();
    if (!pet) return;
    const bool looksNew = change == PetEvent::StarRaised && pet->carried;  // its stars float above it
    if (change == PetEvent::Carried || change == PetEvent::Withdrawn || looksNew)
        hero_.SetPetActionShape(carriedPet.lock());
}

// ---- Carrying, following and hatching

bool HeroPets::call(unsigned index, const NetPacket& request) {
    if (!sendRequest(request)) return false;
    called_ = get_PetUnit(index);
    calledAt_ = engine::clockMilliseconds();
    return true;
}

// A server that refuses may not say so.
bool HeroPets::isCalled(const PetPtr& pet) const {
    constexpr int64_t kPatience = 10'000;
    return pet && pet == called_.lock() && engine::clockMilliseconds() - calledAt_ < kPatience;
}

bool HeroPets::Pet_TestCarry(unsigned index) const {
    auto pet = get_PetUnit(index);
    if (!pet) return refuse("宠物不存在！");
    if (pet->carried) return false;
    if (IsFollower(pet)) return refuse("随从不能出战");
    return true;
}

bool HeroPets::Pet_Carry(unsigned index, bool send) {
    if (send) return Pet_TestCarry(index) && call(index, kCarryPet(int(index)));
    const PetPtr chosen = get_PetUnit(index);
    if (chosen == called_.lock()) called_.reset();
    if (!chosen) return false;
    for (const PetPtr& pet : all)
        pet->carried = pet == chosen;
    carriedPet = chosen;
    petEvent(chosen, PetEvent::Carried, int(all.size()) - 1, 0);
    return true;
}

bool HeroPets::Pet_TestCancelCarry(unsigned index) const {
    auto pet = get_PetUnit(index);
    if (!pet) return refuse("宠物不存在！");
    if (!pet->carried) return refuse("宠物已取消出战！");
    return true;
}

bool HeroPets::Pet_CancelCarry(unsigned index, bool send) {
    if (send) return Pet_TestCancelCarry(index) && sendRequest(kWithdrawPet(int(index)));
    const PetPtr pet = get_PetUnit(index);
    if (!pet) return false;
    pet->carried = false;
    if (carriedPet.lock() == pet) carriedPet.reset();
    petEvent(pet, PetEvent::Withdrawn, int(all.size()) - 1, 0);
    return true;
}

bool HeroPets::Pet_TestFollow(unsigned position, unsigned index) const {
    if (position >= kFollowers) return false;
    auto pet = get_PetUnit(index);
    if (!pet) return refuse("宠物不存在");
    if (pet == carriedPet.lock()) return refuse("出战状态的宠物不能成为随从，请取消出战");
    return true;
}

bool HeroPets::Pet_Follow(unsigned position, unsigned index, bool send) {
    if (!Pet_TestFollow(position, index)) return false;
    return !send || call(index, kLetPetFollow(int(position), int(index)));
}

void HeroPets::OnPetFollow(unsigned position, unsigned index) {
    const PetPtr pet = get_PetUnit(index);
    if (pet == called_.lock()) called_.reset();
    if (pet && position < kFollowers) {
        stopFollowing(pet);
        followers[position] = pet;
    }
    screens<PetScreens>().followerSet(int(position));
    petEvent(pet, PetEvent::FollowerSet, 0, 0);
}

bool HeroPets::Pet_TestHatch(unsigned bagSlot) const {
    const GoodsPtr goods = hero_.get_Goods(WalletClassify::Backpack, bagSlot);
    if (!goods) return false;
    if (all.size() >= kMostPets) return refuse("宠物已达最大数量");
    if (goods->record->classify != ItemClassify_PetEgg) return refuse("此物品不是宠物蛋");
    auto effector = effectorOf<Item_Pet_Effector>(goods->record);
    const PetEggAttribute* egg = effector ? effector->GetPetAtt() : nullptr;
    if (!egg) return refuse("该宠物蛋不合法！");
    if (hero_.GetCurrency(Money_Copper) < int64_t(egg->spendValue)) return refuseForCopper();
    return true;
}

bool HeroPets::Pet_Hatch(unsigned bagSlot) {
    return Pet_TestHatch(bagSlot) && sendAndLog(kHatchPet(int(bagSlot)), Log_Pets, kHatched);
}

// ---- What they are worth

unsigned HeroPets::GetPetStarFormationClassify() const {
    uint64_t stars = 0;
    for (auto& follower : followers) {
        if (auto pet = follower.lock()) stars += pet->stars;
    }
    return unsigned(std::min<uint64_t>(stars / kFollowers, QXPetUnit::kMostStars));
}

void HeroPets::FlushPetAtt() {
    BattleData& petStats = hero_.petStats = {};
    auto pet = carriedPet.lock();
    if (!pet) return;
    Shares shares = sharesOf(*pet);
    addFollowers(shares, *this);
    petStats[BattleDataExClassify::Strenth].x = int(shares.strength);
    petStats[BattleDataExClassify::Dexterity].x = int(shares.dexterity);
    petStats[BattleDataExClassify::Intelligence].x = int(shares.intelligence);
}

unsigned HeroPets::CombatValue_PetValue(PetPtr pet, unsigned strength, unsigned dexterity,
                                        unsigned intelligence) const {
    Shares shares = {strength, dexterity, intelligence};
    if (!carriedPet.expired()) addFollowers(shares, *this);
    unsigned value = valueOf(shares);
    for (unsigned slot = 0; pet && slot < QXPetUnit::kDanSlots; ++slot) {
        if (auto dan = pet->GetInternalDan(slot)) value += unsigned(dan->combatValue);
    }
    return value;
}

// The followers count twice here: they are in `petStats` already.
unsigned HeroPets::CombatValue_PetValue() const {
    using enum BattleDataExClassify;
    const BattleData& petStats = hero_.petStats;
    return CombatValue_PetValue(carriedPet.lock(), unsigned(petStats[Strenth].x),
                                unsigned(petStats[Dexterity].x), unsigned(petStats[Intelligence].x));
}

}  // namespace Tarnhold
