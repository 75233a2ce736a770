// Which pair of dialogs shows the inventory. It decides what can be done with an item there.
#pragma once

namespace Tarnhold {

enum class InventoryScreenMode {
    EquipmentAndBag = 0,
    ShopAndBag = 1,
    TreasureShopAndBag = 2,
    EquipmentAndAttributes = 3,
    OtherPlayer = 4,
};

}  // namespace Tarnhold
