// Which buttons an item's description offers, by the place where its icon was tapped.
#pragma once

#include <optional>
#include <vector>

#include "Classes/common/inventory_screen.h"

namespace Tarnhold {

class ItemAttribute;

constexpr int kSkillBook = 12, kFragment = 13, kLetter = 14;  // an item's `classify`

// Layouts give it as `icon_type`. The numbers without a name offer no button.
enum ItemIconClassify : int {
    ItemIcon_Plain = 0,  // only from code
    ItemIcon_Bag = 1,
    ItemIcon_Worn = 2,
    ItemIcon_Display = 4,
    ItemIcon_GemInBag = 5,
    ItemIcon_InlaidGem = 6,
    ItemIcon_MagicInBag = 7,
    ItemIcon_MagicWorn = 8,
    ItemIcon_Award = 12,
    ItemIcon_Material = 14,  // with this and the next, as in the bag, the ways to obtain it are listed
    ItemIcon_Last = 15,
};

enum class ItemDescFuncClassify {
    None = 0,
    Use = 1,
    Sell = 2,
    Equip = 3,
    TakeOff = 4,
    Discard = 5,
    Inlay = 6,
    Compose = 7,
    DismountGem = 8,
    EquipMagic = 9,
    TakeOffMagic = 10,
    AdvanceMagic = 11,
    StarUpMagic = 12,
    Hatch = 13,
    Devour = 14,
    CancelDevour = 15,
    Receive = 16,
    OpenSkill = 17,
    ComposeInlaid = 18,
    ComposeAll = 19,
    ComposeFragments = 20,
    UseAndClose = 21,
    GoTo = 22,
};
using ItemDescButtons = std::vector<ItemDescFuncClassify>;

// Nothing when no description opens at all. `hasGoods`: the icon holds an instance, not only the record.
std::optional<ItemDescButtons> itemDescButtons(ItemIconClassify place, const ItemAttribute& item,
                                               bool hasGoods, InventoryScreenMode screen);

}  // namespace Tarnhold
