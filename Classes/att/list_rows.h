// The items of the lists in db/global.xml. `Serialize` reads one and refuses it when a piece is missing.
// A "price" is in gold ingots when it is above 0, else it is copper written negative.
#pragma once

#include "Classes/att/activity_rows.h"

namespace Tarnhold {

struct FarmfieldOpenAttribute {
    int heroLevel = 0;
    int copper = 0;

    bool Serialize(const XString& item) { return readPieces(item, heroLevel, copper); }
};

// What it takes to raise the lotus throne from a level.
struct PrayUpLevelAtt {
    int heroLevel = 0;
    int cost = 0;

    bool Serialize(const XString& item) { return readPieces(item, heroLevel, cost); }
};

// A donation to the guild.
struct GuildContributionAtt {
    int contribution = 0;
    int prestige = 0;
    int price = 0;
    int points = 0;  // for the guild or its skill; may be left out

    bool Serialize(const XString& item);
};

struct LandRewardAtt {
    int days = 0;
    Prize prize;

    bool Serialize(const XString& item) { return readPieces(item, days, prize); }
};

// A way to train the original spirit.
struct GodConsumeAtt {
    int gold = 0;
    int copper = 0;
    int pills = 0;
    int exp = 0;

    bool Serialize(const XString& item) { return readPieces(item, gold, copper, pills, exp); }
};

struct GameActivityAtt {
    int activity = 0;
    int amount = 0;

    bool Serialize(const XString& item) { return readPieces(item, activity, amount); }
};

// What a recharge gives.
struct ChargeRtAtt {
    int amount = 0;
    int gold = 0;
    int bonusGold = 0;
    int firstBonusGold = 0;
    XString name;

    bool Serialize(const XString& item) {
        return readPieces(item, amount, gold, bonusGold, firstBonusGold, name);
    }
};

// However good the defence, a hit does leastDamage + attack * leastShare. Between players, what gets through
// the defence is scaled by duelShare.
struct JJCHeatRate {
    float leastShare = 0;
    float leastDamage = 0;
    float duelShare = 0;

    bool Serialize(const XString& item) { return readPieces(item, leastShare, leastDamage, duelShare); }
};

// For taking part in, winning or losing a fight of the dynasty war. Here a piece may be empty: "5&&7".
struct DynastyJoin {
    int points = 0;
    Prize prize;

    bool Serialize(const XString& item);
};

struct DynastySort {
    Prize prize;

    bool Serialize(const XString& item) { return readPieces(item, prize); }
};

// Here, too, a piece may be empty.
struct DynastyPoint {
    int wins = 0;
    int points = 0;

    bool Serialize(const XString& item);
};

// A tier of the newcomer's treasure bowl.
struct NewbieReturnChargeAtt {
    int gold = 0;
    int leastReturn = 0;
    int mostReturn = 0;

    bool Serialize(const XString& item) { return readPieces(item, gold, leastReturn, mostReturn); }
};

struct ActivityShootDayAtt {
    int shots = 0;
    int points = 0;

    bool Serialize(const XString& item) { return readPieces(item, shots, points); }
};

struct MonthlyCardAttribute {
    int amount = 0;
    int goldEachDay = 0;
    int days = 0;
    int renewalDays = 0;  // the next card can be bought when no more days than these are left

    bool Serialize(const XString& item) { return readPieces(item, amount, goldEachDay, days, renewalDays); }
};

struct FamousInfoAllGetAtt {
    int persons = 0;
    int gold = 0;

    bool Serialize(const XString& item) { return readPieces(item, persons, gold); }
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

// How stars scale the aptitudes of a pet's egg: "100&100-110&115-...", for no star to five.
struct PetUpStarTable {
    struct Range {
        int lowPercent = 0;
        int highPercent = 0;
    };
    std::array<Range, 6> stars;

    bool Serialize(const XString& item);
};

struct FirstDrawLotteryAward {
    _GUID item;

    bool Serialize(const XString& text) { return !text.IsEmpty() && readCells({&text, 1}, item); }
};

// The first four boxes that are paid for after a battle, in per cent of the stage's price.
struct ActivityOpenBoxCost {
    std::array<int, 4> percent = {};

    bool Serialize(const XString& item) { return readPieces(item, percent); }
};

}  // namespace Tarnhold
