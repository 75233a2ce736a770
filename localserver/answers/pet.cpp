// Pets are hatched, carried and trained; they and the buddies arrive with the hero. Where the client takes
// the goods that an action uses up by itself, it is not told of them.
#include <set>

#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/pet_tables.h"
#include "Classes/netpkt/requests/pets.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/qx_petunit.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr uint16_t kOffer = messageId("PetResetSynchData");
constexpr int32_t kLocked = QXPetUnit::kLocked, kNoDan = QXPetUnit::kNoDan;

enum Treatment { kNewAptitudes = 0, kGathering = 1 };

Pet* petOf(Session& session, int64_t index) {
    return session.hero().companions.pet(uint32_t(index));
}

int32_t* danSlot(Session& session, int index, int slot) {
    Pet* pet = petOf(session, index);
    return pet && unsigned(slot) < pet->internalDans.size() ? &pet->internalDans[size_t(slot)] : nullptr;
}

template <class Message>
Message messageOf(const Pet& pet) {
    Message message;
    static_cast<PetNetDefine&>(message) = pet;
    return message;
}

// The client's model, for the rules that both sides know.
QXPetUnit modelOf(const Pet& pet) {
    QXPetUnit model;
    model.Initialize(nullptr, messageOf<NetPacketSynchPet>(pet));
    return model;
}

const ItemAttribute* drawDan(const Pet& pet) {
    auto dans = theAtt.table<ItemSetAttribute>().find(modelOf(pet).record->randomItems);
    auto drawn = dans ? dans->GetRandomItem() : nullptr;
    return drawn ? ItemRef(drawn->item).record : nullptr;
}

void sendBuddy(Session& session, const Buddy& buddy, size_t slot) {
    constexpr uint8_t kAdded = 1;
    NetPacket_SynchBuddy message;
    message.buddyId = buddy.id;
    message.slot = uint8_t(slot);
    message.flags = buddy.dismissed ? kAdded | message.kDismissed : kAdded;
    message.level = buddy.level;
    message.experience = buddy.experience;
    session.send(message);
}

// Who asks for a chain of missions wants all of them; any other comes to VIPs.
bool isWon(Hero& hero, const BuddyAttribute& buddy) {
    constexpr size_t kChain = 3;
    const auto isDone = [&](uint32_t mission) {
        return std::ranges::count(hero.progress.completed, mission) > 0;
    };
    return hero.stored(SingleValue_VipLevel) >= buddy.requiredVip &&
           (buddy.requiredMissions.size() < kChain || std::ranges::all_of(buddy.requiredMissions, isDone));
}

size_t placeOf(const std::vector<Buddy>& buddies, const BuddyAttribute& record) {
    return size_t(std::ranges::find(buddies, record.ID, &Buddy::id) - buddies.begin());
}

// With all that he wears.
void moveBuddy(Hero& hero, size_t from, size_t to) {
    const auto first = hero.companions.buddies.begin();
    if (from < to) std::rotate(first + long(from), first + long(from) + 1, first + long(to) + 1);
    if (to < from) std::rotate(first + long(to), first + long(from), first + long(from) + 1);
    hero.wallets.moveUnit(unsigned(from) + 1, unsigned(to) + 1);
}

Pet newPet(uint32_t kind, uint32_t egg, int quality, const std::array<uint32_t, 3>& aptitudes) {
    return {{.petId = int32_t(kind),
             .level = 1,
             .quality = uint32_t(quality),
             .strength = aptitudes[0],
             .intelligence = aptitudes[1],
             .physique = aptitudes[2],
             .eggId = egg,
             .internalDans = {kNoDan, kLocked, kLocked, kLocked}}};
}

bool takeQuietly(Session& session, const std::function<bool(Wallets&)>& take) {
    Wallets wallets = session.hero().wallets;
    if (!take(wallets)) return false;
    wallets.sorted[unsigned(WalletClassify::Backpack)] = false;
    session.hero().wallets = wallets;
    return true;
}

bool payFor(Session& session, Treatment treatment) {
    auto cost = rowOrLast(petTables().petMaterials, treatment);
    return cost && takeGoods(session, cost->material, cost->count);
}

bool canGoFor(const Pet& pet, const Pet& partner) {
    return partner.stars == pet.stars && partner.quality == pet.quality &&
           (pet.stars < QXPetUnit::kStarsOfOneKind || partner.petId == pet.petId) && !partner.carried &&
           !partner.followSlot && modelOf(partner).GetInternalDanCount() <= 1;
}

uint32_t expToLeave(uint32_t level) {
    auto row = rowOrLast(petTables().petLevels, level);
    return row ? uint32_t(row->exp) : 0;
}

uint32_t expIn(const Pet& pet) {
    uint32_t exp = pet.experience;
    for (uint32_t level = 0; level < pet.level; ++level)
        exp += expToLeave(level);
    return exp;
}

uint32_t expIn(const Goods& goods) {
    auto egg = effectorOf<Item_Pet_Effector>(&goods.item());
    auto dan = effectorOf<Item_InternalDan_Effector>(&goods.item());
    return uint32_t(goods.count) * uint32_t(egg ? egg->exp : dan ? dan->exp : 0);
}

void grow(Pet& pet, uint32_t exp, int highestLevel) {
    pet.experience += exp;
    while (int(pet.level) < highestLevel && pet.experience >= expToLeave(pet.level))
        pet.experience -= expToLeave(pet.level++);
    pet.experience = std::min(pet.experience, expToLeave(pet.level));
}

}  // namespace

void Pet::fields(XmlFields& x) {
    x("Kind", petId)("Egg", eggId)("Quality", quality)("Level", level)("Exp", experience)("Stars", stars);
    x("Strength", strength)("Intelligence", intelligence)("Physique", physique);
    x("Carried", carried)("Follows", followSlot)("Dans", internalDans);
}

// Those behind it move up, and the roll goes with its pet.
void Companions::removePet(uint32_t index) {
    pets.erase(pets.begin() + (index - 1));
    if (offer.pet == index) offer = {};
    if (offer.pet > index) --offer.pet;
}

void Buddy::fields(XmlFields& x) {
    x("Kind", id)("Level", level)("Exp", experience)("Dismissed", dismissed);
}

Companions startingCompanions() {
    constexpr uint32_t kFox = 1, kCommonEgg = 1, kMonk = 1;
    constexpr int32_t kFoxFire = 611;
    Pet fox = newPet(kFox, kCommonEgg, 2, {400, 300, 300});
    fox.internalDans[0] = kFoxFire;
    return {{fox}, {{kMonk}}, {}};
}

void sendCompanions(Session& session) {
    uint8_t slot = 0;
    for (const Buddy& buddy : session.hero().companions.buddies)
        sendBuddy(session, buddy, buddy.dismissed ? slot : ++slot);
    for (const Pet& pet : session.hero().companions.pets)
        session.send(messageOf<NetPacketSynchPet>(pet));
    NetPacketSynchPet end;
    end.petId = -1;
    session.send(end);
}

// One who was dismissed comes back as he was.
void answerRecruit(Session& session, const NetPacket_Guid& request) {
    Hero& hero = session.hero();
    auto& buddies = hero.companions.buddies;
    const auto hired = size_t(std::ranges::count(buddies, false, &Buddy::dismissed));
    const auto* record = theAtt.table<BuddyAttribute>().find(request.guid);
    if (!record || hired >= HeroBuddies::kMostBuddies) return;
    const size_t place = placeOf(buddies, *record);
    if (place == buddies.size()) {
        if (!isWon(hero, *record)) return;
        buddies.push_back({.id = record->ID, .level = uint32_t(record->level), .dismissed = true});
    }
    if (!std::exchange(buddies[place].dismissed, false)) return;
    moveBuddy(hero, place, hired);
    sendBuddy(session, buddies[hired], hired + 1);
    sendWorn(session, unsigned(hired) + 1);
}

void answerDismiss(Session& session, const NetPacket_Guid& request) {
    auto& buddies = session.hero().companions.buddies;
    const auto* record = theAtt.table<BuddyAttribute>().find(request.guid);
    const size_t place = record ? placeOf(buddies, *record) : buddies.size();
    if (place == buddies.size() || std::exchange(buddies[place].dismissed, true)) return;
    moveBuddy(session.hero(), place, buddies.size() - 1);
    session.send(NetPacket_Int(messageId("FireBuddy"), int(place) + 1));
}

void answerHatch(Session& session, const NetPacket_Int& request) {
    const Place place{WalletClassify::Backpack, unsigned(request.value)};
    const Goods* goods = session.hero().wallets.at(place);
    auto effector = effectorOf<Item_Pet_Effector>(goods ? &goods->item() : nullptr);
    auto egg = effector ? effector->GetPetAtt() : nullptr;
    if (!egg || egg->actFiles.empty()) return;
    auto kind = theAtt.table<PetAttribute>().find(egg->actFiles[size_t(lrand48()) % egg->actFiles.size()]);
    if (!kind || !session.pay(Money_Copper, int(egg->spendValue))) return;

    Pet pet = newPet(kind->ID, egg->ID, goods->item().quality, goods->aptitudes);
    if (auto dan = drawDan(pet)) pet.internalDans[0] = int32_t(dan->ID);
    takeGoods(session, place);
    session.hero().companions.pets.push_back(pet);
    session.send(messageOf<NetPacket_AddPet>(pet));
    session.count(Feat_Pets);
}

// Also to withdraw him.
void answerCarry(Session& session, const NetPacket_Int& request) {
    Pet* chosen = petOf(session, request.value);
    if (!chosen) return;
    for (Pet& pet : session.hero().companions.pets)
        pet.carried = &pet == chosen && request.id == kCarryPet.id;
    session.send(request);
}

void answerFollow(Session& session, const NetPacket_IntInt& request) {
    Pet* chosen = petOf(session, request.value2);
    if (!chosen || unsigned(request.value) > 2) return;
    if (chosen->followSlot) return session.refuse(Topic::other, "该宠物已经是随从");
    for (Pet& pet : session.hero().companions.pets) {
        if (pet.followSlot == request.value + 1) pet.followSlot = 0;
    }
    chosen->followSlot = request.value + 1;
    session.send(request);
}

void answerFeedPet(Session& session, const NetPacket_GobbleUpArray& request) {
    const std::set<uint32_t, std::greater<>> eaten(request.eatenPets.begin(), request.eatenPets.end());
    if (!petOf(session, request.pet) || eaten.contains(request.pet)) return;
    if (eaten.size() != request.eatenPets.size()) return;
    uint32_t exp = 0;
    for (uint32_t index : eaten) {
        if (!petOf(session, index)) return;
        exp += expIn(*petOf(session, index));
    }
    auto eatGoods = [&](Wallets& wallets) {
        return std::ranges::all_of(request.bagSlots, [&](uint32_t slot) {
            auto food = wallets.goods.extract({WalletClassify::Backpack, slot});
            if (food) exp += expIn(food.mapped());
            return bool(food);
        });
    };
    if (!takeQuietly(session, eatGoods)) return;

    session.count(Active_FeedPet);
    grow(*petOf(session, request.pet), exp, session.hero().level);
    for (uint32_t index : eaten)
        session.hero().companions.removePet(index);
    session.send(request);
}

void answerRaiseStar(Session& session, const NetPacket_IntInt& request) {
    Pet *pet = petOf(session, request.value), *partner = petOf(session, request.value2);
    auto egg = pet ? theAtt.table<PetEggAttribute>().find(pet->eggId) : nullptr;
    if (!egg || !partner || pet == partner || pet->stars >= QXPetUnit::kMostStars) return;
    if (!canGoFor(*pet, *partner)) return;
    QXPetUnit raised = modelOf(*pet);
    raised.RaiseStar(modelOf(*partner), egg);
    pet->stars = raised.stars;
    pet->strength = raised.strength;
    pet->intelligence = raised.intelligence;
    pet->physique = raised.physique;
    session.hero().companions.removePet(uint32_t(request.value2));
    session.send(request);
}

void answerRollAptitudes(Session& session, const NetPacket_Int& request) {
    const Pet* pet = petOf(session, request.value);
    PetAptitudes roll{.pet = uint32_t(request.value)};
    if (!pet || !modelOf(*pet).resetAtt(roll.strength, roll.intelligence, roll.physique)) return;
    if (!payFor(session, kNewAptitudes)) return;
    session.hero().companions.offer = roll;
    offerAptitudes(session);
}

void offerAptitudes(Session& session) {
    const PetAptitudes& roll = session.hero().companions.offer;
    if (roll.pet == 0) return;
    session.send(NetPacket_IntIntInt(kOffer, int(roll.strength), int(roll.intelligence), int(roll.physique)));
}

void answerTakeAptitudes(Session& session, const NetPacket_PetSureReset& request) {
    NetPacket_PetResetAtt taken;
    static_cast<PetAptitudes&>(taken) = std::exchange(session.hero().companions.offer, {});
    Pet* pet = petOf(session, request.pet);
    if (!pet || taken.pet != request.pet) return;
    pet->strength = taken.strength;
    pet->intelligence = taken.intelligence;
    pet->physique = taken.physique;
    session.send(taken);
}

void answerOpenAcupoint(Session& session, const NetPacket_IntInt& request) {
    int32_t* slot = danSlot(session, request.value, request.value2);
    auto needs = rowOrLast(petTables().petAcupoints, request.value2);
    if (!slot || *slot != kLocked || !needs) return;
    auto take = [&](Wallets& wallets) { return wallets.take(needs->material, needs->count); };
    if (needs->material && !takeQuietly(session, take)) return;
    *slot = kNoDan;
    session.send(request);
}

void answerGatherDan(Session& session, const NetPacket_Int& request) {
    const Pet* pet = petOf(session, request.value);
    const ItemAttribute* dan = pet ? drawDan(*pet) : nullptr;
    if (!dan || !testRoomFor(session, {{dan->Guid, 1}}) || !payFor(session, kGathering)) return;
    giveGoods(session, dan);
    session.count(Active_GatherElixir);
    session.count(OpenMainBtn_Pet);
    session.send(NetPacket_Int(request.id, int(dan->ID)));
}

void answerInlayDan(Session& session, const NetPacket_IntIntInt& request) {
    int32_t* slot = danSlot(session, request.value, request.value2);
    auto take = [&](Wallets& wallets) { return wallets.take(unsigned(request.value3)); };
    if (!slot || *slot != kNoDan || !takeQuietly(session, take)) return;
    *slot = request.value3;
    session.send(request);
}

void answerPickDan(Session& session, const NetPacket_IntInt& request) {
    int32_t* slot = danSlot(session, request.value, request.value2);
    const ItemAttribute* dan = slot && request.value2 != 0 ? ItemRef(unsigned(*slot)).record : nullptr;
    if (!dan || !testRoomFor(session, {{dan->Guid, 1}})) return;
    *slot = kNoDan;
    session.send(request);
    giveGoods(session, dan, 1, Telling::later);
}

}  // namespace localserver
