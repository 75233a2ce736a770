// The functions of the game that open step by step: a button of the HUD, a dialog's tab, a key in battle.
#pragma once

namespace Tarnhold {

// A row of db/csv/main_btn_open_rule.csv. Layouts name more of them than the code does.
enum OpenMainBtnClassify : int {
    OpenMainBtn_Always = 1,
    OpenMainBtn_CultureGod = 2,
    OpenMainBtn_Pet = 3,
    OpenMainBtn_Missions = 4,
    OpenMainBtn_Home = 5,
    OpenMainBtn_Fashion = 6,
    OpenMainBtn_Reminder = 7,
    OpenMainBtn_Forge = 8,
    OpenMainBtn_Advance = 9,
    OpenMainBtn_InlayGem = 10,
    OpenMainBtn_ComposeGem = 11,
    OpenMainBtn_Skill = 12,
    OpenMainBtn_FamousSkill = 14,
    OpenMainBtn_XPSkill = 16,
    OpenMainBtn_Famous = 17,
    OpenMainBtn_Visit = 18,
    OpenMainBtn_Social = 19,
    OpenMainBtn_Guild = 20,
    OpenMainBtn_MagicEquip = 21,
    OpenMainBtn_Friends = 22,
    OpenMainBtn_Lottery = 25,
    OpenMainBtn_FirstPay = 26,
    OpenMainBtn_ActivityList = 27,
    OpenMainBtn_Activity = 28,
    OpenMainBtn_Arena = 29,
    OpenMainBtn_NewbieShop = 30,
    OpenMainBtn_TreasureBowl = 31,
    OpenMainBtn_Formation = 32,
    OpenMainBtn_Present = 33,
    OpenMainBtn_Daily = 34,
    OpenMainBtn_Store = 35,
    OpenMainBtn_SevenDays = 36,
    OpenMainBtn_Activeness = 37,
    OpenMainBtn_Ranking = 38,
    OpenMainBtn_Events = 39,
    OpenMainBtn_InternalDan = 40,
    OpenMainBtn_Recharge = 41,
    OpenMainBtn_Achievement = 43,
    OpenMainBtn_ExchangeCoin = 45,
};

}  // namespace Tarnhold
