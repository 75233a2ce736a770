// The tables by which pets grow.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

struct PetLevelTable {
    int exp = 0;  // needed to leave the level

    bool FromCSV(Cells line) { return readCells(line, unread, exp); }
};

// How stars scale the aptitudes of a pet's egg: "100&100-110&115-...", for no star to five.
struct PetUpStarTable {
    struct Range {
        int lowPercent = 0;
        int highPercent = 0;
    };
    std::array<Range, 6> stars;

    bool Serialize(const XString& item);
};

struct PetOptionConsume {
    _GUID material;
    int count = 0;

    bool Serialize(const XString& item) { return readPieces(item, material, count); }
};

// What it takes to open a pet's slot for an inner elixir.
struct PetOpenAcupointRequest {
    int petLevel = 0;
    _GUID material;
    int count = 0;

    bool Serialize(const XString& item) { return readPieces(item, petLevel, material, count); }
};

struct PetTables {
    std::vector<PetLevelTable> petLevels;              // level
    std::vector<PetUpStarTable> petStars;              // quality
    std::vector<int> PetChangePercent;                 // the hero's share of a pet's stats; quality
    std::vector<int> PetStarFormationPercent;          // place in the star formation
    std::vector<PetOptionConsume> petMaterials;        // 0: new aptitudes, 1: gathering an elixir
    std::vector<PetOpenAcupointRequest> petAcupoints;  // slot
};

const PetTables& petTables();  // all empty until everything is loaded

}  // namespace Tarnhold
