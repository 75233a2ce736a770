// The row that lists what a level's gift holds.
#include "Classes/UI/Controller/game/rows/AwardItemsUnit.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlWithCount.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/hero_profile.h"

namespace Tarnhold {
namespace {

// A purse shows as the copper in it.
ItemIconCtlWithCount* makeCell(const char* look, const ItemAttribute& item, unsigned count,
                               engine::Node* descParent) {
    auto* cell = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtlWithCount>(look);
    if (!cell) return nullptr;
    ValueIconShow kind = ValueIcon_None;
    if (auto* adds = effectorOf<Item_AddValue_Effector>(&item)) {
        kind = AwardItemsUnit::transItemAddClassifyToIconClassify(adds->classify);
        count *= unsigned(adds->value.x);
    }
    if (ItemIconCtl* icon = cell->GetItemIconCtl()) {
        kind == ValueIcon_None ? icon->setItemAtt(&item) : icon->setValueItem(kind);
        icon->setDescLayerParent(descParent);
    }
    cell->SetCount(int(count));
    return cell;
}

}  // namespace

void AwardItemsUnit::initData(const LevelGiftAtt& gift, engine::Node* descParent) {
    if (auto* grid = find<CommonGrid>(kGridTag)) fill(*grid, "lev_gift_icon_ctl", gift, descParent);
}

void AwardItemsUnit::fill(CommonGrid& grid, const char* cellLook, const LevelGiftAtt& gift,
                          engine::Node* descParent) {
    grid.clear();
    auto* box = effectorOf<Item_Drop_Effector>(ItemRef(gift.item).record);
    if (!box) return;
    for (const ItemCountDroprate& entry : box->drop.items) {
        const ItemAttribute* item = ItemRef(entry.item).record;
        auto* cell = item ? makeCell(cellLook, *item, entry.count, descParent) : nullptr;
        const int index = grid.getUnitCount();
        if (cell) grid.addUnit(cell, index, index, false);
    }
    grid.placeUnits(false);
}

ValueIconShow AwardItemsUnit::transItemAddClassifyToIconClassify(int added) {
    constexpr int kLastCurrency = 7;
    if (added >= 0 && added <= kLastCurrency) return ValueIconShow(added);
    return added == SingleValue_Stamina ? ValueIcon_Stamina : ValueIcon_None;
}

}  // namespace Tarnhold
