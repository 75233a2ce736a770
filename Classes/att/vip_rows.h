// What each VIP level allows, and how the VIP dialog words it.
#pragma once

#include "Classes/att/cells.h"

namespace Tarnhold {

// A privilege that the VIP dialog can list.
enum class VipDescClassify {
    Headline = 0,
    Title = 1,
    QuickSweep = 2,
    GemHunt = 3,
    PetIsland = 4,
    FugitiveHunt = 5,
    GuildPrayers = 6,
    StaminaPurchases = 7,
    ArenaPurchases = 8,
    VisitPurchases = 9,
    CoinExchanges = 10,
    Notes = 11,
    StageResets = 12,
    BoxesType2 = 13,
    BoxesType3 = 14,
    BoxesType3Hard = 15,
    BoxesType5 = 16,
    BoxesType4 = 17,
    BoxesType4Hard = 18,
    BoxesType6 = 19,
};

struct VipCapability {
    int rechargeNeeded = 0;  // gold ingots bought in all
    _GUID giftBag;
    int giftBagGold = 0;

    XString title;
    XString headline;
    XString notes;  // lines joined by "&"

    // How often a day.
    int staminaPurchases = 0;
    int hometownExchanges = 0;
    int coinExchanges = 0;
    int arenaPurchases = 0;
    int luckyWheelDraws = 0;
    int extraVisits = 0;  // to famous persons, beyond everybody's
    int visitPurchases = 0;
    int guildPrayers = 0;
    int stageResets = 0;

    // More boxes that may be opened after a battle, by the "Type" of its difficulty level. Hard is every
    // "DLevel" but 1.
    int boxesType2 = 0;
    int boxesType3 = 0;
    int boxesType3Hard = 0;
    int boxesType4 = 0;
    int boxesType4Hard = 0;
    int boxesType5 = 0;
    int boxesType6 = 0;

    bool clearsArenaCooldown = false;
    bool magicStarsForGold = false;
    bool magicStagesForGold = false;
    bool renewsTreasureShop = false;
    int goldCulture = 0;  // not 0: the spirit may be trained for gold
    bool quickSweep = false;
    bool gemHunt = false;  // this and the next two open the activities of those names
    bool petIsland = false;
    bool fugitiveHunt = false;

    // A level is a column of its file: `lines` holds the column's cell of each line.
    bool FromCSV(Cells lines);

    int GetValueForDesc(VipDescClassify kind) const;         // 0 for a text
    XString GetStrValueForDesc(VipDescClassify kind) const;  // empty for a number
};

// One line of the VIP dialog.
struct VipCapabilityDesc {
    VipDescClassify kind = VipDescClassify::Headline;
    XString format;  // with one %d for a number or one %s for a text
    XString icon;
    int colorKind = 0;  // 2: green

    bool FromCSV(Cells line);
};

}  // namespace Tarnhold
