// One of a hero's pets.
#include "Classes/unit/qx_petunit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/pet_tables.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

const PetAttribute& recordOrUnknown(unsigned id) {
    if (auto record = theAtt.table<PetAttribute>().find(id)) return *record;
    static PetAttribute unknown;
    unknown.Name = translate("未知伙伴");
    return unknown;
}

// In whole hundreds, since only those count.
unsigned rollAptitude(const PetEggAttribute::AptitudeRange& range, const PetUpStarTable::Range& scale) {
    const float low = float(range.min) * float(scale.lowPercent) / 100;
    const float high = float(range.max) * float(scale.highPercent) / 100;
    if (high <= low) return 0;
    const int64_t span = int64_t(high) - int64_t(low);
    const int64_t roll = int64_t(low) + (span > 0 ? lrand48() % span : 0);
    return unsigned((roll + 99) / 100 * 100);
}

}  // namespace

void QXPetUnit::take(const stl::shared_ptr<HeroParts>& hero, const PetNetDefine& values) {
    owner = hero;
    experience = values.experience;
    level = values.level;
    quality = values.quality;
    stars = values.stars;
    strength = values.strength;
    intelligence = values.intelligence;
    physique = values.physique;
    aptitudeTotal = strength + intelligence + physique;
    carried = values.carried == 1;
    followSlot = values.followSlot;
    eggId = values.eggId;
    internalDans = values.internalDans;
}

bool QXPetUnit::Initialize(const stl::shared_ptr<HeroParts>& hero, const NetPacket_AddPet& message) {
    take(hero, message);
    record = &recordOrUnknown(unsigned(message.petId));
    stars = 0;
    return true;
}

bool QXPetUnit::Initialize(const stl::shared_ptr<HeroParts>& hero, const NetPacketSynchPet& message) {
    take(hero, message);
    record = &recordOrUnknown(unsigned(message.petId));
    return true;
}

bool QXPetUnit::Initialize(const stl::shared_ptr<HeroParts>& hero, const PetAttribute* kind) {
    take(hero, {.level = 1, .eggId = kind ? kind->ID : 0, .internalDans = internalDans});
    record = kind;
    return true;
}

bool QXPetUnit::Initialize(const stl::shared_ptr<HeroParts>& hero, stl::shared_ptr<QXGoods> egg) {
    owner = hero;
    if (!egg || egg->record->classify != ItemClassify_PetEgg) return false;
    auto effector = effectorOf<Item_Pet_Effector>(egg->record);
    const PetEggAttribute* eggKind = effector ? effector->GetPetAtt() : nullptr;
    if (!eggKind) return false;
    take(hero, {.level = 1,
                .quality = unsigned(egg->record->quality),
                .strength = egg->petStrength,
                .intelligence = egg->petIntelligence,
                .physique = egg->petPhysique,
                .eggId = eggKind->ID,
                .internalDans = internalDans});

    const auto& kinds = eggKind->actFiles;
    if (kinds.empty()) return false;
    record = theAtt.table<PetAttribute>().find(kinds[size_t(lrand48()) % kinds.size()]);
    if (!record) return false;

    auto dans = theAtt.table<ItemSetAttribute>().find(record->randomItems);
    if (!dans) return true;
    auto drawn = dans->GetRandomItem();
    if (!drawn) return false;
    if (auto dan = ItemRef(drawn->item).record) InlayInternalDan(0, dan->ID);
    return true;
}

const _GUID& QXPetUnit::GetPetIdentify() const {
    static const _GUID none;
    return record ? record->Guid : none;
}

void QXPetUnit::AddExp(unsigned amount) {
    const auto hero = owner.lock();
    const unsigned highestLevel = hero ? unsigned(hero->get_Level()) : 0;
    experience += std::min(amount, UINT32_MAX - experience);
    while (auto row = rowOrLast(petTables().petLevels, level)) {
        const unsigned needed = unsigned(row->exp);
        if (experience < needed) return;
        if (level >= highestLevel) {
            experience = needed;
            return;
        }
        ++level;
        experience -= needed;
    }
}

bool QXPetUnit::resetAtt(unsigned& newStrength, unsigned& newIntelligence, unsigned& newPhysique) const {
    auto scales = rowOrLast(petTables().petStars, quality);
    auto egg = theAtt.table<PetEggAttribute>().find(eggId);
    if (!scales || !egg) return false;
    const auto& scale = scales->stars[std::min(stars, kMostStars)];
    newStrength = rollAptitude(egg->strength, scale);
    newIntelligence = rollAptitude(egg->intelligence, scale);
    newPhysique = rollAptitude(egg->physique, scale);
    return true;
}

void QXPetUnit::RaiseStar(const QXPetUnit& partner, const PetEggAttribute* egg) {
    ++stars;
    auto scales = rowOrLast(petTables().petStars, quality);
    const float scale = scales ? float(scales->stars[std::min(stars, kMostStars)].lowPercent) / 100 : 1;
    auto least = [&](auto PetEggAttribute::* range) {
        return egg ? uint32_t(int64_t(float((egg->*range).min) * scale)) : 0;
    };
    strength = std::max({strength, partner.strength, least(&PetEggAttribute::strength)});
    intelligence = std::max({intelligence, partner.intelligence, least(&PetEggAttribute::intelligence)});
    physique = std::max({physique, partner.physique, least(&PetEggAttribute::physique)});
}

void QXPetUnit::InlayInternalDan(unsigned slot, unsigned itemId) {
    if (slot < kDanSlots) internalDans[slot] = int32_t(itemId);
}

int QXPetUnit::GetAcupointCount() const {
    return int(kDanSlots - std::ranges::count(internalDans, kLocked));
}

int QXPetUnit::GetInternalDanCount() const {
    return int(std::ranges::count_if(internalDans, [](int32_t dan) { return dan > kNoDan; }));
}

const Item_InternalDan_Effector* QXPetUnit::GetInternalDan(unsigned slot) const {
    if (!HasInternalDan(slot)) return nullptr;
    return effectorOf<Item_InternalDan_Effector>(ItemRef(unsigned(internalDans[slot])).record);
}

bool QXPetUnit::GetInternalDanBuffAtt(unsigned slot, DanBuff& out) const {
    if (!HasInternalDan(slot)) return false;
    auto dan = GetInternalDan(slot);
    out = dan ? DanBuff{dan->GetBuffAtt(), unsigned(dan->odds)} : DanBuff();
    return true;
}

}  // namespace Tarnhold
