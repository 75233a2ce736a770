// The tables of the farm and the lotus throne.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

struct PlantAttribute {
    int kind = 0;  // a FarmPlantClassify
    int quality = 0;
    int product = 0;
    int gold = 0;

    bool FromCSV(Cells line) { return readCells(line, kind, quality, product, gold); }
};

struct FarmfieldOpenAttribute {
    int heroLevel = 0;
    int copper = 0;

    bool Serialize(const XString& item) { return readPieces(item, heroLevel, copper); }
};

// What it takes to raise a field from a level.
struct FarmfieldUpLevelAttribute {
    int heroLevel = 0;
    int currency = 0;  // a MoneyClassify
    int price = 0;

    bool FromCSV(Cells line) { return readCells(line, unread, heroLevel, currency, price); }
};

// What it takes to raise the lotus throne from a level.
struct PrayUpLevelAtt {
    int heroLevel = 0;
    int cost = 0;

    bool Serialize(const XString& item) { return readPieces(item, heroLevel, cost); }
};

struct HomeTables {
    std::vector<PlantAttribute> farmPlants;
    std::vector<FarmfieldOpenAttribute> FarmfieldOpen;  // field
    std::vector<FarmfieldUpLevelAttribute> farmLevels;  // the field's level
    std::vector<int> HomeFarm_ChickenCD;
    std::vector<int> HomeFarm_ChickenGold;
    std::vector<PrayUpLevelAtt> throneLevels;  // level
    std::vector<int> PrayExpPerMin;            // throne level - 1
};

const HomeTables& homeTables();  // all empty until everything is loaded

}  // namespace Tarnhold
