#include "Classes/UI/Dialog/activities/item_set_list_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/game/rows/prize_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_drop.h"
#include "Classes/att/item_set_attribute.h"

namespace Tarnhold {

bool CItemSetlistLayer::initAfterCreate() {
    constexpr int kScrollTag = 1001, kCellsTag = 1002;
    findOrMake(scroll_, kScrollTag);
    findOrMake(cells_, kCellsTag);
    return true;
}

void CItemSetlistLayer::setDatas(const _GUID& itemSet) {
    if (const auto* set = theAtt.table<ItemSetAttribute>().find(itemSet)) showItems(set->Name, set->items);
}

void CItemSetlistLayer::setDatas(const ItemDropSumListAttribute* list) {
    if (!list) return;
    std::vector<std::pair<_GUID, int>> items;
    list->drop.DropItem(items);
    showItems(list->Name, items);
}

// They stand in the middle of their window, and slide when they are larger.
void CItemSetlistLayer::showItems(const XString& title, const auto& items) {
    constexpr int kTitleTag = 1000;
    setPartText(this, kTitleTag, title);
    cells_->clear();
    for (const auto& item : items) {
        auto* cell =
            UIXMLMgr::createNodeFromCommonCtlName<ShootSunSingleItemCtl>("common_shootday_single_item_unit");
        if (!cell) continue;
        cell->SetUnit(item, this);
        cells_->addUnit(cell, cells_->getUnitCount(), cells_->getUnitCount(), false);
    }
    cells_->placeUnits(true);
    const engine::Size view = scroll_->getViewSize(), size = cells_->getContentSize();
    const float width = std::max(view.width, size.width);
    if (size.width > view.width || size.height > view.height) scroll_->setContentSize({width, size.height});
    cells_->setPosition({(width - size.width) / 2, cells_->getPosition().y});
}

}  // namespace Tarnhold
