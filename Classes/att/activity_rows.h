// Rows of the tables of activities: what they ask for and what they give.
#pragma once

#include "Classes/att/cells.h"

namespace Tarnhold {

struct Prize {
    _GUID item;
    int count = 0;

    bool take(Cells& line) { return takeCells(line, item) && takeCells(line, count); }
};

// A daily task that earns activeness.
struct ActiveTable {
    int kind = 0;
    XString name;
    int targetPoints = 0;
    XString icon;
    int pointsEachTime = 0;

    bool FromCSV(Cells line) { return readCells(line, kind, name, targetPoints, icon, pointsEachTime); }
};

// The four chests of activeness. Row 0 holds the points that open them, each further row the IDs of their
// item sets for a band of hero levels.
struct ActiveItem {
    XString heroLevel;
    std::array<int, 4> chests = {};

    bool FromCSV(Cells line) { return readCells(line, heroLevel, chests); }
};

struct TotalLoginGiftAtt {
    int days = 0;
    Prize prize;

    bool FromCSV(Cells line) { return readCells(line, days, prize); }
};

struct LevelGiftAtt {
    int heroLevel = 0;
    _GUID item;

    bool FromCSV(Cells line) { return readCells(line, heroLevel, item); }
};

struct FirstPayAttribute {
    int place = 0;
    _GUID item;

    bool FromCSV(Cells line) { return readCells(line, place, item); }
};

struct ChargeReturnAtt {
    int threshold = 0;
    int returnedGold = 0;

    bool FromCSV(Cells line) { return readCells(line, threshold, returnedGold); }
};

struct SevenDay {
    int day = 0;
    int itemID = 0;

    bool FromCSV(Cells line) { return readCells(line, day, itemID); }
};

struct OnlineAwardAttribute {
    int seconds = 0;  // written "0天1时30分0秒" or "0 01:30:00"
    int copper = 0;
    int gold = 0;
    _GUID dropList;  // an ItemDropSumListAttribute

    bool FromCSV(Cells line);
};

// For reaching a rank of the arena.
struct TopListAwardAtt {
    int rank = 0;
    int amount = 0;
    _GUID gift;  // an item, or none

    bool FromCSV(Cells line) { return readCells(line, rank, amount, gift); }
};

// For a place on each of the ranking boards.
struct SortListAwardAtt {
    int place = 0;
    Prize combat, level, recharge, pet;

    bool FromCSV(Cells line) { return readCells(line, place, combat, level, recharge, pet); }
};

struct ShootSunAwardAtt {
    int points = 0;
    Prize prize;

    bool FromCSV(Cells line) { return readCells(line, unread, points, prize); }
};

// How many of each of the world boss's goods the ranks up to one get.
struct GlobalBossAwardAtt {
    static constexpr size_t goods = 8;

    int lastRank = 0;
    std::array<int, goods> counts = {};

    bool FromCSV(Cells line) { return readCells(line, lastRank, counts); }
};

struct GlobalBossAwardGoodsAtt {
    _GUID item;

    bool take(Cells& line) { return takeCells(line, item); }
};

// Gold ingots for copper.
struct ExchangeCoin {
    int exchange = 0;
    int gold = 0;
    int copper = 0;

    bool FromCSV(Cells line) { return readCells(line, exchange, gold, copper); }
};

// A place where a wandering NPC may stand.
struct SceneRandCoordinate {
    int index = 0;  // in the whole table
    int scene = 0;
    int x = 0, y = 0;

    bool FromCSV(Cells line) { return readCells(line, scene, x, y); }
};

// A floor of the time prison.
struct TimePrisionAtt {
    struct Chance {
        int copper = 0;
        int weight = 0;

        bool take(Cells& line) { return takeCells(line, copper) && takeCells(line, weight); }
    };

    XString name;
    XString image;
    int buffStat = 0;  // a stat's number; 0: none
    int buffPermille = 0;
    int extraStat = 0;
    int extraMinPermille = 0;
    int extraMaxPermille = 0;
    _GUID giftSet;  // an ItemSetAttribute
    int boxGold = 0;
    std::array<Chance, 4> commonBox, goldBox;
    std::array<int, 4> serverValues = {};

    bool FromCSV(Cells line) {
        return readCells(line, unread, name, buffStat, buffPermille, extraStat, extraMinPermille,
                         extraMaxPermille, giftSet, image, boxGold, commonBox, goldBox, serverValues);
    }

    // The copper in a box, drawn by the weights.
    int GetCommonCopper() const;
    int GetCoinCopper() const;
};

}  // namespace Tarnhold
