// to come: the description pop-ups. Without their layouts no icon gets as far as this.
#include "Classes/UI/Controller/ItemDescCtl.h"
#include "Classes/UI/Controller/PetDescCtl.h"

namespace Tarnhold {

void ItemDescCtl::setItem(const ItemAttribute*, const stl::shared_ptr<QXGoods>&, engine::Node*,
                          const ItemDescButtons&) {}

void PetDescCtl::setItem(const PetAttribute*, const stl::shared_ptr<QXPetUnit>&, engine::Node*,
                         const std::vector<PetDescFuncClassify>&) {}

}  // namespace Tarnhold
