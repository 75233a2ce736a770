#include "Classes/UI/Dialog/pets/pet_list.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/PetIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/unit/hero/hero_pets.h"

namespace Tarnhold {

void PetList::build(CommonPageScroll* list, int places, const std::function<void(int)>& onTap) {
    list_ = list;
    if (!list) return;
    for (int position = 0; position < places; ++position) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<PetIconCtl>("common_pet_icon");
        if (!icon) return;
        list->addUnit(icon, position, true, false);
        taps_.listen(icon->clickEvent, [onTap](int tapped, uint32_t) { onTap(tapped); });
    }
    list->placePages(true, true, 0);
}

PetIconCtl* PetList::iconAt(int position) const {
    return list_ ? dynamic_cast<PetIconCtl*>(list_->getUnit(position)) : nullptr;
}

void PetList::show(const std::vector<PetPtr>& pets) {
    const size_t shown = std::min<size_t>(pets.size(), HeroPets::kMostPets);
    for (size_t position = 0; PetIconCtl* icon = iconAt(int(position)); ++position) {
        icon->setBindUnit(position < shown ? pets[position] : nullptr);
        icon->setChoose(false);
    }
}

PetPtr PetList::at(int position) const {
    const PetIconCtl* icon = iconAt(position);
    return icon ? icon->getBindUnit() : nullptr;
}

int PetList::positionOf(const PetPtr& pet) const {
    for (int position = 0; const PetPtr listed = pet ? at(position) : nullptr; ++position) {
        if (listed == pet) return position;
    }
    return -1;
}

PetPtr PetList::choose(int position) {
    const PetPtr pet = at(position);
    if (!pet) return pet;
    for (int i = 0; PetIconCtl* icon = iconAt(i); ++i)
        icon->setChoose(i == position);
    list_->setChoosedPageIndex(position / std::max(list_->getUnitsPerPage(), 1), true, true);
    return pet;
}

}  // namespace Tarnhold
