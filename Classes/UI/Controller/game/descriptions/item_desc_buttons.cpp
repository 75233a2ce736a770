// Which buttons an item's description offers.
#include "Classes/UI/Controller/game/descriptions/item_desc_buttons.h"

#include "Classes/att/item_attribute.h"
#include "Classes/rules/item_effectors.h"

namespace Tarnhold {
namespace {

using enum ItemDescFuncClassify;

// Those whose condition holds, in order.
ItemDescButtons offer(std::initializer_list<std::pair<ItemDescFuncClassify, bool>> candidates) {
    ItemDescButtons buttons;
    for (const auto& [button, offered] : candidates) {
        // None is dropped even when it is offered, so mainButtonInBag can answer None for "no main
        // button" and the others still appear.
        if (offered && button != None) buttons.push_back(button);
    }
    return buttons;
}

// Nothing for an egg that holds no pet.
std::optional<ItemDescFuncClassify> mainButtonInBag(const ItemAttribute& item) {
    // Equipment is sorted out first, whatever its effector or `classify`.
    if (ItemAttribute::isEquipment(&item)) return Equip;
    // Without an effector only a skill book gets a main button. A book that has one runs on to the
    // default and gets Use.
    if (!item.effector) return item.classify == kSkillBook ? OpenSkill : None;
    switch (item.classify) {
        case ItemClassify_InternalDan:
            return None;
        case kFragment:
            return ComposeFragments;
        case kLetter:
            return UseAndClose;
        case ItemClassify_PetEgg: {
            auto* egg = effectorOf<Item_Pet_Effector>(&item);
            // This differs from None: None still lets Discard and GoTo be offered, while nullopt
            // goes up through buttonsInBag and no description opens.
            if (!egg) return std::nullopt;
            if (egg->eggClassify == Item_Pet_Effector::Hatches) return Hatch;
            return egg->eggClassify == Item_Pet_Effector::Food ? Use : None;
        }
        default:
            return Use;
    }
}

std::optional<ItemDescButtons> buttonsInBag(const ItemAttribute& item, InventoryScreenMode screen) {
    // Beside the shop, selling is all that the bag offers. In the remaining modes the list is
    // empty, and the description opens without buttons.
    if (screen == InventoryScreenMode::ShopAndBag) return offer({{Sell, !item.disableSale}});
    if (screen != InventoryScreenMode::EquipmentAndBag) return ItemDescButtons();
    const auto first = mainButtonInBag(item);
    if (!first) return std::nullopt;
    // A letter with an effector that may be discarded and names no npc gives UseAndClose, Discard.
    return offer({{*first, true}, {Discard, !item.disableAbandon}, {GoTo, bool(item.npc)}});
}

bool actsOnGoods(ItemIconClassify place) {
    return place == ItemIcon_Bag || place == ItemIcon_Worn || place == ItemIcon_GemInBag ||
           place == ItemIcon_MagicInBag || place == ItemIcon_MagicWorn;
}

}  // namespace

std::optional<ItemDescButtons> itemDescButtons(ItemIconClassify place, const ItemAttribute& item,
                                               bool hasGoods, InventoryScreenMode screen) {
    // At these places a record alone opens nothing. An inlaid gem or an award is not among them
    // and needs no instance.
    if (actsOnGoods(place) && !hasGoods) return std::nullopt;
    const bool usable = ItemAttribute::isUsableItem(&item), droppable = !item.disableAbandon;
    const bool gem = item.gemClassify != 0;
    const bool magic = item.isMagic();
    switch (place) {
        case ItemIcon_Bag:
            return buttonsInBag(item, screen);
        case ItemIcon_Worn:
            // In other modes a worn piece is still described, but without a button.
            return offer({{TakeOff, screen == InventoryScreenMode::EquipmentAndBag}});
        case ItemIcon_GemInBag:
            // The order here is the order of the buttons. Something usable and droppable that is
            // no gem keeps only Use and Discard.
            return offer(
                {{Inlay, gem}, {Compose, gem}, {Use, usable}, {Discard, droppable}, {ComposeAll, gem}});
        case ItemIcon_InlaidGem:
            return ItemDescButtons{DismountGem, ComposeInlaid};
        case ItemIcon_MagicInBag:
            return offer({{EquipMagic, magic}, {Use, usable}, {Discard, droppable}});
        case ItemIcon_MagicWorn:
            return ItemDescButtons{StarUpMagic, AdvanceMagic, TakeOffMagic};
        case ItemIcon_Award:
            return ItemDescButtons{Receive};
        default:
            return ItemDescButtons();
    }
}

}  // namespace Tarnhold
