// What dialogs and controls share: the kinds of values, and how amounts, times and stats are worded.
#pragma once

#include "foundation/xstring.h"

namespace Tarnhold {

// An entry of the lists "IconPath" and "IconStr" in ui_data.xml. 0 to 7 are the currencies, in their order.
enum ValueIconShow : unsigned {
    ValueIcon_Copper = 0,
    ValueIcon_Gold = 1,
    ValueIcon_GhostCrystal = 2,
    ValueIcon_BattleGodPoints = 3,
    ValueIcon_Bag = 9,
    ValueIcon_Stamina = 10,
    ValueIcon_Experience = 11,
    ValueIcon_Contribution = 12,
    ValueIcon_VitalEnergy = 13,
    ValueIcon_Relation = 14,
    ValueIcon_ArenaPoints = 15,
    ValueIcon_TrainingPills = 16,
    ValueIcon_Thefts = 17,
    ValueIcon_PetEggs = 18,
    ValueIcon_IronAndCloth = 19,
    ValueIcon_Gems = 20,
    ValueIcon_CombatPower = 21,
    ValueIcon_Potential = 22,
    ValueIcon_Last = 22,
    ValueIcon_None = 23,
};

XString numberText(int64_t number);
XString MoneyConvert(int amount);  // "99999", "10万"

XString TimeConvert_Word(unsigned seconds);     // "1分30秒", "1小时1分"; empty for 0
XString TimeConvert_WordEx(unsigned seconds);   // "1时1分5秒", "2天3时4分"; empty for 0
XString TimeConvert_WordEx2(unsigned seconds);  // "2天3时", "3时4分", " 4:30"

// The translated name of a stat of BattleData, from 1 on; "无" for any other index. With `unifyAttack` both
// attacks are "攻击". The wide titles always are, and are spread to the width of four characters.
const char* BattleDataTitle(int index, bool unifyAttack);
const char* BattleDataTitleWide(int index);

constexpr int kProfessionCount = 4;          // with 0, which is none
const char* professionName(int profession);  // translated; "无" for an unknown one

}  // namespace Tarnhold
