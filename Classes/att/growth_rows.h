// Rows of the tables by which hero, pets, spirit, farm and guild grow.
#pragma once

#include "Classes/att/cells.h"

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

struct PetLevelTable {
    int exp = 0;  // needed to leave the level

    bool FromCSV(Cells line) { return readCells(line, unread, exp); }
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

struct PlantAttribute {
    int kind = 0;  // a FarmPlantClassify
    int quality = 0;
    int product = 0;
    int gold = 0;

    bool FromCSV(Cells line) { return readCells(line, kind, quality, product, gold); }
};

// What it takes to raise a field from a level.
struct FarmfieldUpLevelAttribute {
    int heroLevel = 0;
    int currency = 0;  // a MoneyClassify
    int price = 0;

    bool FromCSV(Cells line) { return readCells(line, unread, heroLevel, currency, price); }
};

struct GuildLevelAtt {
    int exp = 0;  // needed to leave the level
    int maxMembers = 0;
    int dailyStamina = 0;
    int dailyGold = 0;
    int worshipExpPercent = 0;

    bool FromCSV(Cells line) {
        return readCells(line, unread, exp, maxMembers, dailyStamina, dailyGold, worshipExpPercent);
    }
};

// How far a guild of some level can raise a skill.
struct GuildSkillAtt {
    int skill = 0;  // the ID of its first level
    int guildLevel = 0;
    int maxSkillLevel = 0;

    bool FromCSV(Cells line) { return readCells(line, skill, guildLevel, maxSkillLevel); }
};

// A function of a guild, such as its hall, and when it opens.
struct GuildTipAtt {
    int function = 0;
    XString text;
    int guildLevel = 0;

    bool FromCSV(Cells line) { return readCells(line, function, text, guildLevel); }
};

}  // namespace Tarnhold
