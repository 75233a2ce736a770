// What the server's log of the players' steps is about: the first number of Game::WriteOperateLog() and of
// sendAndLog(). Each kind numbers its actions for itself.
#pragma once

namespace Tarnhold {

enum LogKind : unsigned {
    Log_MainMission = 0,  // the action is its ID
    Log_NewHero = 1,
    Log_Login = 2,
    Log_Talk = 3,
    Log_StageChoice = 4,  // the action is the main mission's ID; likewise:
    Log_StageEntry = 5,
    Log_Defeat = 6,  // he gives a battle up, or takes advice after it
    Log_Chests = 7,
    Log_Spirit = 8,
    Log_Pets = 9,
    Log_Equipment = 10,
    Log_Skills = 11,
    Log_Famous = 12,
    Log_SevenDayGift = 13,
    Log_Lotteries = 14,
    Log_Arena = 15,
    Log_TeaHouse = 16,
    Log_LoginGift = 17,  // for all days together; the action is its row
    Log_Tower = 18,
    Log_LevelGift = 19,       // the action is its row
    Log_BattleActivity = 20,  // the action is its ID
    Log_ThiefHunt = 21,
    Log_WorldBoss = 22,
};

}  // namespace Tarnhold
