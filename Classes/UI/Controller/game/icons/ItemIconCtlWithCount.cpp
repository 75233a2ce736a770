// An item icon with its amount written below it.
#include "Classes/UI/Controller/game/icons/ItemIconCtlWithCount.h"

#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"

namespace Tarnhold {

ItemIconCtl* ItemIconCtlWithCount::GetItemIconCtl() const {
    return find<ItemIconCtl>(kIconTag);
}

void ItemIconCtlWithCount::SetCount(int count) {
    setPartText(this, kCountTag, "x" + MoneyConvert(count));
}

}  // namespace Tarnhold
