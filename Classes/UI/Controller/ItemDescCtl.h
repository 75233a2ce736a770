// The pop-up that describes an item beside the icon that was tapped.
#pragma once

#include "Classes/UI/Controller/AnchoredPopup.h"
#include "Classes/UI/Controller/item_desc_buttons.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXGoods;

class ItemDescCtl : public AnchoredPopup {
public:
    static constexpr const char* kLayout = "ui/config/ui_config_itemdesc.xml";

    // Shows it. The goods may be empty.
    void setItem(const ItemAttribute* item, const stl::shared_ptr<QXGoods>& goods, engine::Node* anchor,
                 const ItemDescButtons& buttons);
};

}  // namespace Tarnhold
