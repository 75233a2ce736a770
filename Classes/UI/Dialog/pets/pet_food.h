// What a pet can be fed with: the hero's other pets, and the eggs and elixirs in his bag.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Dialog/pets/pet_common.h"

namespace Tarnhold {

class HeroParts;
class ItemAttribute;

struct PetGobbleUpUnit {
    enum Kind { Pet, Egg, Elixir };  // in the order of the list

    Kind kind = Pet;
    PetPtr pet = nullptr;                 // or
    const ItemAttribute* item = nullptr;  // in
    unsigned slot = 0;                    // of the bag
    int count = 1;                        // there: all of them are eaten
    unsigned grade = 0;

    bool operator==(const PetGobbleUpUnit&) const = default;
};

// The cheapest first. Those who go into battle with him stay.
std::vector<PetGobbleUpUnit> petFoodOf(const HeroParts& hero, const PetPtr& eater);

// The numbers by which the hero and the server know it.
struct PetMeal {
    std::vector<unsigned> pets, bagSlots;

    // Nothing when it is gone, or when something else lies in its place by now.
    void add(const HeroParts& hero, const PetGobbleUpUnit& food);
};

// A cell of the list, the common control "pet_gobble_up_unit".
class PetGobbleUpCtl : public Clickable<CommonNode> {
public:
    void setBindUnit(const PetGobbleUpUnit* food);  // null empties it
    const PetGobbleUpUnit* getBindUnit() const { return food_; }
    void setLocked(bool chosen);

private:
    const PetGobbleUpUnit* food_ = nullptr;  // the page holds it
};

}  // namespace Tarnhold
