// The tables of activities: what they ask for and what they give.
#pragma once

#include "Classes/att/cells.h"
#include "Classes/att/row_lookup.h"

namespace Tarnhold {

// A page of the activity dialog.
struct ActivityList {
    int kind = 0;  // decides which class shows it
    XString title;
    XString icon;
    XString layout;
    XString fileList;  // names files to download before the page opens

    bool FromCSV(Cells line) { return readCells(line, kind, title, icon, layout, fileList); }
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

struct LevelGiftAtt {
    int heroLevel = 0;
    _GUID item;

    bool FromCSV(Cells line) { return readCells(line, heroLevel, item); }
};

struct TotalLoginGiftAtt {
    int days = 0;
    Prize prize;

    bool FromCSV(Cells line) { return readCells(line, days, prize); }
};

struct SevenDay {
    int day = 0;
    int itemID = 0;

    bool FromCSV(Cells line) { return readCells(line, day, itemID); }
};

struct LandRewardAtt {
    int days = 0;
    Prize prize;

    bool Serialize(const XString& item) { return readPieces(item, days, prize); }
};

struct OnlineAwardAttribute {
    int seconds = 0;  // written "0天1时30分0秒" or "0 01:30:00"
    int copper = 0;
    int gold = 0;
    _GUID dropList;  // an ItemDropSumListAttribute

    bool FromCSV(Cells line);
};

struct ShootSunAwardAtt {
    int points = 0;
    Prize prize;

    bool FromCSV(Cells line) { return readCells(line, unread, points, prize); }
};

struct ActivityShootDayAtt {
    int shots = 0;
    int points = 0;

    bool Serialize(const XString& item) { return readPieces(item, shots, points); }
};

struct FirstDrawLotteryAward {
    _GUID item;

    bool Serialize(const XString& text) { return !text.IsEmpty() && readCells({&text, 1}, item); }
};

struct GameActivityAtt {
    int activity = 0;
    int amount = 0;

    bool Serialize(const XString& item) { return readPieces(item, activity, amount); }
};

// A place where a wandering NPC may stand.
struct SceneRandCoordinate {
    int index = 0;  // in the whole table
    int scene = 0;
    int x = 0, y = 0;

    bool FromCSV(Cells line) { return readCells(line, scene, x, y); }
};

struct ActivityTables {
    std::vector<ActivityList> activityPages;  // as shipped; the server may have a newer file
    std::vector<ActiveTable> activeTasks;     // kind
    std::vector<ActiveItem> activeChests;
    std::vector<LevelGiftAtt> levelGifts;
    std::vector<TotalLoginGiftAtt> totalLoginGifts;
    std::vector<SevenDay> sevenDayGifts;  // day - 1
    std::vector<LandRewardAtt> LandReward;
    std::vector<OnlineAwardAttribute> onlineAwards;  // awards taken
    std::vector<ShootSunAwardAtt> shootSunAwards;    // 0 to 2: the best three, 3 to 5: gifts for points
    std::vector<ActivityShootDayAtt> shootDayPoints;
    std::vector<int> NormalLotteryDrawCost, LuxuryLotteryDrawCost;  // prices of one draw and of ten
    std::vector<FirstDrawLotteryAward> firstDrawAwards;
    std::vector<GameActivityAtt> GameActivity;
    std::vector<int> TimeActivity;
    std::vector<int> RandNpcID;
    std::vector<SceneRandCoordinate> npcPlaces;
    RowGroups<SceneRandCoordinate> npcPlacesOfScene;
};

const ActivityTables& activityTables();  // all empty until everything is loaded

}  // namespace Tarnhold
