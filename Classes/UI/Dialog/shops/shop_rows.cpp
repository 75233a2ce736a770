#include "Classes/UI/Dialog/shops/shop_rows.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "foundation/translate.h"

namespace Tarnhold {

ItemIconCtlForSell* addShopRow(CommonPageScroll& list) {
    auto* row = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtlForSell>("shop_item_icon");
    if (row) list.addUnit(row, list.getUnitCounts(), false, false);
    return row;
}

void setShopButton(ItemIconCtlForSell& row, CommonLayer& dialog, MenuSelector pressed, const char* caption) {
    row.setSaleButtonData(&dialog, pressed);
    mark(row.getSaleButton(), kCostly);
    if (CMenuTTFLabel* button = row.getSaleButton()) button->setString(translate(caption));
}

std::vector<unsigned> listedSlots(const QXWallet& wallet) {
    std::vector<unsigned> slots;
    for (unsigned slot = wallet.get_NumSlot(); slot-- > 0;) {
        if (wallet[slot]) slots.push_back(slot);
    }
    return slots;
}

}  // namespace Tarnhold
