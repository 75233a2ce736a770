// The tables that price better equipment: forging, advancing, magic equipment and gems.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

struct ItemForgeAttribute {
    int slot = 0;
    int forgeLevel = 0;
    int statBonus = 0;
    int copper = 0;
    int itemLevel = 0;
    int successPercent = 0;

    bool FromCSV(Cells line) {
        return readCells(line, unread, slot, forgeLevel, statBonus, copper, itemLevel, successPercent);
    }
};

// Forging paid with gold ingots.
struct ItemForgeGoldAttribute {
    int gold = 0;
    int successPercent = 0;

    bool FromCSV(Cells line) { return readCells(line, successPercent, gold); }
};

struct ItemLevelExpAttribute {
    int itemLevel = 0;
    int exp = 0;

    bool FromCSV(Cells line) { return readCells(line, itemLevel, exp); }
};

// What one composition of gems costs.
struct BaoShiComposeUse {
    int gemLevel = 0;
    int copper = 0;
    int gold = 0;

    bool FromCSV(Cells line) { return readCells(line, gemLevel, copper, gold); }
};

// What it takes to turn a piece of equipment into its successor.
struct ItemAdvanced {
    int slot = 0;
    int itemLevel = 0;  // of the successor
    int forgeLevelNeeded = 0;
    int needsMaterial = 0;
    _GUID material;
    int materialCount = 0;
    int copper = 0;
    int gold = 0;

    bool FromCSV(Cells line) {
        return readCells(line, unread, slot, itemLevel, forgeLevelNeeded, needsMaterial, material,
                         materialCount, copper, gold);
    }
};

// Only the server gives these numbers a meaning.
struct AdvancedValue {
    std::array<int, 10> values = {};

    bool FromCSV(Cells line) { return readCells(line, values); }
};

// One step of a piece of magic equipment. Six steps, of no star to five stars, make a stage.
struct MagicEquipForgeAttribute {
    uint8_t slot = 0;
    int stageGold = 0;
    int starGold = 0;
    int stageCrystals = 0;
    int statBonus = 0;

    bool FromCSV(Cells line) {
        int number = 0;
        bool whole = readCells(line, number, unread, stageGold, starGold, stageCrystals, statBonus);
        slot = uint8_t(number);
        return whole;
    }
};

struct ForgeTables {
    std::vector<ItemForgeAttribute> forgeRows;
    RowGroups<ItemForgeAttribute> forgeRowsOfSlot;
    std::vector<ItemForgeGoldAttribute> forgeGoldPrices;  // forge level
    std::vector<ItemLevelExpAttribute> itemLevelExp;
    std::vector<ItemAdvanced> advanceRows;
    std::vector<AdvancedValue> advanceValues;
    RowGroups<MagicEquipForgeAttribute> magicEquipSteps;  // slot, then step
    std::vector<BaoShiComposeUse> gemCompositions;        // gem level
};

const ForgeTables& forgeTables();  // all empty until everything is loaded

}  // namespace Tarnhold
