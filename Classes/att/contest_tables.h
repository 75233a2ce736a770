// The tables of contests: what a rank, a floor or a victory gives.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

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

struct ContestTables {
    std::vector<TopListAwardAtt> arenaRankAwards;
    std::vector<SortListAwardAtt> rankingAwards;  // place - 1
    std::vector<GlobalBossAwardAtt> bossAwards;
    std::vector<GlobalBossAwardGoodsAtt> bossAwardGoods;  // as the counts of bossAwards
    std::vector<int> Globalboss;
    std::vector<TimePrisionAtt> prisonFloors;  // floor; row 0 is the buff that holds from the start
    std::vector<int> TimePrisionList;          // awards; rank - 1
    std::vector<int> TimePrisionAttack;        // a 0, then the gold for ten floors at once
    std::vector<DynastyJoin> dynastyJoinAwards, dynastyWinAwards, dynastyLoseAwards;
    std::vector<DynastySort> dynastyRankAwards;
    std::vector<DynastyPoint> DynastyWinPoint;
    std::vector<int> DynastyTime;
    std::vector<int> DynastyPointItem;
};

const ContestTables& contestTables();  // all empty until everything is loaded

}  // namespace Tarnhold
