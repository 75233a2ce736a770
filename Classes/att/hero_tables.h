// The tables by which the hero and his spirit grow, and what his visits cost.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

struct HeroLevelTable {
    int exp = 0;  // needed to leave the level

    bool FromCSV(Cells line) { return readCells(line, unread, exp); }
};

// What a level adds to the base stats of a profession.
struct AttFromLevel {
    int strength = 0;
    int intelligence = 0;
    int dexterity = 0;

    bool FromCSV(Cells line) { return readCells(line, strength, intelligence, dexterity); }
};

// The three bars of a profession at role creation.
struct ProfessionEvaluate {
    std::array<int, 3> ratings = {};  // out of 5

    bool FromCSV(Cells line) { return readCells(line, unread, ratings); }
};

// A level of the hero's original spirit.
struct CultureAttribute {
    int level = 0;
    int exp = 0;
    int statBonus = 0;

    bool FromCSV(Cells line) { return readCells(line, level, exp, statBonus); }
};

// What one training of the spirit costs.
struct CultureGod {
    int training = 0;
    int copper = 0;
    int gold = 0;

    bool FromCSV(Cells line) { return readCells(line, training, copper, gold); }
};

// A way to train the original spirit.
struct GodConsumeAtt {
    int gold = 0;
    int copper = 0;
    int pills = 0;
    int exp = 0;

    bool Serialize(const XString& item) { return readPieces(item, gold, copper, pills, exp); }
};

// Despite its name, the price of five more visits to famous persons.
struct ItemForgeMoneyAttribute {
    int purchase = 0;
    int gold = 0;

    bool FromCSV(Cells line) { return readCells(line, purchase, gold); }
};

struct FamousInfoAllGetAtt {
    int persons = 0;
    int gold = 0;

    bool Serialize(const XString& item) { return readPieces(item, persons, gold); }
};

struct HeroTables {
    std::vector<HeroLevelTable> heroLevels;             // level
    RowGroups<AttFromLevel> heroGrowth;                 // profession, then level
    std::vector<ProfessionEvaluate> professionRatings;  // profession
    std::vector<CultureAttribute> cultureLevels;        // level
    std::vector<CultureGod> culturePrices;              // trainings today
    std::vector<GodConsumeAtt> consume;                 // way of training
    std::vector<int> UnlockBagSlot;                     // a price; times the bag has grown
    std::vector<ItemForgeMoneyAttribute> visitPrices;   // visits bought today / 5
    std::vector<FamousInfoAllGetAtt> FamousInfoAllGet;
};

const HeroTables& heroTables();  // all empty until everything is loaded

}  // namespace Tarnhold
