// What the pet dialogs share: the figures that they work out, and how they show them.
#pragma once

#include <array>
#include <optional>

#include "engine/node.h"
#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

struct _GUID;

namespace Tarnhold {

class ItemSetAttribute;
class HeroParts;
class QXPetUnit;

using PetPtr = stl::shared_ptr<QXPetUnit>;
using HeroPtr = stl::shared_ptr<HeroParts>;

// ---- Aptitudes, in the rows of all tables: the total, then strength, intelligence and physique. They are
// shown in whole hundreds, and the total is the sum of what stands below it.

struct AptitudeRange {
    unsigned low = 0, high = 0;
};
template <class Value>
using AptitudeRows = std::array<Value, 4>;

AptitudeRows<unsigned> aptitudesOf(unsigned strength, unsigned intelligence, unsigned physique);
AptitudeRows<unsigned> aptitudesOf(const QXPetUnit& pet);
// What its egg and its star allow. Nothing for an unknown egg.
std::optional<AptitudeRows<AptitudeRange>> aptitudeRangesOf(const QXPetUnit& pet);
XString rangeText(const AptitudeRange& range);  // "(4-10)"

// ---- What a pet is worth to its hero

int petSharePercent(const QXPetUnit& pet);  // what he gets of its strength, intelligence and physique
unsigned petShare(const QXPetUnit& pet, unsigned figure);
unsigned petCombatValue(const PetPtr& pet);
float petExpPercent(const QXPetUnit& pet);  // of what its level takes
XString percentText(float percent);         // "12.50%"

// ---- Parts of the dialogs, by tag; those that a layout leaves out are skipped

void showInQuality(const engine::Node& dialog, int tag, const QXPetUnit& pet, const XString& text);
void showPetName(const engine::Node& dialog, int tag, const QXPetUnit& pet);
void showPetQuality(const engine::Node& dialog, int tag, const QXPetUnit& pet);
void showPetStars(const engine::Node& dialog, int tag, unsigned stars);              // hidden without one
void showPetMaterial(const engine::Node& dialog, const _GUID& material, int count);  // needed, and there
// The effect's place in "ImgPath".
void playPetEffect(engine::Node* target, unsigned effect = 18);

const ItemSetAttribute* elixirsOf(const PetPtr& pet);  // that it can gather; null without any

// The best first; with `carriedFirst` the one that he takes into fights comes before them.
std::vector<PetPtr> sortedPets(std::vector<PetPtr> pets, bool carriedFirst);

}  // namespace Tarnhold
