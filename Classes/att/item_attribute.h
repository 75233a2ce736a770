// A kind of item, and the ways of obtaining one.
#pragma once

#include "Classes/att/ItemEffector.h"
#include "Classes/att/attributes.h"
#include "Classes/att/battle_data.h"
#include "Classes/att/item_classify.h"
#include "Classes/att/wallet_classify.h"

namespace Tarnhold {

class ObtainWayAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/ObtainWayAttribute.xml", 0x02445A3A53E2EB7F};

    XString description;
    XString icon;
    int32_t classify = 0;
    std::vector<uint32_t> stageLevels;  // ids of BattleStageDLevelAttribute

    void fields(XmlFields& x) override;
};

struct ObtainWayUnit {
    _GUID way;  // an ObtainWayAttribute

    void fields(XmlFields& x) { x("ObtainWayGuid", way); }
};

// The members of an item that a copy takes over as they are.
struct ItemProperties {
    uint32_t level = 1;
    uint32_t requiredLevel = 1;
    int32_t professions = 31;  // bit n allows profession n
    int32_t slot = 0;          // where it is worn; 0 for what is no equipment, above 6 for magic equipment
    int32_t classify = 0, quality = 0, gemClassify = 0;
    WalletClassify wallet = WalletClassify::Backpack;
    uint32_t validSeconds = 0;
    int64_t expireSeconds = 0;
    XString description;
    XString icon;
    uint32_t sellPrice = 0, buyPrice = 0;
    bool stacks = false, usedUp = false, deleteOnZeroStack = true;
    bool disableSale = false, disableAbandon = false;
    uint32_t maxStack = 1;  // or durability; at least 1
    uint32_t unique = 0;
    uint8_t gemSockets = 0, forgeLevel = 0;
    XString actFile;
    _GUID forge;
    BattleData stats;
};

class ItemAttribute : public Attributes, public ItemProperties {
public:
    static constexpr TableFile Table = {"db/ItemAttribute.xml", 0xC0E06CF250C8405D};

    REF<ItemEffector> effector;  // what using it does; a copy gets a clone

    // A copy leaves these out.
    XString secondDescription;
    _GUID npc;  // the town NPC that the item leads to
    std::vector<_GUID> populaces;
    std::vector<ObtainWayUnit> obtainWays;
    std::vector<_GUID> obtainByFamous;

    ItemAttribute() = default;
    ItemAttribute(const ItemAttribute& other);
    ItemAttribute& operator=(const ItemAttribute& other);

    static bool isEquipment(const ItemAttribute* item) { return item && item->slot != 0; }
    bool isMagic() const { return slot >= EquipSlot_FirstMagic && slot <= EquipSlot_Last; }
    static bool isUsableItem(const ItemAttribute* item) { return item && item->effector; }

    BattleData::Stat getValueByIndex(unsigned index) const { return stats.getValueByIndex(index); }
    int getValidValueIndex() const;  // of the first stat that the item has; 0 without any
    int stackLimit() const;          // how many of it one slot holds

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
