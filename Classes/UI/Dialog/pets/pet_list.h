// The icons of pets in a list, of which one is chosen.
#pragma once

#include <functional>

#include "Classes/UI/Dialog/pets/pet_common.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonPageScroll;
class PetIconCtl;

class PetList {
public:
    // Fills the list with empty icons. Without one, nothing is ever shown or chosen.
    void build(CommonPageScroll* list, int places, const std::function<void(int position)>& onTap);
    void show(const std::vector<PetPtr>& pets);

    PetPtr at(int position) const;
    int positionOf(const PetPtr& pet) const;  // -1 when it is not listed
    PetPtr choose(int position);              // empty for the place of no pet: then the former choice stays

private:
    PetIconCtl* iconAt(int position) const;

    CommonPageScroll* list_ = nullptr;
    Tovic::Subscriptions taps_;
};

}  // namespace Tarnhold
