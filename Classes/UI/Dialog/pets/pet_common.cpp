#include "Classes/UI/Dialog/pets/pet_common.h"

#include <algorithm>
#include <tuple>

#include "Classes/UI/Controller/game/icons/quality_colours.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/pet_quality.h"
#include "Classes/att/pet_tables.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_petunit.h"

namespace Tarnhold {

// ---- Aptitudes

AptitudeRows<unsigned> aptitudesOf(unsigned strength, unsigned intelligence, unsigned physique) {
    const unsigned s = strength / 100, i = intelligence / 100, p = physique / 100;
    return {s + i + p, s, i, p};
}

AptitudeRows<unsigned> aptitudesOf(const QXPetUnit& pet) {
    return aptitudesOf(pet.strength, pet.intelligence, pet.physique);
}

std::optional<AptitudeRows<AptitudeRange>> aptitudeRangesOf(const QXPetUnit& pet) {
    const auto* egg = theAtt.table<PetEggAttribute>().find(pet.eggId);
    if (!egg) return {};
    const auto* scales = rowOrLast(petTables().petStars, pet.quality);
    const PetUpStarTable::Range scale =
        scales ? scales->stars[std::min(pet.stars, QXPetUnit::kMostStars)] : PetUpStarTable::Range();
    auto part = [](uint32_t aptitude, int percent) {
        return unsigned(int64_t(float(aptitude) * (float(percent) / 100))) / 100;
    };
    AptitudeRows<AptitudeRange> rows;
    size_t row = 0;
    for (const auto& range : {egg->strength, egg->intelligence, egg->physique}) {
        rows[++row] = {part(range.min, scale.lowPercent), part(range.max, scale.highPercent)};
        rows[0].low += rows[row].low;
        rows[0].high += rows[row].high;
    }
    return rows;
}

XString rangeText(const AptitudeRange& range) {
    return "(" + numberText(range.low) + "-" + numberText(range.high) + ")";
}

// ---- What a pet is worth

int petSharePercent(const QXPetUnit& pet) {
    const int* percent = rowOrLast(petTables().PetChangePercent, pet.quality);
    return percent ? *percent : 0;
}

unsigned petShare(const QXPetUnit& pet, unsigned figure) {
    return unsigned(int64_t(figure) * petSharePercent(pet) / 100);
}

unsigned petCombatValue(const PetPtr& pet) {
    const auto hero = pet ? pet->owner.lock() : nullptr;  // his followers count, too
    if (!hero) return 0;
    return hero->pets->CombatValue_PetValue(pet, petShare(*pet, pet->get_Strenth()),
                                            petShare(*pet, pet->get_Muscle()),
                                            petShare(*pet, pet->get_Intelligence()));
}

float petExpPercent(const QXPetUnit& pet) {
    const auto* row = rowOrLast(petTables().petLevels, pet.level);
    return row && row->exp > 0 ? float(pet.experience) / float(row->exp) * 100 : 0;
}

XString percentText(float percent) {
    XString text;
    text.Format("%.2f%%", double(percent));
    return text;
}

// ---- Parts

void showInQuality(const engine::Node& dialog, int tag, const QXPetUnit& pet, const XString& text) {
    showPartText(&dialog, tag, text);
    tintPart(&dialog, tag, qualityColour(int(pet.quality)));
}

void showPetName(const engine::Node& dialog, int tag, const QXPetUnit& pet) {
    showInQuality(dialog, tag, pet, pet.record ? pet.record->Name : XString());
}

void showPetQuality(const engine::Node& dialog, int tag, const QXPetUnit& pet) {
    showInQuality(dialog, tag, pet, translateFormat("品质:%s", petQualityName(int(pet.quality))));
}

void showPetStars(const engine::Node& dialog, int tag, unsigned stars) {
    if (stars > 0) showPartPicture(&dialog, tag, formatPath(PathFormat::QualityBadge, int(stars - 1)));
    showPart(&dialog, tag, stars > 0);
}

void showPetMaterial(const engine::Node& dialog, const _GUID& material, int count) {
    enum Tag { kIconTag = 3001, kNameTag, kCountTag };
    const auto hero = leadHero();
    const ItemAttribute* item = theAtt.table<ItemAttribute>().find(material);
    if (!hero || !item) return;
    showPartPicture(&dialog, kIconTag, item->icon);
    setPartText(&dialog, kNameTag, item->Name);
    setPartText(&dialog, kCountTag,
                numberText(hero->unit().Wallet_NumOfItem(material)) + "/" + numberText(count));
}

void playPetEffect(engine::Node* target, unsigned effect) {
    if (!target) return;
    const engine::Size size = target->getContentSize();
    ShapeFunction::AddDelayRemoveShape(target, uiXml().ImgPath[effect], {size.width / 2, size.height / 2},
                                       1000, 1, false);
}

const ItemSetAttribute* elixirsOf(const PetPtr& pet) {
    return pet ? theAtt.table<ItemSetAttribute>().find(pet->GetPetIdentify()) : nullptr;
}

std::vector<PetPtr> sortedPets(std::vector<PetPtr> pets, bool carriedFirst) {
    std::ranges::stable_sort(pets, std::greater(), [carriedFirst](const PetPtr& pet) {
        return std::tuple(carriedFirst && pet->carried, pet->quality,
                          pet->strength + pet->intelligence + pet->physique);
    });
    return pets;
}

}  // namespace Tarnhold
